import { componentFactory } from '#/component/component-factory';
import { VISIT_STATES } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';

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

      /** The server is asked first: an active visit closes this prompt and opens the microphone. */
      async onAllow(press: DialogPress): CloseOutcome {
        const { visit, joiningAttendeeID } = this.getState();
        if (visit && joiningAttendeeID !== undefined) {
          await this.runDataAction('permitAttendee', visit.id, joiningAttendeeID);
          await this.storeAdmission(visit, joiningAttendeeID);
        }
        return this.resolve(undefined, 1, press);
      }

      private async storeAdmission({ id, state: stateBefore }: VisitRecord, attendeeID: ID): Promise<void> {
        await this.getStore(({ state, selectors, multiDispatchUpdate }) => {
          const stored = selectors.getVisit(state, id);
          if (!stored) return undefined;
          const attendees = stored.dynamic_data?.attendees;
          const permitted = [...new Set([...(attendees?.permitted ?? []), attendeeID])];
          const dynamic_data = { ...stored.dynamic_data, attendees: { ...attendees, permitted } };
          // A state that a push event brought meanwhile is newer.
          const newState = stored.state === stateBefore ? VISIT_STATES.ACTIVE : stored.state;
          return multiDispatchUpdate({ data: { visits: [{ id, state: newState, dynamic_data }] } });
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
