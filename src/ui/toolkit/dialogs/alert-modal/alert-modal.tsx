import type { ViewProps } from 'react-native';
import type { Verbiage } from '#/component/client-text';
import { componentFactory } from '#/component/component-factory';
import type { DialogButton, DialogButtons, GenericModalProps } from '../generic-modal/dialog-types';
import { GenericModal } from '../generic-modal/generic-modal';
import { alertModalStyles } from './alert-modal-styles';

export interface AlertModalProps extends GenericModalProps {
  /** The caption of the one button. */
  denyButtonCaption?: Verbiage;
  /** Marks the button. */
  defaultAction?: boolean;
}

/** A message with one button, which closes with the result 0. Open it with `showAlertModal`. */
export const AlertModal = componentFactory(
  'AlertModal',
  ({ Parent }) =>
    class AlertModal extends Parent {
      declare readonly props: AlertModalProps;
      static defaultProps: Partial<GenericModalProps> = {
        title: '@qv/alert',
        closeButton: false,
        closeButtonProps: { testID: 'alertModalClose' },
      };
      override styleSheet = alertModalStyles;

      override getDialogAttributes(): ViewProps {
        return { ...super.getDialogAttributes(), role: 'alertdialog' };
      }

      override getButtons(override?: DialogButton | null): DialogButtons {
        return [
          {
            caption: this.props.denyButtonCaption || this.langTerm('@qv/okay'),
            testID: 'alertModalConfirm',
            focussed: this.props.defaultAction,
            onPress: (press) => this.resolve(undefined, 0, press),
            ...override,
          },
        ];
      }
    },
  GenericModal,
);
