/*
 * Asks whether a waiting attendee may join, with two buttons that act on the visit and attendee
 * held in state. Declining runs a single data action. Allowing writes the admission to the local
 * store first, then tells the server, and undoes the write if that fails.
 */
import { QuickVisitModal } from '#/app/modals/common/quick-visit-modal/quick-visit-modal';
import type { DialogButtons, DialogPress } from '#/app/modals/generic-modal/dialog-types';
import type { CloseOutcome } from '#/app/modals/modal/modal-result';
import { componentFactory } from '#/core/component/component-factory';
import { isVisitActive } from '#/core/domain/visit-states';
import type { ID } from '#/store/records/id';

/** The provider lets a waiting guest in, or turns them away. */
export const QuickVisitProviderAttendeeReadyModal = componentFactory(
  'QuickVisitProviderAttendeeReadyModal',
  ({ Parent }) =>
    class QuickVisitProviderAttendeeReadyModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        const title = this.langTerm('attendee_is_ready_to_join', '{^term}');
        return { ...super.resolveProps(props), icon: 'video-camera', title, message: undefined };
      }

      onDecline() {
        const { visit, joiningAttendeeID } = this.getState();
        return this.runDataAction('denyAttendee', visit?.id, joiningAttendeeID);
      }

      /** The visit starts on this device at once, and goes back to waiting if the server refuses. */
      async onAllow(press: DialogPress): CloseOutcome {
        const { visit, joiningAttendeeID } = this.getState();
        // Without a visit or an attendee there is nobody to admit, so the modal settles without
        // asking the server.
        if (!visit || joiningAttendeeID === undefined) return this.resolve(undefined, 1, press);

        // Kept unchanged for the way back: for attendee 9, [4, 7] becomes [4, 7, 9], and a refusal
        // restores [4, 7].
        const permitted = visit.dynamic_data?.attendees?.permitted ?? [];
        await this.storeAdmission(visit.id, [...permitted, joiningAttendeeID], () => 'active');
        try {
          await this.runDataAction('permitAttendee', visit.id, joiningAttendeeID);
        } catch (error) {
          // The earlier state returns only while the stored visit is still active. If it has moved
          // on in the meantime, the newer state stays.
          await this.storeAdmission(visit.id, permitted, (state) => (isVisitActive(state) ? visit.state : state));
          // Thrown on so that the caller learns of the failure; the modal is not resolved in that
          // case.
          throw error;
        }
        return this.resolve(undefined, 1, press);
      }

      private async storeAdmission(id: ID, permitted: ID[], changeState: (state?: string) => string | undefined) {
        await this.getStore(({ state, selectors, multiDispatchUpdate }) => {
          const stored = selectors.getVisit(state, id);
          // A visit that is not in the store gets no update.
          if (!stored) return undefined;
          // The spreads keep the other dynamic data and attendee lists, as only `permitted` is
          // replaced.
          const dynamic_data = { ...stored.dynamic_data, attendees: { ...stored.dynamic_data?.attendees, permitted } };
          return multiDispatchUpdate({ data: { visits: [{ id, state: changeState(stored.state), dynamic_data }] } });
        });
      }

      override getButtons(): DialogButtons {
        const disabled = this.isWaiting();
        return [
          {
            caption: this.langTerm('decline'),
            testID: 'quickVisitProviderAttendeeReadyModalDecline',
            disabled,
            onPress: this.onDecline,
          },
          {
            caption: this.langTerm('allow'),
            testID: 'quickVisitProviderAttendeeReadyModalAllow',
            theme: 'default',
            disabled,
            onPress: this.onAllow,
          },
        ];
      }
    },
  QuickVisitModal,
);
