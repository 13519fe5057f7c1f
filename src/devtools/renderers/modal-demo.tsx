import { View } from 'react-native';
import { DEFAULT_THUMB } from '#/core/first-pictures';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PATIENT, TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import { Modals } from '#/devtools/indexes/modals';

const {
  AlertModal,
  CVCLocationModal,
  ConfirmModal,
  HelpModal,
  InsuranceIssueModal,
  MediaLibraryModal,
  NextPatientModal,
  PatientReassignedModal,
  PrescriptionSelectModal,
  QuickVisitPatientEndedModal,
  QuickVisitPatientOnHoldModal,
  QuickVisitPatientRejoinModal,
  QuickVisitPatientUnavailableModal,
  QuickVisitPatientWaitingModal,
  QuickVisitProviderAttendeeReadyModal,
  QuickVisitProviderAttendeeWaitingModal,
  ReassignToProviderModal,
  ScheduledVisitAlertModal,
  ScheduledVisitConfirmModal,
  VisitSummaryModal,
  ZoomableImageModal,
} = Modals;

const APPOINTMENT = { visit: { id: 'sample', scheduled_at: '2030-03-14T15:30:00Z' }, user: TEST_PROVIDER };
const CARD_WARNING =
  'Are you sure you want to update your card?\r' +
  'By updating your billing information you will be deleting the card on file and will need to add a new card before your visit.';

const MODALS = Object.entries({
  insuranceIssue: <InsuranceIssueModal inline />,
  visitConfirm: <ScheduledVisitConfirmModal inline {...APPOINTMENT} />,
  visitAlert: <ScheduledVisitAlertModal inline {...APPOINTMENT} />,
  reassign: <ReassignToProviderModal inline />,
  prescription: <PrescriptionSelectModal inline />,
  image: <ZoomableImageModal inline uri={DEFAULT_THUMB} fileName="Sample" />,
  media: <MediaLibraryModal inline />,
  attendeeReady: <QuickVisitProviderAttendeeReadyModal inline />,
  attendeeWaiting: <QuickVisitProviderAttendeeWaitingModal inline />,
  ended: <QuickVisitPatientEndedModal inline />,
  onHold: <QuickVisitPatientOnHoldModal inline />,
  rejoin: <QuickVisitPatientRejoinModal inline />,
  unavailable: <QuickVisitPatientUnavailableModal inline />,
  waiting: <QuickVisitPatientWaitingModal inline />,
  reassigned: <PatientReassignedModal inline provider={TEST_PROVIDER} />,
  visitSummary: <VisitSummaryModal inline />,
  nextPatient: <NextPatientModal inline user={TEST_PATIENT} />,
  noNextPatient: <NextPatientModal inline />,
  cvcLocation: <CVCLocationModal inline />,
  help: <HelpModal inline />,
  alert: <AlertModal inline title="Alert: Are you sure?" message="Are you sure you want to do this?" />,
  confirm: <ConfirmModal inline title="Confirm: Are you sure?" message={CARD_WARNING} />,
});

export const renderModalDemo: DemoRenderer = (page) => {
  const height = 0.75 * (page.styleProp('APP_HEIGHT') - 2 * page.styleProp('DEFAULT_PADDING'));
  const box = page.style('center', { height, overflow: 'hidden', backgroundColor: page.styleProp('GREY03_COLOR') });
  // The dialogs measure themselves by the screen, so their boxes reach its edges.
  return (
    <Stack style={{ marginHorizontal: -page.styleProp('DEFAULT_PADDING') }}>
      {MODALS.map(([name, modal]) => (
        <View key={name} testID={`modalBox/${name}`} style={box}>
          {modal}
        </View>
      ))}
    </Stack>
  );
};
