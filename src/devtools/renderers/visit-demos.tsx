import { View } from 'react-native';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_APPOINTMENTS } from '#/devtools/fixtures/test-visits';
import { NoPharmacyView } from '#/features/prescribing/no-pharmacy-view/no-pharmacy-view';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { PharmacySearchMap } from '#/wide-screen/pharmacy/pharmacy-search-map/pharmacy-search-map';
import { AttachmentsPanel } from '#/wide-screen/visits/attachments-panel/attachments-panel';
import { ScheduledVisits } from '#/wide-screen/visits/scheduled-visits/scheduled-visits';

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

const MAPPED_PHARMACIES = [
  { ...PHARMACY, dosespot_pharmacy_id: 1, location: { lat: 45.5152, lng: -122.6784 } },
  { name: 'RIVERSIDE DRUGS', dosespot_pharmacy_id: 2, location: { lat: 45.5305, lng: -122.6641 } },
  { name: 'HILLTOP CMTY PHARMACY', dosespot_pharmacy_id: 3, location: { lat: 45.4987, lng: -122.7069 } },
];

const MAP_CENTRE = { latitude: 45.5152, longitude: -122.6784 };

/** A press chooses the marker. */
export const renderPharmacyMapDemo: DemoRenderer = (page, { selectedPharmacy }) => (
  <View style={{ height: 400 }}>
    <PharmacySearchMap
      pharmacies={MAPPED_PHARMACIES}
      selectedPharmacy={selectedPharmacy}
      moveMapLocation={MAP_CENTRE}
      onSelect={({ pharmacy }) => page.updateOptions({ selectedPharmacy: pharmacy })}
    />
  </View>
);

export const renderPharmacyDemo: DemoRenderer = () => (
  <Stack>
    <PharmacyRow pharmacy={PHARMACY} />
    <NoPharmacyView message="No pharmacy set" />
  </Stack>
);
