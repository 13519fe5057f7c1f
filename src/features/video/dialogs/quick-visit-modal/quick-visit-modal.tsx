import { componentFactory } from '#/component/component-factory';
import type { ID } from '#/core/records/id';
import { leaveQuickVisit } from '#/features/video/leave-quick-visit';
import type { DialogButton, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';
import { UserCardModal } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';

/** The base of the prompts by which the two sides of a quick visit wait for each other. */
export const QuickVisitModal = componentFactory(
  'QuickVisitModal',
  ({ Parent }) =>
    class QuickVisitModal extends Parent {
      /** The server needs no word of these two; running them records them in analytics. */
      leaveVisitAction(): void {}
      rejoinVisitAction(): void {}

      completeQuickVisitAction(visitID: ID | undefined) {
        return this.ombrixAPI('completeQuickVisit', { visitID });
      }

      denyAttendeeAction(visitID: ID | undefined, attendeeID: ID | undefined) {
        return this.ombrixAPI('denyAttendee', { visitID, attendeeID });
      }

      permitAttendeeAction(visitID: ID | undefined, attendeeID: ID | undefined) {
        return this.ombrixAPI('permitAttendee', { visitID, attendeeID });
      }

      async onLeaveVisit(press: DialogPress): CloseOutcome {
        await this.runDataAction('leaveVisit');
        await leaveQuickVisit(
          this.getApp(),
          this.getStore(({ state, selectors }) => selectors.getCurrentUser(state)),
        );
        return this.resolve(undefined, 1, press);
      }

      getLeaveButton(testID: string): DialogButton {
        return { caption: this.langTerm('leave_visit'), testID, onPress: this.onLeaveVisit };
      }
    },
  UserCardModal,
);
