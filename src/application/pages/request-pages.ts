// The pages of src/features/request, one import each.
import '#/features/request/choose-patient/choose-patient-page';
import '#/features/request/join-appointment/join-appointment-page';
import '#/features/request/schedule-visit/schedule-visit-page';
import '#/features/request/select-provider/select-provider-page';
import '#/features/request/visit-confirmation-success/visit-confirmation-success-page';
import '#/features/request/visit-confirmation/visit-confirmation-page';
import '#/features/request/visit-details/visit-details-page';
import '#/features/request/visit-type/visit-type-page';
import '#/features/request/upcoming-visit/upcoming-visit-page';
