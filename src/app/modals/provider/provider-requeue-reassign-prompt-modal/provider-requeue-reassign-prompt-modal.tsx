/*
 * A confirm modal with a third way out. The parent builds its two buttons from the captions given
 * here, and a cancel button is appended that takes the route of the close button. With the closing
 * event named `onClose`, leaving the question open stays distinct from either answer.
 */
import { ConfirmModal } from '#/app/modals/confirm-modal/confirm-modal';
import type { DialogButtons, GenericModalProps } from '#/app/modals/generic-modal/dialog-types';
import { componentFactory } from '#/core/component/component-factory';

/** Back to the queue (`onDeny`), or on to another provider (`onConfirm`)? */
export const ProviderRequeueReassignPromptModal = componentFactory(
  'ProviderRequeueReassignPromptModal',
  ({ Parent }) =>
    class ProviderRequeueReassignPromptModal extends Parent {
      static defaultProps: Partial<GenericModalProps> = {
        title: { term: 'what_would_you_like_to_do' },
        allowScrolling: false,
        closeButtonEventName: 'onClose',
      };

      override getButtons(): DialogButtons {
        return [
          ...super.getButtons({ caption: this.langTerm('requeue') }, { caption: this.langTerm('reassign') }),
          {
            caption: this.langTerm('cancel'),
            testID: 'providerRequeueReassignPromptModalCancel',
            group: 1,
            onPress: this.onCloseButtonPress,
          },
        ];
      }
    },
  ConfirmModal,
);
