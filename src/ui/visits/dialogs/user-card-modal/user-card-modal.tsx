import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { UserCard } from '#/ui/people/user-card/user-card';
import type { CardUser, UserCardSize } from '#/ui/people/user-card/user-card-base';
import { AlertModal, type AlertModalProps } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import type { DialogButton, DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { userCardModalStyles } from './user-card-modal-styles';

export interface UserCardModalProps extends AlertModalProps {
  /** Without one, a patient is shown the visit's provider, and anyone else its patient. */
  user?: CardUser;
  /** Treats the viewer as the patient. */
  patientUserCard?: boolean;
  size?: UserCardSize;
  children?: ReactNode;
}

/** An alert whose title, user card and message read as one sentence. */
export const UserCardModal = componentFactory(
  'UserCardModal',
  ({ Parent }) =>
    class UserCardModal extends Parent {
      declare readonly props: UserCardModalProps;
      override styleSheet = userCardModalStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const waitingAttendee = selectors.getCurrentVisitWaitingAttendee(state);
        return {
          ...super.resolveState(args),
          isPatient:
            this.props.patientUserCard || selectors.isCurrentUserAPatient(state) || !selectors.getCurrentUserID(state),
          provider: selectors.getCurrentVisitProvider(state),
          patient:
            selectors.getCurrentVisitPatient(state) ??
            waitingAttendee ??
            selectors.getCurrentVisitNewAttendee(state) ??
            selectors.getCurrentVisitExistingAttendee(state),
          visit: selectors.getCurrentVisit(state),
          joiningAttendeeID: waitingAttendee?.id,
        };
      }

      getUser(): CardUser {
        const { isPatient, provider, patient } = this.getState();
        return this.props.user ?? (isPatient ? provider : patient);
      }

      override getButtons(override?: DialogButton | null): DialogButtons {
        return super.getButtons({
          caption: this.langTerm('got_it'),
          testID: 'providerReassignPatientModalClose',
          theme: 'default',
          onPress: (press) => this.resolve(undefined, 1, press),
          ...override,
        });
      }

      override getContent(): ReactNode {
        const user = this.getUser();
        return (
          <>
            {user && <UserCard user={user} size={this.props.size ?? 'medium'} style={this.style('userCard')} />}
            {this.renderMessage()}
            {this.props.children}
          </>
        );
      }
    },
  { parent: AlertModal, mixins: [VideoChatActions] },
);
