// In the order of the flows, which is that of their steps.
import '#/features/enrollment/verify-location/verify-location-page';
import '#/features/enrollment/user-welcome/user-welcome-page';
import '#/features/enrollment/dependent-question/dependent-question-page';
import '#/features/enrollment/personal-info/personal-info-page';
import '#/features/enrollment/group/group-add-question-page';
import '#/features/enrollment/group/group-select-page';
import '#/features/enrollment/group/group-confirm-page';
import '#/features/enrollment/change-timezone/change-timezone-page';
import '#/features/enrollment/user-avatar/user-avatar-page';
import '#/features/enrollment/patient-address/patient-address-page';
import '#/features/enrollment/add-dependent/add-dependent-page';
import '#/features/enrollment/select-practice/select-practice-page';
import '#/features/enrollment/practice-confirm/practice-confirm-page';
import '#/features/enrollment/record-match/mfa-request-code-page';
import '#/features/enrollment/record-match/mfa-confirm-code-page';
import '#/features/enrollment/practice-info/practice-info-page';
import '#/features/enrollment/use-insurance-question/use-insurance-question-page';
// Their step comes before the welcome.
import './insurance-pages';
import '#/features/enrollment/enrollment-success/enrollment-success-page';
import '#/features/enrollment/onboard-completed/onboard-completed-page';
