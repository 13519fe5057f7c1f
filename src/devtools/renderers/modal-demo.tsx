import { View } from 'react-native';
import { DEFAULT_THUMB } from '#/core/first-pictures';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PATIENT, TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import { PrescriptionSelectModal } from '#/features/prescribing/prescription-select-modal/prescription-select-modal';
import { InsuranceIssueModal } from '#/features/request/insurance-issue-modal/insurance-issue-modal';
import { PatientReassignedModal } from '#/features/video/dialogs/patient-reassigned-modal/patient-reassigned-modal';
import { QuickVisitPatientEndedModal } from '#/features/video/dialogs/quick-visit-patient-ended-modal/quick-visit-patient-ended-modal';
import { QuickVisitPatientOnHoldModal } from '#/features/video/dialogs/quick-visit-patient-on-hold-modal/quick-visit-patient-on-hold-modal';
import { QuickVisitPatientUnavailableModal } from '#/features/video/dialogs/quick-visit-patient-unavailable-modal/quick-visit-patient-unavailable-modal';
import { QuickVisitPatientWaitingModal } from '#/features/video/dialogs/quick-visit-patient-waiting-modal/quick-visit-patient-waiting-modal';
import { QuickVisitProviderAttendeeReadyModal } from '#/features/video/dialogs/quick-visit-provider-attendee-ready-modal/quick-visit-provider-attendee-ready-modal';
import { QuickVisitProviderAttendeeWaitingModal } from '#/features/video/dialogs/quick-visit-provider-attendee-waiting-modal/quick-visit-provider-attendee-waiting-modal';
import { ReassignToProviderModal } from '#/features/video/dialogs/reassign-to-provider-modal/reassign-to-provider-modal';
import { CVCLocationModal } from '#/ui/fields/payment-card/cvc-location-modal';
import { HelpModal } from '#/ui/frame/help-modal/help-modal';
import { AlertModal } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import { ConfirmModal } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import { MediaLibraryModal } from '#/ui/toolkit/dialogs/media-library-modal/media-library-modal';
import { ZoomableImageModal } from '#/ui/toolkit/dialogs/zoomable-image-modal/zoomable-image-modal';
import { ScheduledVisitAlertModal } from '#/ui/visits/dialogs/scheduled-visit-alert-modal/scheduled-visit-alert-modal';
import { ScheduledVisitConfirmModal } from '#/ui/visits/dialogs/scheduled-visit-confirm-modal/scheduled-visit-confirm-modal';
import { QuickVisitPatientRejoinModal } from '#/wide-screen/video/dialogs/quick-visit-patient-rejoin-modal/quick-visit-patient-rejoin-modal';
import { NextPatientModal } from '#/wide-screen/workspace/next-patient-modal/next-patient-modal';
import { VisitSummaryModal } from '#/wide-screen/workspace/visit-summary-modal/visit-summary-modal';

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
