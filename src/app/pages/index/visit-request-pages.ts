// The pages of src/app/pages/visit-request, one import each.
import '#/app/pages/visit-request/choose-patient/choose-patient-page';
import '#/app/pages/visit-request/join-appointment/join-appointment-page';
import '#/app/pages/visit-request/schedule-visit/schedule-visit-page';
import '#/app/pages/visit-request/select-provider/select-provider-page';
import '#/app/pages/visit-request/visit-confirmation-success/visit-confirmation-success-page';
import '#/app/pages/visit-request/visit-confirmation/visit-confirmation-page';
import '#/app/pages/visit-request/visit-details/visit-details-page';
import '#/app/pages/visit-request/visit-type/visit-type-page';
