import { componentFactory } from '#/component/component-factory';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalHandler } from '#/ui/toolkit/dialogs/modal/modal-result';
import { UserCardModal, type UserCardModalProps } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';

export interface RescheduleVisitModalProps extends UserCardModalProps {
  onReschedule?: ModalHandler;
  onWait?: ModalHandler;
}

/** After a long wait: would the patient rather book a time? */
export const RescheduleVisitModal = componentFactory(
  'RescheduleVisitModal',
  ({ Parent }) =>
    class RescheduleVisitModal extends Parent {
      declare readonly props: RescheduleVisitModalProps;
      static defaultProps: Partial<Pick<GenericModalProps, 'title' | 'message'>> = {
        title: { term: 'reschedule_visit_modal_title' },
        message: { term: 'reschedule_visit_modal_message' },
      };

      override getButtons(): DialogButtons {
        return [
          {
            caption: this.langTerm('reschedule'),
            eventID: 'reschedule',
            testID: 'providerRescheduleVisit',
            onPress: (press) => this.resolve('onReschedule', 1, press),
          },
          {
            caption: this.langTerm('i_will_wait'),
            eventID: 'chatJoin',
            testID: 'providerIWillWait',
            theme: 'default',
            onPress: (press) => this.resolve('onWait', 1, press),
          },
        ];
      }
    },
  UserCardModal,
);
