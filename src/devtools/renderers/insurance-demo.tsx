import { renderControls } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { InsurancePanel } from '#/features/insurance/insurance-panel/insurance-panel';

export const renderInsuranceDemo: DemoRenderer = (page, { viewOnly = false }) => (
  <>
    {renderControls(page, [[`Turn View Only ${viewOnly ? 'Off' : 'On'}`, { viewOnly: !viewOnly }]])}
    <InsurancePanel title="Insurance" user={page.getState('currentUser')} viewOnly={viewOnly} />
  </>
);
