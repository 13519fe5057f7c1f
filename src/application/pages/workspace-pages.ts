import '#/features/workspace/attachments/attachments-page';
import '#/features/workspace/my-patients/my-patients-page';
import '#/features/workspace/patient-next/patient-next-page';
import '#/features/workspace/visit-history/visit-history-page';
import '#/features/workspace/visit-info/visit-info-page';
import '#/features/workspace/visit-summary/visit-summary-page';
import '#/features/workspace/visit-survey/visit-survey-page';
import '#/features/workspace/waiting-room/waiting-room-page';
