import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { AttachmentRecord } from '#/core/records/attachment';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { listOf } from '#/core/utils/lists';
import type { StyleValue } from '#/framework/theme/style';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { type MediaFailure, MediaLibraryModal } from '#/ui/toolkit/dialogs/media-library-modal/media-library-modal';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { Attachment } from '#/ui/visits/attachment/attachment';
import { getAttachmentFileName } from '#/ui/visits/attachment/attachment-types';
import { checkPatient } from '../request-patient';
import { attachmentsFragmentStyles } from './attachments-fragment-styles';
import { notePictureVisit, takeLostPicture } from './lost-picture';

export interface AttachmentsFragmentProps extends BaseProps {
  /** The current visit unless given. */
  visit?: VisitRecord | null;
  /** Nothing can be removed, and an empty list says so. */
  viewOnly?: boolean;
  /** An empty list says so, also where something can be added. */
  showEmptyMessage?: boolean;
  /** Unless false, the size note and an Upload button stand in place of the list. */
  showUploadControls?: boolean;
  /** Told when the first of the running uploads starts. */
  onUploadStarted?: () => unknown;
  /** Told when the last one ends, however it ended. */
  onUploadEnded?: () => unknown;
  emptyMessageContainerStyle?: StyleValue;
  emptyMessageStyle?: StyleValue;
  attachmentStyle?: StyleValue;
  attachmentContainerStyle?: StyleValue;
}

export const ATTACHMENT_LIMIT_MB = 100;

/**
 * The attachments of a visit. A host with an add button of its own calls `openDialog`. The list follows the server's
 * push events; before the visit exists, pictures wait in the session.
 */
export const AttachmentsFragment = componentFactory(
  'AttachmentsFragment',
  ({ Parent }) =>
    class AttachmentsFragment extends Parent {
      declare readonly props: AttachmentsFragmentProps;
      override styleSheet = attachmentsFragmentStyles;
      private readonly uploadsInProgress = new Set<Promise<boolean>>();
      private takeDownFailure = () => {};

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { visit } = this.props;
        return {
          ...super.resolveState(args),
          visit: visit ?? selectors.getCurrentVisit(state),
          attachments: visit ? listOf(visit.attachments) : selectors.getCurrentVisitAttachments(state),
          user: selectors.getMasterUser(state),
        };
      }

      async uploadAttachmentAction(user: UserRecord | undefined, visit: VisitRecord, attachment: AttachmentRecord) {
        await checkPatient({ app: this.getApp(), store: this.getStore() }, visit);
        return this.ombrixAPI('attachmentUpload', {
          vaultAccessToken: user?.vault_access_token,
          vaultID: visit.vault_id,
          userID: user?.id,
          visitID: visit.id,
          attachments: attachment,
        });
      }

      async removeAttachmentAction(visit: VisitRecord, attachment: AttachmentRecord) {
        await checkPatient({ app: this.getApp(), store: this.getStore() }, visit);
        return this.ombrixAPI('removeVisitAttachment', { visitID: visit.id, attachmentID: attachment.blob_id });
      }

      override componentMounted(): void {
        super.componentMounted();
        if (!this.props.viewOnly) this.runHandler(this.addLostPicture);
      }

      private async addLostPicture(): Promise<void> {
        const { visit } = this.getState();
        const picture = visit && (await takeLostPicture(visit.id));
        if (picture) await this.addAttachment(picture);
      }

      /** Lets the person take or choose a picture, and attaches it. */
      openDialog(): void {
        this.pushModal(
          <MediaLibraryModal
            onMediaTypeSelected={() => notePictureVisit(this.getState('visit')?.id)}
            onMediaSelected={({ data }) => this.runHandler(() => this.addAttachment(data))}
            onMediaError={this.onMediaError}
            onClose={() => void notePictureVisit()}
          />,
        );
      }

      onMediaError({ type }: MediaFailure): void {
        this.showToastError(this.langTerm(type === 'camera' ? 'failed_take_picture' : 'failed_select_image'));
      }

      async addAttachment(picked: AttachmentRecord): Promise<void> {
        const { user, visit } = this.getState();
        const fileName = picked.fileName || 'mobile_image';
        const attachment = { ...picked, fileName, user_id: user?.id, created_at: new Date().toISOString() };
        if (visit) await this.uploadFile(visit, attachment);
        else
          await this.getStore(({ dispatch, actions }) => dispatch(actions.updateSessionVisitAttachments(attachment)));
      }

      private async uploadFile(visit: VisitRecord, attachment: AttachmentRecord): Promise<void> {
        this.takeDownFailure();
        if (this.uploadsInProgress.size === 0) this.callProvidedCallback('onUploadStarted');
        const upload = this.runDataAction('uploadAttachment', this.getState('user'), visit, attachment).then(
          () => true,
          () => false,
        );
        this.uploadsInProgress.add(upload);
        if (!(await upload)) this.takeDownFailure = this.showLoss(this.langTerm('unable_add_attachment'));
        this.uploadsInProgress.delete(upload);
        if (this.uploadsInProgress.size === 0) this.callProvidedCallback('onUploadEnded');
      }

      /** Each tells whether its picture arrived. */
      getRunningUploads(): Promise<boolean>[] {
        return [...this.uploadsInProgress];
      }

      /** Asks first. */
      removeAttachment(attachment: AttachmentRecord): void {
        const visit = this.getState('visit');
        this.showConfirmModal({
          title: this.langTerm('delete_attachment'),
          denyButtonCaption: this.langTerm('no'),
          confirmButtonCaption: this.langTerm('yes'),
          children: (
            <>
              <AdvancedText style={this.style('question')}>{this.langTerm('you_want_delete_attachment')}</AdvancedText>
              <AdvancedText style={this.style('question', 'fileName')}>
                {getAttachmentFileName(attachment)}
              </AdvancedText>
            </>
          ),
          onConfirm: () => this.runHandler(() => this.deleteAttachment(visit, attachment)),
        });
      }

      private async deleteAttachment(visit: VisitRecord | undefined, attachment: AttachmentRecord): Promise<void> {
        this.triggerAnalyticsEvent({ action: 'changed', actionTarget: 'delete_attachment', targetType: 'attachment' });
        if (visit) await this.runDataAction('removeAttachment', visit, attachment);
        else
          await this.getStore(({ dispatch, actions }) =>
            dispatch(actions.updateSessionVisitAttachments(attachment, true)),
          );
      }

      renderAttachments(): ReactNode {
        const { attachments, visit, user } = this.getState();
        const { viewOnly, attachmentStyle, attachmentContainerStyle } = this.props;
        if (attachments.length === 0) return null;
        return (
          <View style={this.style('container', attachmentContainerStyle)}>
            {attachments.filter(Boolean).map((attachment) => (
              <Attachment
                key={attachment.blob_id ?? attachment.uri}
                attachment={attachment}
                visit={visit}
                style={attachmentStyle}
                onRemove={!viewOnly && user && attachment.user_id === user.id ? this.removeAttachment : undefined}
              />
            ))}
          </View>
        );
      }

      override render(): ReactNode {
        const { viewOnly, showEmptyMessage, showUploadControls, emptyMessageContainerStyle, emptyMessageStyle } =
          this.props;
        if ((viewOnly || showEmptyMessage) && this.getState('attachments').length === 0) {
          const style = this.style('messageContainer', emptyMessageContainerStyle);
          return (
            <MessageRow
              message={this.langTerm('no_attachments_submitted')}
              style={style}
              textStyle={emptyMessageStyle}
            />
          );
        }
        if (viewOnly || showUploadControls === false) return this.renderAttachments();
        return (
          <View style={this.style('uploadControls')}>
            <AdvancedText style={this.style('sizeNote')}>
              {this.langTerm('attachment_limit_can_not_exceed', { limit: ATTACHMENT_LIMIT_MB })}
            </AdvancedText>
            <Button
              caption={this.langTerm('upload')}
              eventID="addAttachment"
              testID="uploadAttachment"
              onPress={this.openDialog}
            />
          </View>
        );
      }
    },
);
