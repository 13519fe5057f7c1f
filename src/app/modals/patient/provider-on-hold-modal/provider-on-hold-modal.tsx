/*
 * A notice built on the user card modal with a fixed icon, title and message. `resolveProps` puts
 * these after the caller's props, so a caller cannot change them. Pressing the button settles the
 * modal through `onConfirm`.
 */
import { UserCardModal, type UserCardModalProps } from '#/app/modals/common/user-card-modal/user-card-modal';
import type { DialogButtons } from '#/app/modals/generic-modal/dialog-types';
import type { ModalHandler } from '#/app/modals/modal/modal-result';
import { componentFactory } from '#/core/component/component-factory';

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

      /**
       * Only the test ID and the press handler are given, so the caption is left to the parent.
       */
      override getButtons(): DialogButtons {
        return super.getButtons({
          testID: 'providerOnHoldModalClose',
          onPress: (press) => this.resolve('onConfirm', 1, press),
        });
      }
    },
  UserCardModal,
);
