import type { ReactNode } from 'react';
import { type GestureResponderEvent, Image, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getMediaAsset } from '#/core/assets';
import type { AttachmentRecord } from '#/core/records/attachment';
import type { VisitRecord } from '#/core/records/visit';
import { files } from '#/phone/files/files';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { ZoomableImage } from '#/ui/toolkit/pictures/zoomable-image/zoomable-image';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { attachmentStyles } from './attachment-styles';
import { attachmentType, getAttachmentFileName, iconAssetForType } from './attachment-types';

export interface AttachmentProps extends BaseProps {
  attachment: AttachmentRecord;
  /** Its vault holds the file. The current visit unless given. */
  visit?: VisitRecord | null;
  /** With it, the tile has a remove button. */
  onRemove?: (attachment: AttachmentRecord) => unknown;
  width?: number;
}

interface Download {
  blobID: string;
  path: string;
}

/** One attachment as a tile: a picture that opens large, or the icon of a file that opens outside the app. */
export const Attachment = componentFactory(
  'Attachment',
  ({ Parent }) =>
    class Attachment extends Parent {
      declare readonly props: AttachmentProps;
      override styleSheet = attachmentStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ download?: Download }>({ download: undefined }),
          visit: this.props.visit ?? args.selectors.getCurrentVisit(args.state),
        };
      }

      /** Every reload of the visit brings new records of the same files. */
      async onPropUpdated_attachment(attachment: AttachmentRecord, previous?: AttachmentRecord): Promise<void> {
        if (attachmentType(attachment) !== 'image' || attachment.blob_id === previous?.blob_id) return;
        // After a failure the tile shows an icon, and a press on it tries again.
        await this.fetchAttachment().catch(() => {});
      }

      private getLocation(): string | undefined {
        const { blob_id, uri } = this.props.attachment;
        const download = this.getState('download');
        return download && download.blobID === blob_id ? download.path : uri;
      }

      async fetchAttachment(): Promise<void> {
        const { attachment } = this.props;
        const { blob_id } = attachment;
        const vaultID = this.getState('visit')?.vault_id;
        if (!blob_id || !vaultID) return;
        const file = { blob_id, vaultID, fileName: getAttachmentFileName(attachment) ?? 'attachment' };
        const path = await this.getHealthDocument(file, { skipStoreUpdate: true });
        if (path && blob_id === this.props.attachment.blob_id) this.setState({ download: { blobID: blob_id, path } });
      }

      async openFileAction(): Promise<void> {
        const { attachment } = this.props;
        if (!this.getState('download')) await this.fetchAttachment();
        const location = this.getLocation();
        if (!location || attachmentType(attachment) === 'image') return;
        await files.downloadFile(getAttachmentFileName(attachment) ?? 'attachment', location);
      }

      onOpenFile(): void {
        this.runHandler(() => this.runAction('openFile'));
      }

      onRemove(event?: GestureResponderEvent): void {
        event?.stopPropagation?.();
        this.runHandler(() => this.callProvidedCallback('onRemove', this.props.attachment));
      }

      private renderThumbnail(width: number, name: string): ReactNode {
        const style = this.style('thumbnail', { width, height: width * this.styleProp('ATTACHMENT_HEIGHT_RATIO') });
        if (this.isWaiting()) return <LoadingSpinner size="small" containerStyle={style} />;

        const type = attachmentType(this.props.attachment);
        const uri = this.getLocation();
        if (type === 'image' && uri) return <ZoomableImage source={{ uri }} fileName={name} style={style} />;
        return (
          <Touchable aria-label={name} activeOpacity={0.7} style={style} onPress={this.onOpenFile}>
            <Image source={getMediaAsset(iconAssetForType(type))} resizeMode="contain" style={this.style('fileIcon')} />
          </Touchable>
        );
      }

      override render(): ReactNode {
        const { attachment, onRemove, style, width = this.styleProp('ATTACHMENT_WIDTH') } = this.props;
        const name = getAttachmentFileName(attachment) ?? this.langTerm('attachment');
        const uploadedAt = attachment.created_at && this.writeDate(attachment.created_at, 'upload');
        const isWaiting = this.isWaiting();
        return (
          <View style={this.style('attachmentItemBlock', { width }, style)} testID="attachment">
            {this.renderThumbnail(width, name)}
            {onRemove && !isWaiting && (
              <Touchable
                aria-label={`${this.langTerm('remove')} ${name}`}
                hitSlop={this.styleProp('DEFAULT_HIT_SLOP')}
                style={this.style('removeButton')}
                onPress={this.onRemove}
              >
                <Icon icon="close" style={this.style('removeIcon')} />
              </Touchable>
            )}
            {uploadedAt ? (
              <AdvancedText style={this.style('uploadedAt', isWaiting && 'hideOnWaiting')}>
                {this.langTerm('attachment_uploaded_info', { uploadedAt })}
              </AdvancedText>
            ) : null}
          </View>
        );
      }
    },
);
