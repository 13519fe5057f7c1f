import { componentFactory } from '#/component/component-factory';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';

/** The provider waits for a guest who has not arrived. */
export const QuickVisitProviderAttendeeWaitingModal = componentFactory(
  'QuickVisitProviderAttendeeWaitingModal',
  ({ Parent }) =>
    class QuickVisitProviderAttendeeWaitingModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        const title = this.langTerm('waiting_for_attendee_to_join', '{^term}');
        return { ...super.resolveProps(props), icon: 'video-camera', title, message: undefined };
      }

      async onBackToWaitingRoom(press: DialogPress): CloseOutcome {
        await this.navigateTo({ flow: 'providerHome', reset: true });
        return this.resolve(undefined, 1, press);
      }

      override getButtons(): DialogButtons {
        const caption = this.langTerm('back_to_waiting_room');
        return [{ caption, testID: 'quickVisitProviderAttendeeWaitingModalLeave', onPress: this.onBackToWaitingRoom }];
      }
    },
  QuickVisitModal,
);
