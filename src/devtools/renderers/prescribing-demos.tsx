import { translatePrescriptionResponse } from '#/api/translators/prescriptions';
import type { ComponentBase } from '#/component/component-base';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PHARMACY, TEST_PRESCRIPTIONS } from '#/devtools/fixtures/test-prescriptions';
import { PrescriptionPanel } from '#/wide-screen/prescribing/prescription-panel/prescription-panel';
import { SupplyPanel } from '#/wide-screen/prescribing/supply-panel/supply-panel';

const VISIT = {
  id: 'sample-prescribed',
  state: 'completed',
  patient_id: 'sample-patient',
  practice_id: 'sample-practice',
  health_doc_id: 'sample-prescriptions',
};
const RECORD = {
  id: VISIT.health_doc_id,
  vaultID: 'sample-vault',
  document: {
    prescriptions: [{ id: 2, medication_name: 'Ibuprofen tablet', frequency: '(bid) Twice a day', dose: 1 }],
  },
};

/** The panels show the session's visit, and the demos' store has none. */
function loadSampleVisit(panel: ComponentBase | null): void {
  const { prescription } = translatePrescriptionResponse({ prescriptions: TEST_PRESCRIPTIONS }).visit;
  const visit = { visitID: VISIT.id, patientID: VISIT.patient_id, pharmacy: TEST_PHARMACY, prescription };
  void panel?.getStore().multiDispatchUpdate({ data: { visits: [VISIT], phi: [RECORD], session: { visit } } });
}

export const renderPrescriptionPanelDemo: DemoRenderer = () => <PrescriptionPanel ref={loadSampleVisit} />;

export const renderSupplyPanelDemo: DemoRenderer = () => <SupplyPanel ref={loadSampleVisit} title="Supplies" />;
