import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { ConfirmModal, type ConfirmModalProps } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import { confirmModalStyles } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal-styles';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalHandler } from '#/ui/toolkit/dialogs/modal/modal-result';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

export interface DisableNotificationModalProps extends ConfirmModalProps {
  /** The address or number that is in question. */
  notification: string;
  onRemove?: ModalHandler;
  onDisable?: ModalHandler;
}

export const disableNotificationModalStyles = ombrixStyleFactory(
  (theme) => ({
    target: { color: theme.MAIN_COLOR, textAlign: 'center', paddingTop: theme.DEFAULT_PADDING / 2 },
  }),
  confirmModalStyles,
);

/** Shall a channel that was switched off stay in the list? */
export const DisableNotificationModal = componentFactory(
  'DisableNotificationModal',
  ({ Parent }) =>
    class DisableNotificationModal extends Parent {
      declare readonly props: DisableNotificationModalProps;
      static defaultProps: Partial<GenericModalProps> = { allowScrolling: false };
      override styleSheet = disableNotificationModalStyles;

      override getButtons(): DialogButtons {
        return [
          {
            caption: this.langTerm('remove'),
            testID: 'notificationModalRemove',
            onPress: (press) => this.resolve('onRemove', 1, press),
          },
          {
            caption: this.langTerm('disable'),
            testID: 'notificationModalDisable',
            onPress: (press) => this.resolve('onDisable', 0, press),
          },
        ];
      }

      override getContent(): ReactNode {
        return (
          <>
            {this.renderMessage(this.langTerm('would_you_like_to_disable_or_remove_notification'))}
            <AdvancedText style={this.style('target')}>{this.props.notification}</AdvancedText>
          </>
        );
      }
    },
  ConfirmModal,
);
