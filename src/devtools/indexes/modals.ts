import {
  DisableNotificationModal,
  disableNotificationModalStyles,
} from '#/features/account/notifications/disable-notification-modal';
import { NotificationTypeModal } from '#/features/account/notifications/notification-type-modal';
import { PrescriptionSelectModal } from '#/features/prescribing/prescription-select-modal/prescription-select-modal';
import { AttendeeRequestAccessModal } from '#/features/video/dialogs/attendee-request-access-modal/attendee-request-access-modal';
import { attendeeRequestAccessModalStyles } from '#/features/video/dialogs/attendee-request-access-modal/attendee-request-access-modal-styles';
import { PatientReassignedModal } from '#/features/video/dialogs/patient-reassigned-modal/patient-reassigned-modal';
import { ProviderOnHoldModal } from '#/features/video/dialogs/provider-on-hold-modal/provider-on-hold-modal';
import { ProviderRequeueReassignPromptModal } from '#/features/video/dialogs/provider-requeue-reassign-prompt-modal/provider-requeue-reassign-prompt-modal';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import { QuickVisitPatientEndedModal } from '#/features/video/dialogs/quick-visit-patient-ended-modal/quick-visit-patient-ended-modal';
import { QuickVisitPatientOnHoldModal } from '#/features/video/dialogs/quick-visit-patient-on-hold-modal/quick-visit-patient-on-hold-modal';
import { QuickVisitPatientUnavailableModal } from '#/features/video/dialogs/quick-visit-patient-unavailable-modal/quick-visit-patient-unavailable-modal';
import { QuickVisitPatientWaitingModal } from '#/features/video/dialogs/quick-visit-patient-waiting-modal/quick-visit-patient-waiting-modal';
import { QuickVisitProviderAttendeeReadyModal } from '#/features/video/dialogs/quick-visit-provider-attendee-ready-modal/quick-visit-provider-attendee-ready-modal';
import { QuickVisitProviderAttendeeWaitingModal } from '#/features/video/dialogs/quick-visit-provider-attendee-waiting-modal/quick-visit-provider-attendee-waiting-modal';
import { ReassignToProviderModal } from '#/features/video/dialogs/reassign-to-provider-modal/reassign-to-provider-modal';
import { reassignToProviderModalStyles } from '#/features/video/dialogs/reassign-to-provider-modal/reassign-to-provider-modal-styles';
import { SIPCallProviderModal } from '#/features/video/dialogs/sip-call-provider-modal/sip-call-provider-modal';
import { sipCallProviderModalStyles } from '#/features/video/dialogs/sip-call-provider-modal/sip-call-provider-modal-styles';
import { VideoPermissionsModal } from '#/features/video/dialogs/video-permissions-modal/video-permissions-modal';
import { videoPermissionsModalStyles } from '#/features/video/dialogs/video-permissions-modal/video-permissions-modal-styles';
import { WaitingToJoinModal } from '#/features/video/dialogs/waiting-to-join-modal/waiting-to-join-modal';
import { CVCLocationModal } from '#/ui/fields/payment-card/cvc-location-modal';
import { cvcLocationModalStyles } from '#/ui/fields/payment-card/cvc-location-modal-styles';
import { HelpModal } from '#/ui/frame/help-modal/help-modal';
import { helpModalStyles } from '#/ui/frame/help-modal/help-modal-styles';
import { AlertModal } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import { alertModalStyles } from '#/ui/toolkit/dialogs/alert-modal/alert-modal-styles';
import { ConfirmModal } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import { confirmModalStyles } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal-styles';
import { GenericModal } from '#/ui/toolkit/dialogs/generic-modal/generic-modal';
import { genericModalStyles } from '#/ui/toolkit/dialogs/generic-modal/generic-modal-styles';
import { MediaLibraryModal } from '#/ui/toolkit/dialogs/media-library-modal/media-library-modal';
import { Modal } from '#/ui/toolkit/dialogs/modal/modal';
import { modalStyles } from '#/ui/toolkit/dialogs/modal/modal-styles';
import { OptionsModal } from '#/ui/toolkit/dialogs/options-modal/options-modal';
import { optionsModalStyles } from '#/ui/toolkit/dialogs/options-modal/options-modal-styles';
import { ZoomableImageModal } from '#/ui/toolkit/dialogs/zoomable-image-modal/zoomable-image-modal';
import { zoomableImageModalStyles } from '#/ui/toolkit/dialogs/zoomable-image-modal/zoomable-image-modal-styles';
import { InsuranceIssueModal } from '#/ui/visits/dialogs/insurance-issue-modal/insurance-issue-modal';
import { insuranceIssueModalStyles } from '#/ui/visits/dialogs/insurance-issue-modal/insurance-issue-modal-styles';
import { RescheduleVisitModal } from '#/ui/visits/dialogs/reschedule-visit-modal/reschedule-visit-modal';
import { ScheduledVisitAlertModal } from '#/ui/visits/dialogs/scheduled-visit-alert-modal/scheduled-visit-alert-modal';
import { ScheduledVisitConfirmModal } from '#/ui/visits/dialogs/scheduled-visit-confirm-modal/scheduled-visit-confirm-modal';
import { ScheduledVisitModal } from '#/ui/visits/dialogs/scheduled-visit-modal/scheduled-visit-modal';
import { UserCardModal } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';
import { userCardModalStyles } from '#/ui/visits/dialogs/user-card-modal/user-card-modal-styles';
import { VisitNotificationPreferencesModal } from '#/ui/visits/dialogs/visit-notification-preferences-modal/visit-notification-preferences-modal';
import { visitNotificationPreferencesModalStyles } from '#/ui/visits/dialogs/visit-notification-preferences-modal/visit-notification-preferences-modal-styles';
import { QuickVisitPatientRejoinModal } from '#/wide-screen/video/dialogs/quick-visit-patient-rejoin-modal/quick-visit-patient-rejoin-modal';
import { NextPatientModal } from '#/wide-screen/workspace/next-patient-modal/next-patient-modal';
import { VisitSummaryModal } from '#/wide-screen/workspace/visit-summary-modal/visit-summary-modal';
import { visitSummaryModalStyles } from '#/wide-screen/workspace/visit-summary-modal/visit-summary-modal-styles';

/** Every modal and its style sheet by name. */
export const Modals = {
  NotificationTypeModal,
  disableNotificationModalStyles,
  DisableNotificationModal,
  AlertModal,
  AttendeeRequestAccessModal,
  CVCLocationModal,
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
  cvcLocationModalStyles,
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
