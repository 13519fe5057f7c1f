import { componentFactory } from '#/component/component-factory';
import { ConfirmModal } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';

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
