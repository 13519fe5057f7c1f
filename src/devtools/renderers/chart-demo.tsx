import { dayjs } from '#/core/dates/dayjs';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import type { InstanceOf } from '#/framework/component/types';
import { ChartPanel } from '#/wide-screen/chart/chart-panel/chart-panel';

const QUESTIONS = ['History of present illness', 'Assessment and plan'].map((label) => ({ name: label, label }));

/** Held long enough ago to be closed, so that it takes addenda. */
const VISIT = {
  id: 'sample-charted',
  state: 'completed',
  health_doc_id: 'sample-chart',
  completed_at: dayjs().subtract(4, 'day').toISOString(),
  signed_at: dayjs().subtract(3, 'day').toISOString(),
};

const RECORD = {
  id: VISIT.health_doc_id,
  vaultID: 'sample-vault',
  document: {
    reason: { name: 'reason', label: 'Reason for visit', response: 'A rash on the left arm' },
    chart: [
      { label: 'History of present illness', value: 'Itching since Monday. No new food, drug or detergent.' },
      { label: 'Assessment and plan', value: 'Contact dermatitis. Hydrocortisone cream for a week.' },
    ],
    notes: [
      { posted_at: dayjs().subtract(1, 'day').toISOString(), text: 'The patient called: the itching has stopped.' },
    ],
  },
};

/** The panel charts the session's visit by its practice's questions, and the demos' store has neither. */
function loadSampleChart(panel: InstanceOf<typeof ChartPanel> | null): void {
  void panel?.getStore(({ state, selectors, multiDispatchUpdate }) => {
    const currentPracticeID = selectors.getCurrentPracticeID(state) ?? 'sample-practice';
    return multiDispatchUpdate({
      data: {
        practices: [{ id: currentPracticeID, chart_questions: QUESTIONS }],
        visits: [VISIT],
        phi: [RECORD],
        session: { currentPracticeID, visit: { visitID: VISIT.id } },
      },
    });
  });
}

export const renderChartPanelDemo: DemoRenderer = () => <ChartPanel ref={loadSampleChart} title="Chart" />;
