import { AppActions } from '#/application/app-actions';
import { Events } from '#/component/events';
import { Focusable } from '#/component/focusable';
import { Triggers } from '#/features/chart/triggers/triggers';
import { GroupChoice } from '#/features/enrollment/group/group-choice';
import { RecordMatch } from '#/features/enrollment/record-match/record-match';
import { GuestPage } from '#/features/guests/guest-page';
import { HealthHistory } from '#/features/history/health-history';
import { SectionEditor } from '#/features/history/section-editor';
import { SectionPage } from '#/features/history/section-page';
import { PharmacyActions } from '#/features/pharmacy/pharmacy-actions';
import { PrescriptionActions } from '#/features/prescribing/prescription-actions';
import { PrescriptionWriting } from '#/features/prescribing/prescription-writing';
import { AbandonRequest } from '#/features/request/abandon-request';
import { SingleChoice } from '#/features/request/single-choice';
import { UnsavedAnswers } from '#/features/request/visit-details/unsaved-answers';
import { VideoEvents } from '#/features/video/video-session-manager/video-events';
import { VideoSessionManager } from '#/features/video/video-session-manager/video-session-manager';
import { FieldsHelper } from '#/ui/fields/fields-helper';
import { Formable } from '#/ui/fields/formable';
import { InsuranceActions } from '#/ui/people/insurance-actions';
import { MFAUnlock } from '#/ui/people/mfa-unlock';
import { ProviderActions } from '#/ui/people/provider-actions';
import { UserActions } from '#/ui/people/user-actions';
import { AvatarUpload } from '#/ui/people/user-avatar/avatar-upload';
import { UserAvatarActions } from '#/ui/people/user-avatar-actions';
import { ButtonsHelper } from '#/ui/toolkit/buttons/buttons-helper';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import { ModalStackHandler } from '#/ui/toolkit/overlays/modal-stack-handler';
import { TooltipStackHandler } from '#/ui/toolkit/overlays/tooltip-stack-handler';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { VisitOpening } from '#/ui/visits/visit-opening';
import { VisitSummaryDownload } from '#/ui/visits/visit-summary-download';
import { ChatActions } from '#/wide-screen/chat/chat-actions';

/** Every mixin by name. */
export const Mixins = {
  AbandonRequest,
  AppActions,
  AvatarUpload,
  ButtonsHelper,
  ChatActions,
  DataSource,
  Events,
  FieldsHelper,
  Focusable,
  Formable,
  GroupChoice,
  GuestPage,
  HealthHistory,
  InsuranceActions,
  MFAUnlock,
  ModalStackHandler,
  PharmacyActions,
  PrescriptionActions,
  PrescriptionWriting,
  ProviderActions,
  RecordMatch,
  SectionEditor,
  SectionPage,
  SingleChoice,
  TooltipStackHandler,
  Triggers,
  UnsavedAnswers,
  UserActions,
  UserAvatarActions,
  VideoChatActions,
  VideoEvents,
  VideoSessionManager,
  VisitOpening,
  VisitSummaryDownload,
};
