import { componentFactory } from '#/component/component-factory';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalHandler } from '#/ui/toolkit/dialogs/modal/modal-result';
import { UserCardModal, type UserCardModalProps } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';

export interface ProviderOnHoldModalProps extends UserCardModalProps {
  onConfirm?: ModalHandler;
}

/** The provider has put the patient back in the queue. */
export const ProviderOnHoldModal = componentFactory(
  'ProviderOnHoldModal',
  ({ Parent }) =>
    class ProviderOnHoldModal extends Parent {
      declare readonly props: ProviderOnHoldModalProps;

      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          icon: 'clock',
          title: this.langTerm('your_provider_has_placed_you_on_hold', '{^term}'),
          message: this.langTerm('you_will_be_seen_as_soon_as_possible', '{^term}'),
        };
      }

      override getButtons(): DialogButtons {
        return super.getButtons({
          testID: 'providerOnHoldModalClose',
          onPress: (press) => this.resolve('onConfirm', 1, press),
        });
      }
    },
  UserCardModal,
);
