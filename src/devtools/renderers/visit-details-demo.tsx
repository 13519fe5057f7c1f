import type { DemoRenderer } from '#/devtools/demo-renderer';
import type { InstanceOf } from '#/framework/component/types';
import { VisitDetailsPanel } from '#/wide-screen/visits/visit-details-panel/visit-details-panel';

const ANSWERS = [
  { name: 'reason', label: 'Reason for visit', response: 'A rash on the left arm' },
  { name: 'fever', label: 'Do you have a fever?', kind: 'boolean', response: 'false' },
];
const VISIT = {
  id: 'sample',
  state: 'completed',
  visit_survey: [
    { name: 'care', label: 'The care', kind: 'rating', response: 4 },
    { name: 'more', label: 'Anything else?', kind: 'string', response: null },
  ],
};

/** The panel shows the session's visit, and the demos' store has none. */
function loadSampleVisit(panel: InstanceOf<typeof VisitDetailsPanel> | null): void {
  const session = { visit: { visitID: VISIT.id, questions: ANSWERS } };
  void panel?.getStore().multiDispatchUpdate({ data: { visits: [VISIT], session } });
}

export const renderVisitDetailsDemo: DemoRenderer = () => <VisitDetailsPanel ref={loadSampleVisit} />;
