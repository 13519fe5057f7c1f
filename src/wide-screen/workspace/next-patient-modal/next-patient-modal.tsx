import { componentFactory } from '#/component/component-factory';
import type { CardUser } from '#/ui/people/user-card/user-card-base';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalHandler } from '#/ui/toolkit/dialogs/modal/modal-result';
import { UserCardModal, type UserCardModalProps } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';

export interface NextPatientModalProps extends UserCardModalProps {
  onComplete?: ModalHandler;
  onReturn?: ModalHandler;
  onStart?: ModalHandler;
}

/** After a visit: offers the waiting patient given as `user`, or says that nobody waits. */
export const NextPatientModal = componentFactory(
  'NextPatientModal',
  ({ Parent }) =>
    class NextPatientModal extends Parent {
      declare readonly props: NextPatientModalProps;
      static defaultProps: Partial<GenericModalProps> = { autoClose: false };

      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          title: this.langTerm(props.user ? 'provider_next_patient_waiting' : 'provider_no_patients'),
          message: props.user ? undefined : this.langTerm('provider_will_end_session'),
        };
      }

      /** Never the patient of the visit that has just ended. */
      override getUser(): CardUser {
        return this.props.user;
      }

      override getButtons(): DialogButtons {
        if (!this.props.user) {
          return super.getButtons({
            caption: this.langTerm('complete_and_leave_visit'),
            testID: 'completeAndLeave',
            onPress: (press) => this.resolve('onComplete', 1, press),
          });
        }
        // A row each: side by side, the captions don't fit a phone.
        return [
          {
            caption: this.langTerm('return_to_waiting_room'),
            testID: 'returnToWaitingRoom',
            onPress: (press) => this.resolve('onReturn', 1, press),
          },
          {
            caption: this.langTerm('start_next_visit'),
            testID: 'startNextVisit',
            theme: 'default',
            group: 1,
            onPress: (press) => this.resolve('onStart', 1, press),
          },
        ];
      }
    },
  UserCardModal,
);
