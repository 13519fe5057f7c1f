import { componentFactory } from '#/component/component-factory';
import { ConfirmModal, type ConfirmModalProps } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalHandler } from '#/ui/toolkit/dialogs/modal/modal-result';
import { attendeeRequestAccessModalStyles } from './attendee-request-access-modal-styles';

export interface AttendeeRequestAccessModalProps extends ConfirmModalProps {
  onAllow?: ModalHandler;
}

/** An invited guest asks to join. The opener names them in the `title`. */
export const AttendeeRequestAccessModal = componentFactory(
  'AttendeeRequestAccessModal',
  ({ Parent }) =>
    class AttendeeRequestAccessModal extends Parent {
      declare readonly props: AttendeeRequestAccessModalProps;
      static defaultProps: Partial<GenericModalProps> = { allowScrolling: false };
      override styleSheet = attendeeRequestAccessModalStyles;

      override getButtons(): DialogButtons {
        return super.getButtons(
          {
            caption: this.langTerm('deny'),
            testID: 'attendeeRequestDeny',
            internalContainerStyle: this.style('denyButton'),
            captionStyle: this.style('denyButtonCaption'),
          },
          {
            caption: this.langTerm('allow'),
            testID: 'attendeeRequestAllow',
            theme: 'default',
            onPress: (press) => this.resolve('onAllow', 1, press),
          },
        );
      }
    },
  ConfirmModal,
);
