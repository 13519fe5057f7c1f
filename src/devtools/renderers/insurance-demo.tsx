import { renderControls } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { InsurancePanel } from '#/features/insurance/insurance-panel/insurance-panel';
import type { InstanceOf } from '#/framework/component/types';

const DOCUMENT_ID = 'sample-insurance';
const PATIENT = {
  id: 'sample-insured',
  role: 'patient',
  email: 'ann@example.test',
  full_name: 'Ann Sample',
  vault_health_doc_id: DOCUMENT_ID,
};
const INSURANCE = { trading_partner_id: 1, trading_partner_name: 'Acme Health', policy_number: 'A-1' };

function loadSamplePolicy(panel: InstanceOf<typeof InsurancePanel> | null): void {
  const phi = [{ id: DOCUMENT_ID, vaultID: 'sample-vault', document: { insurance: INSURANCE } }];
  void panel?.getStore().multiDispatchUpdate({ data: { users: [PATIENT], phi } });
}

export const renderInsuranceDemo: DemoRenderer = (page, { viewOnly = false }) => (
  <>
    {renderControls(page, [[`Turn View Only ${viewOnly ? 'Off' : 'On'}`, { viewOnly: !viewOnly }]])}
    <InsurancePanel ref={loadSamplePolicy} title="Insurance" user={PATIENT} viewOnly={viewOnly} />
  </>
);
