import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_APPOINTMENTS } from '#/devtools/fixtures/test-visits';
import { AttachmentsPanel } from '#/ui/visits/attachments-panel/attachments-panel';
import { NoPharmacyView } from '#/ui/visits/no-pharmacy-view/no-pharmacy-view';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { ScheduledVisits } from '#/ui/visits/scheduled-visits/scheduled-visits';

const PHARMACY = {
  id: 'sample',
  name: 'GREENWOOD HOSP PHARM #12',
  line1: '100 N. MAIN ST.',
  state: 'OR',
  zip: '97201',
};

/** Inside the demo's margins, a narrow phone would cut the dates off. */
export const renderScheduledVisitsDemo: DemoRenderer = (page) => (
  <Stack style={{ marginHorizontal: -page.styleProp('DEFAULT_PADDING') }}>
    <ScheduledVisits visits={TEST_APPOINTMENTS} />
  </Stack>
);

export const renderAttachmentsPanelDemo: DemoRenderer = () => <AttachmentsPanel title="Attachments" />;

export const renderPharmacyDemo: DemoRenderer = () => (
  <Stack>
    <PharmacyRow pharmacy={PHARMACY} />
    <NoPharmacyView message="No pharmacy set" />
  </Stack>
);
