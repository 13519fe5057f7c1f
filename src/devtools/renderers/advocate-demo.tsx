import { View } from 'react-native';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { AdvocateCheckInPatientPanel } from '#/wide-screen/advocate/advocate-checkin-patient-panel/advocate-checkin-patient-panel';

export const renderCheckInPatientDemo: DemoRenderer = (page) => (
  <View style={page.style('onWhite', { height: 600 })}>
    <AdvocateCheckInPatientPanel />
  </View>
);
