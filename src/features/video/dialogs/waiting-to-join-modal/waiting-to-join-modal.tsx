/*
 * Fills a user card dialog with the news that the provider is ready, and gives it a button to
 * join. Names from the props become title and message before the base class's result is completed,
 * and the press goes on to onJoin.
 */
import { componentFactory } from '#/component/component-factory';
import type { CardUser } from '#/ui/people/user-card/user-card-base';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalHandler } from '#/ui/toolkit/dialogs/modal/modal-result';
import { UserCardModal, type UserCardModalProps } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';

export interface WaitingToJoinModalProps extends UserCardModalProps {
  /** Named in the message. */
  provider?: CardUser;
  /** Named in the title. */
  patient?: CardUser;
  onJoin?: ModalHandler;
}

/** The provider is ready, and the patient joins now. */
export const WaitingToJoinModal = componentFactory(
  'WaitingToJoinModal',
  ({ Parent }) =>
    class WaitingToJoinModal extends Parent {
      declare readonly props: WaitingToJoinModalProps;

      override resolveProps(props: this['props']): this['props'] {
        const { provider, patient } = props;
        // With prefix 'Dr.' and name 'Smith' this gives 'Dr. Smith'. Without a provider the
        // fallback term stands alone, as filter drops the empty parts.
        const full_name = [provider?.prefix, provider?.full_name || this.langTerm('your_provider', '{_term}')]
          .filter(Boolean)
          .join(' ');
        // These values follow the spread, so they win over an icon, title or message from the
        // opener. Without a patient's name the title has no colon.
        return {
          ...super.resolveProps(props),
          icon: 'clock',
          title: [patient?.full_name, this.langTerm('waiting_to_join_modal_title', '{^term}')]
            .filter(Boolean)
            .join(': '),
          message: this.langTerm('waiting_to_join_modal_message', { full_name }),
        };
      }

      override getButtons(): DialogButtons {
        return super.getButtons({
          caption: this.langTerm('join_now'),
          testID: 'providerWaitingToJoinVisit',
          onPress: (press) => this.resolve('onJoin', 1, press),
        });
      }
    },
  UserCardModal,
);
