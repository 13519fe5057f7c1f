import { componentFactory } from '#/component/component-factory';
import { VISIT_STATES } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';
import type { UserCardModalProps } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';
import { noteJoinedCall } from '#/ui/visits/joined-call';

export interface AttendeeReadyModalProps extends UserCardModalProps {
  /** The guest in question. Unless given: the one who came last. */
  user?: UserRecord;
}

/** The provider lets a waiting guest in, or turns them away. */
export const QuickVisitProviderAttendeeReadyModal = componentFactory(
  'QuickVisitProviderAttendeeReadyModal',
  ({ Parent }) =>
    class QuickVisitProviderAttendeeReadyModal extends Parent {
      declare readonly props: AttendeeReadyModalProps;

      override resolveProps(props: this['props']): this['props'] {
        const title = this.langTerm('attendee_is_ready_to_join', '{^term}');
        return { ...super.resolveProps(props), icon: 'video-camera', title, message: undefined };
      }

      private getAttendeeID(): ID | undefined {
        return this.props.user?.id ?? this.getState('joiningAttendeeID');
      }

      async onDecline(): Promise<void> {
        const { visit } = this.getState();
        const attendeeID = this.getAttendeeID();
        await this.runDataAction('denyAttendee', visit?.id, attendeeID);
        if (visit && attendeeID !== undefined) await this.storeAnswer(visit, attendeeID, false);
      }

      /** The server is asked first: an active visit closes this prompt and opens the microphone. */
      async onAllow(press: DialogPress): CloseOutcome {
        const { visit } = this.getState();
        const attendeeID = this.getAttendeeID();
        if (visit && attendeeID !== undefined) {
          await noteJoinedCall(this.getStore(), visit.id);
          await this.runDataAction('permitAttendee', visit.id, attendeeID);
          await this.storeAnswer(visit, attendeeID, true);
        }
        return this.resolve(undefined, 1, press);
      }

      /** The guest waits no more. The first who is let in is the visit's patient from then on. */
      private async storeAnswer({ id, state: stateBefore }: VisitRecord, attendeeID: ID, isAllowed: boolean) {
        await this.getStore(({ state, selectors, multiDispatchUpdate }) => {
          const stored = selectors.getVisit(state, id);
          if (!stored) return undefined;
          const attendees = stored.dynamic_data?.attendees;
          const permitted = attendees?.permitted ?? [];
          const dynamic_data = {
            ...stored.dynamic_data,
            attendees: {
              ...attendees,
              waiting_to_join: attendees?.waiting_to_join?.filter((guest) => guest.id !== attendeeID) ?? [],
              permitted: isAllowed ? [...new Set([...permitted, attendeeID])] : permitted,
            },
          };
          if (!isAllowed) return multiDispatchUpdate({ data: { visits: [{ id, dynamic_data }] } });
          // A state that a push event brought meanwhile is newer.
          const newState = stored.state === stateBefore ? VISIT_STATES.ACTIVE : stored.state;
          const session = permitted.length === 0 ? { visit: { patientID: attendeeID } } : undefined;
          const users = this.props.user ? [this.props.user] : [];
          return multiDispatchUpdate({ data: { session, users, visits: [{ id, state: newState, dynamic_data }] } });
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
