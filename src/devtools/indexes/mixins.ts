import { AvatarUpload } from '#/app/components/user-avatar/avatar-upload';
import { RecordMatch } from '#/app/pages/enrollment/record-match/record-match';
import { UnsavedAnswers } from '#/app/pages/visit-request/visit-details/unsaved-answers';
import { AbandonRequest } from '#/mixins/abandon-request';
import { AppActions } from '#/mixins/app-actions';
import { ButtonsHelper } from '#/mixins/buttons-helper';
import { DataSource } from '#/mixins/data-source/data-source';
import { Events } from '#/mixins/events';
import { FieldsHelper } from '#/mixins/fields-helper';
import { Focusable } from '#/mixins/focusable';
import { Formable } from '#/mixins/formable';
import { InsuranceActions } from '#/mixins/insurance-actions';
import { MFAUnlock } from '#/mixins/mfa-unlock';
import { ModalStackHandler } from '#/mixins/modal-stack-handler';
import { ProviderActions } from '#/mixins/provider-actions';
import { SingleChoice } from '#/mixins/single-choice';
import { TooltipStackHandler } from '#/mixins/tooltip-stack-handler';
import { UserActions } from '#/mixins/user-actions';
import { UserAvatarActions } from '#/mixins/user-avatar-actions';
import { VideoChatActions } from '#/mixins/video-chat-actions';
import { VideoEvents } from '#/mixins/video-events';
import { VideoSessionManager } from '#/mixins/video-session-manager/video-session-manager';
import { VisitSummaryDownload } from '#/mixins/visit-summary-download';

/** Every mixin by name. */
export const Mixins = {
  AbandonRequest,
  AppActions,
  AvatarUpload,
  ButtonsHelper,
  DataSource,
  Events,
  FieldsHelper,
  Focusable,
  Formable,
  InsuranceActions,
  MFAUnlock,
  ModalStackHandler,
  ProviderActions,
  RecordMatch,
  SingleChoice,
  TooltipStackHandler,
  UnsavedAnswers,
  UserActions,
  UserAvatarActions,
  VideoChatActions,
  VideoEvents,
  VideoSessionManager,
  VisitSummaryDownload,
};
