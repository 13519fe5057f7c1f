import { View } from 'react-native';
import { AlertModal } from '#/app/modals/alert-modal/alert-modal';
import { HelpModal } from '#/app/modals/common/help-modal/help-modal';
import { MediaLibraryModal } from '#/app/modals/common/media-library-modal/media-library-modal';
import { PatientReassignedModal } from '#/app/modals/common/patient-reassigned-modal/patient-reassigned-modal';
import { ZoomableImageModal } from '#/app/modals/common/zoomable-image-modal/zoomable-image-modal';
import { ConfirmModal } from '#/app/modals/confirm-modal/confirm-modal';
import { InsuranceIssueModal } from '#/app/modals/patient/insurance-issue-modal/insurance-issue-modal';
import { QuickVisitPatientEndedModal } from '#/app/modals/patient/quick-visit-patient-ended-modal/quick-visit-patient-ended-modal';
import { QuickVisitPatientOnHoldModal } from '#/app/modals/patient/quick-visit-patient-on-hold-modal/quick-visit-patient-on-hold-modal';
import { QuickVisitPatientRejoinModal } from '#/app/modals/patient/quick-visit-patient-rejoin-modal/quick-visit-patient-rejoin-modal';
import { QuickVisitPatientUnavailableModal } from '#/app/modals/patient/quick-visit-patient-unavailable-modal/quick-visit-patient-unavailable-modal';
import { QuickVisitPatientWaitingModal } from '#/app/modals/patient/quick-visit-patient-waiting-modal/quick-visit-patient-waiting-modal';
import { ScheduledVisitAlertModal } from '#/app/modals/patient/scheduled-visit-alert-modal/scheduled-visit-alert-modal';
import { ScheduledVisitConfirmModal } from '#/app/modals/patient/scheduled-visit-confirm-modal/scheduled-visit-confirm-modal';
import { NextPatientModal } from '#/app/modals/provider/next-patient-modal/next-patient-modal';
import { PrescriptionSelectModal } from '#/app/modals/provider/prescription-select-modal/prescription-select-modal';
import { QuickVisitProviderAttendeeReadyModal } from '#/app/modals/provider/quick-visit-provider-attendee-ready-modal/quick-visit-provider-attendee-ready-modal';
import { QuickVisitProviderAttendeeWaitingModal } from '#/app/modals/provider/quick-visit-provider-attendee-waiting-modal/quick-visit-provider-attendee-waiting-modal';
import { ReassignToProviderModal } from '#/app/modals/provider/reassign-to-provider-modal/reassign-to-provider-modal';
import { VisitSummaryModal } from '#/app/modals/provider/visit-summary-modal/visit-summary-modal';
import { DEFAULT_THUMB } from '#/core/assets';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PATIENT, TEST_PROVIDER } from '#/devtools/fixtures/test-users';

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
  image: <ZoomableImageModal inline uri={DEFAULT_THUMB} />,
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
