// The pages of src/app/pages/enrollment, one import each.
// In the order of the flows, which is that of their steps.
import '#/app/pages/enrollment/verify-location/verify-location-page';
import '#/app/pages/enrollment/user-welcome/user-welcome-page';
import '#/app/pages/enrollment/dependent-question/dependent-question-page';
import '#/app/pages/enrollment/personal-info/personal-info-page';
import '#/app/pages/enrollment/change-timezone/change-timezone-page';
import '#/app/pages/enrollment/user-avatar/user-avatar-page';
import '#/app/pages/enrollment/patient-address/patient-address-page';
import '#/app/pages/enrollment/add-dependent/add-dependent-page';
import '#/app/pages/enrollment/select-practice/select-practice-page';
import '#/app/pages/enrollment/practice-confirm/practice-confirm-page';
import '#/app/pages/enrollment/record-match/mfa-request-code-page';
import '#/app/pages/enrollment/record-match/mfa-confirm-code-page';
import '#/app/pages/enrollment/practice-info/practice-info-page';
import '#/app/pages/enrollment/use-insurance-question/use-insurance-question-page';
import '#/app/pages/enrollment/enrollment-success/enrollment-success-page';
import '#/app/pages/enrollment/onboard-completed/onboard-completed-page';
