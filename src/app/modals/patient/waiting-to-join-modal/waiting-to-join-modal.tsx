/*
 * Invites the patient to join, on top of the user card modal. `resolveProps` works the provider's
 * name into the message and fixes icon and title, whatever the caller passed for them; the button
 * then settles the modal through `onJoin`.
 */
import type { CardUser } from '#/app/components/user-card/user-card-base';
import { UserCardModal, type UserCardModalProps } from '#/app/modals/common/user-card-modal/user-card-modal';
import type { DialogButtons } from '#/app/modals/generic-modal/dialog-types';
import type { ModalHandler } from '#/app/modals/modal/modal-result';
import { componentFactory } from '#/core/component/component-factory';

export interface WaitingToJoinModalProps extends UserCardModalProps {
  /** Named in the message. */
  provider?: CardUser;
  onJoin?: ModalHandler;
}

/** The provider is ready, and the patient joins now. */
export const WaitingToJoinModal = componentFactory(
  'WaitingToJoinModal',
  ({ Parent }) =>
    class WaitingToJoinModal extends Parent {
      declare readonly props: WaitingToJoinModalProps;

      override resolveProps(props: this['props']): this['props'] {
        const { provider } = props;
        // Prefix 'Dr.' and name 'Lee' give 'Dr. Lee'. Without a provider the translated phrase
        // stands alone, because `filter(Boolean)` drops the missing prefix and its blank. An empty
        // name counts as missing too.
        const full_name = [provider?.prefix, provider?.full_name || this.langTerm('your_provider', '{_term}')]
          .filter(Boolean)
          .join(' ');
        return {
          ...super.resolveProps(props),
          icon: 'clock',
          title: this.langTerm('waiting_to_join_modal_title', '{^term}'),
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
