import type { DemoRenderer } from '#/devtools/demo-renderer';
import { CreditCardPanel } from '#/features/billing/credit-card-panel/credit-card-panel';
import type { InstanceOf } from '#/framework/component/types';
import { BillingPanel } from '#/wide-screen/billing/billing-panel/billing-panel';

const VISIT_TYPE = {
  id: 'sample-type',
  billing_default_price_cents: 4900,
  billing_reasons_for_no_charge: ['Follow-up visit', 'Technical problems'],
};
const VISIT = { id: 'sample-billed', state: 'completed', visit_type_id: VISIT_TYPE.id };
const PATIENT = {
  id: 'sample-patient',
  role: 'patient',
  email: 'ann@example.test',
  full_name: 'Ann Sample',
  card: { last4: '4242', kind: 'visa' },
};

/** The panel charges the session's visit, and the demos' store has none. */
function loadSampleVisit(panel: InstanceOf<typeof BillingPanel> | null): void {
  const session = { visit: { visitID: VISIT.id } };
  void panel?.getStore().multiDispatchUpdate({ data: { visits: [VISIT], visit_types: [VISIT_TYPE], session } });
}

function loadSamplePatient(panel: InstanceOf<typeof CreditCardPanel> | null): void {
  void panel?.getStore().multiDispatchUpdate({ data: { users: [PATIENT] } });
}

export const renderBillingPanelDemo: DemoRenderer = () => <BillingPanel ref={loadSampleVisit} title="Payments" />;

export const renderCreditCardPanelDemo: DemoRenderer = () => (
  <CreditCardPanel ref={loadSamplePatient} userID={PATIENT.id} />
);
