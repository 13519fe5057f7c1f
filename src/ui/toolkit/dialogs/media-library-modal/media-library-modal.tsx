import { Platform } from 'react-native';
import { getLoggableFacts } from '#/api/loggable-facts';
import { componentFactory } from '#/component/component-factory';
import { permissions } from '#/phone/device/permissions';
import { mediaPicker } from '#/phone/files/media-picker';
import type { MediaSource, PickedPicture } from '#/phone/files/media-picker-types';
import { links } from '#/phone/links/links';
import type { DialogButtons, DialogPress } from '../generic-modal/dialog-types';
import type { CloseOutcome } from '../modal/modal-result';
import { type ModalOption, OptionsModal, type OptionsModalProps } from '../options-modal/options-modal';

export interface MediaSelection {
  type: MediaSource;
  data: PickedPicture;
}

export interface MediaFailure {
  type: MediaSource;
  error: unknown;
}

export interface MediaLibraryModalProps extends OptionsModalProps {
  /** The answer false closes the modal without opening the picker. */
  onMediaTypeSelected?: (source: MediaSource) => unknown;
  /** Runs after the modal has closed, as does `onMediaError`. */
  onMediaSelected?: (selection: MediaSelection) => unknown;
  onMediaError?: (failure: MediaFailure) => unknown;
  /** Can't keep the modal open. */
  onCancel?: (press: DialogPress) => unknown;
}

/** Gets one picture from the library or the camera. It neither stores nor uploads anything. */
export const MediaLibraryModal = componentFactory(
  'MediaLibraryModal',
  ({ Parent }) =>
    class MediaLibraryModal extends Parent {
      declare readonly props: MediaLibraryModalProps;
      private isPicking = false;

      async typeSelected(type: MediaSource): Promise<void> {
        if (this.isPicking) return;
        this.isPicking = true;
        try {
          await this.pickFrom(type);
        } finally {
          this.isPicking = false;
        }
      }

      private async pickFrom(type: MediaSource): Promise<void> {
        // Someone without a camera can still choose a picture.
        const { all } = await permissions.requestPermissions(type === 'camera' ? ['photo', 'camera'] : 'photo');
        if (this._closing) return;
        if (!all) {
          this.explainRefusal();
          return;
        }
        if ((await this.callProvidedCallback('onMediaTypeSelected', type)) === false) {
          await this.close();
          return;
        }

        let data: PickedPicture | undefined;
        try {
          data = await mediaPicker.pickPicture(type);
        } catch (error) {
          await this.close();
          console.warn('Media selection error: ', getLoggableFacts(error));
          this.callProvidedCallback('onMediaError', { type, error });
          return;
        }
        if (!data) return;
        await this.close();
        this.callProvidedCallback('onMediaSelected', { type, data });
      }

      /** A phone doesn't ask again after two refusals: only its settings give access then. */
      private explainRefusal(): void {
        if (Platform.OS === 'web') {
          this.showToastError(this.langTerm('failed_take_picture'));
          return;
        }
        this.showConfirmModal({
          title: this.langTerm('take_a_picture'),
          message: this.langTerm('allow_camera_in_settings'),
          denyButtonCaption: this.langTerm('cancel'),
          confirmButtonCaption: this.langTerm('open_settings'),
          onConfirm: () => links.openSettings(),
        });
      }

      override onCancel(press: DialogPress): CloseOutcome {
        this.callProvidedCallback('onCancel', press);
        return this.close({ ...press, result: 0 });
      }

      override getButtons(): DialogButtons {
        return super.getButtons({ testID: 'mediaLibraryModalCancel' });
      }

      override getOptions(): ModalOption[] {
        return [
          {
            eventID: 'selectFromLibrary',
            icon: 'images-stack',
            caption: this.langTerm('select_from_library'),
            onPress: () => this.typeSelected('library'),
          },
          {
            eventID: 'takePicture',
            icon: 'camera',
            caption: this.langTerm('take_a_picture'),
            onPress: () => this.typeSelected('camera'),
          },
        ];
      }
    },
  OptionsModal,
);
