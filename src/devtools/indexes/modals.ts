import { AlertModal } from '#/app/modals/alert-modal/alert-modal';
import { alertModalStyles } from '#/app/modals/alert-modal/alert-modal-styles';
import { AttendeeRequestAccessModal } from '#/app/modals/attendee/attendee-request-access-modal/attendee-request-access-modal';
import { attendeeRequestAccessModalStyles } from '#/app/modals/attendee/attendee-request-access-modal/attendee-request-access-modal-styles';
import { HelpModal } from '#/app/modals/common/help-modal/help-modal';
import { helpModalStyles } from '#/app/modals/common/help-modal/help-modal-styles';
import { InsuranceIssueModal } from '#/app/modals/common/insurance-issue-modal/insurance-issue-modal';
import { insuranceIssueModalStyles } from '#/app/modals/common/insurance-issue-modal/insurance-issue-modal-styles';
import { MediaLibraryModal } from '#/app/modals/common/media-library-modal/media-library-modal';
import { PatientReassignedModal } from '#/app/modals/common/patient-reassigned-modal/patient-reassigned-modal';
import { QuickVisitModal } from '#/app/modals/common/quick-visit-modal/quick-visit-modal';
import { UserCardModal } from '#/app/modals/common/user-card-modal/user-card-modal';
import { userCardModalStyles } from '#/app/modals/common/user-card-modal/user-card-modal-styles';
import { VideoPermissionsModal } from '#/app/modals/common/video-permissions-modal/video-permissions-modal';
import { videoPermissionsModalStyles } from '#/app/modals/common/video-permissions-modal/video-permissions-modal-styles';
import { ZoomableImageModal } from '#/app/modals/common/zoomable-image-modal/zoomable-image-modal';
import { zoomableImageModalStyles } from '#/app/modals/common/zoomable-image-modal/zoomable-image-modal-styles';
import { ConfirmModal } from '#/app/modals/confirm-modal/confirm-modal';
import { confirmModalStyles } from '#/app/modals/confirm-modal/confirm-modal-styles';
import { GenericModal } from '#/app/modals/generic-modal/generic-modal';
import { genericModalStyles } from '#/app/modals/generic-modal/generic-modal-styles';
import { Modal } from '#/app/modals/modal/modal';
import { modalStyles } from '#/app/modals/modal/modal-styles';
import { OptionsModal } from '#/app/modals/options-modal/options-modal';
import { optionsModalStyles } from '#/app/modals/options-modal/options-modal-styles';
import { ProviderOnHoldModal } from '#/app/modals/patient/provider-on-hold-modal/provider-on-hold-modal';
import { QuickVisitPatientEndedModal } from '#/app/modals/patient/quick-visit-patient-ended-modal/quick-visit-patient-ended-modal';
import { QuickVisitPatientOnHoldModal } from '#/app/modals/patient/quick-visit-patient-on-hold-modal/quick-visit-patient-on-hold-modal';
import { QuickVisitPatientRejoinModal } from '#/app/modals/patient/quick-visit-patient-rejoin-modal/quick-visit-patient-rejoin-modal';
import { QuickVisitPatientUnavailableModal } from '#/app/modals/patient/quick-visit-patient-unavailable-modal/quick-visit-patient-unavailable-modal';
import { QuickVisitPatientWaitingModal } from '#/app/modals/patient/quick-visit-patient-waiting-modal/quick-visit-patient-waiting-modal';
import { RescheduleVisitModal } from '#/app/modals/patient/reschedule-visit-modal/reschedule-visit-modal';
import { ScheduledVisitAlertModal } from '#/app/modals/patient/scheduled-visit-alert-modal/scheduled-visit-alert-modal';
import { ScheduledVisitConfirmModal } from '#/app/modals/patient/scheduled-visit-confirm-modal/scheduled-visit-confirm-modal';
import { ScheduledVisitModal } from '#/app/modals/patient/scheduled-visit-modal/scheduled-visit-modal';
import { VisitNotificationPreferencesModal } from '#/app/modals/patient/visit-notification-preferences-modal/visit-notification-preferences-modal';
import { visitNotificationPreferencesModalStyles } from '#/app/modals/patient/visit-notification-preferences-modal/visit-notification-preferences-modal-styles';
import { WaitingToJoinModal } from '#/app/modals/patient/waiting-to-join-modal/waiting-to-join-modal';
import { NextPatientModal } from '#/app/modals/provider/next-patient-modal/next-patient-modal';
import { PrescriptionSelectModal } from '#/app/modals/provider/prescription-select-modal/prescription-select-modal';
import { ProviderRequeueReassignPromptModal } from '#/app/modals/provider/provider-requeue-reassign-prompt-modal/provider-requeue-reassign-prompt-modal';
import { QuickVisitProviderAttendeeReadyModal } from '#/app/modals/provider/quick-visit-provider-attendee-ready-modal/quick-visit-provider-attendee-ready-modal';
import { QuickVisitProviderAttendeeWaitingModal } from '#/app/modals/provider/quick-visit-provider-attendee-waiting-modal/quick-visit-provider-attendee-waiting-modal';
import { ReassignToProviderModal } from '#/app/modals/provider/reassign-to-provider-modal/reassign-to-provider-modal';
import { reassignToProviderModalStyles } from '#/app/modals/provider/reassign-to-provider-modal/reassign-to-provider-modal-styles';
import { SIPCallProviderModal } from '#/app/modals/provider/sip-call-provider-modal/sip-call-provider-modal';
import { sipCallProviderModalStyles } from '#/app/modals/provider/sip-call-provider-modal/sip-call-provider-modal-styles';
import { VisitSummaryModal } from '#/app/modals/provider/visit-summary-modal/visit-summary-modal';
import { visitSummaryModalStyles } from '#/app/modals/provider/visit-summary-modal/visit-summary-modal-styles';

/** Every modal and its style sheet by name. */
export const Modals = {
  AlertModal,
  AttendeeRequestAccessModal,
  ConfirmModal,
  GenericModal,
  HelpModal,
  InsuranceIssueModal,
  MediaLibraryModal,
  Modal,
  NextPatientModal,
  OptionsModal,
  PatientReassignedModal,
  PrescriptionSelectModal,
  ProviderOnHoldModal,
  ProviderRequeueReassignPromptModal,
  QuickVisitModal,
  QuickVisitPatientEndedModal,
  QuickVisitPatientOnHoldModal,
  QuickVisitPatientRejoinModal,
  QuickVisitPatientUnavailableModal,
  QuickVisitPatientWaitingModal,
  QuickVisitProviderAttendeeReadyModal,
  QuickVisitProviderAttendeeWaitingModal,
  ReassignToProviderModal,
  RescheduleVisitModal,
  ScheduledVisitAlertModal,
  ScheduledVisitConfirmModal,
  ScheduledVisitModal,
  SIPCallProviderModal,
  UserCardModal,
  VideoPermissionsModal,
  VisitNotificationPreferencesModal,
  VisitSummaryModal,
  WaitingToJoinModal,
  ZoomableImageModal,
  alertModalStyles,
  attendeeRequestAccessModalStyles,
  confirmModalStyles,
  genericModalStyles,
  helpModalStyles,
  insuranceIssueModalStyles,
  modalStyles,
  optionsModalStyles,
  reassignToProviderModalStyles,
  sipCallProviderModalStyles,
  userCardModalStyles,
  videoPermissionsModalStyles,
  visitNotificationPreferencesModalStyles,
  visitSummaryModalStyles,
  zoomableImageModalStyles,
};
