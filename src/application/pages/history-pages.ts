import '#/features/history/chart-lists/chart-list-pages';
import '#/features/history/chart-questions/chart-question-pages';
import '#/features/history/misc-questions/misc-questions-page';
import '#/features/history/patient-chart/patient-chart-page';
