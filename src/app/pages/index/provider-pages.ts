// The pages of src/app/pages/provider, one import each.
import '#/app/pages/provider/attachments/attachments-page';
import '#/app/pages/provider/patient-next/patient-next-page';
import '#/app/pages/provider/visit-history/visit-history-page';
import '#/app/pages/provider/visit-info/visit-info-page';
import '#/app/pages/provider/visit-summary/visit-summary-page';
import '#/app/pages/provider/visit-survey/visit-survey-page';
import '#/app/pages/provider/waiting-room/waiting-room-page';
