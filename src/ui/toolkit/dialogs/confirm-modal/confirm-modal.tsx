import type { ViewProps } from 'react-native';
import type { Verbiage } from '#/component/client-text';
import { componentFactory } from '#/component/component-factory';
import type { DialogButton, DialogButtons, GenericModalProps } from '../generic-modal/dialog-types';
import { GenericModal } from '../generic-modal/generic-modal';
import type { ModalHandler } from '../modal/modal-result';
import { confirmModalStyles } from './confirm-modal-styles';

export interface ConfirmModalProps extends GenericModalProps {
  /** Asked by Yes, before `onClose`. */
  onConfirm?: ModalHandler;
  /** Asked by No and by the close button, before `onClose`. */
  onDeny?: ModalHandler;
  confirmButtonCaption?: Verbiage;
  denyButtonCaption?: Verbiage;
}

/** A question with No (result 0) and Yes (result 1). Open it with `showConfirmModal`. */
export const ConfirmModal = componentFactory(
  'ConfirmModal',
  ({ Parent }) =>
    class ConfirmModal extends Parent {
      declare readonly props: ConfirmModalProps;
      static defaultProps: Partial<GenericModalProps> = {
        title: '@qv/confirm',
        closeButton: false,
        closeButtonProps: { testID: 'confirmModalClose' },
        closeButtonEventName: 'onDeny',
      };
      override styleSheet = confirmModalStyles;

      override getDialogAttributes(): ViewProps {
        return { ...super.getDialogAttributes(), role: 'alertdialog' };
      }

      override getButtons(no?: DialogButton | null, yes?: DialogButton | null): DialogButtons {
        const { denyButtonCaption, confirmButtonCaption } = this.props;
        return [
          {
            caption: denyButtonCaption || this.langTerm('@qv/no'),
            testID: 'confirmModalDeny',
            onPress: (press) => this.resolve('onDeny', 0, press),
            ...no,
          },
          {
            caption: confirmButtonCaption || this.langTerm('@qv/yes'),
            testID: 'confirmModalConfirm',
            onPress: (press) => this.resolve('onConfirm', 1, press),
            ...yes,
          },
        ];
      }
    },
  GenericModal,
);
