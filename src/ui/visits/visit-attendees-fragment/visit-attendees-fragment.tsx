import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { getAttendeeName } from '#/core/domain/attendee-name';
import type { VisitRecord } from '#/core/records/visit';
import { type AttendeeWithUser, getPatientAttendeeID } from '#/store/models/visit-attendees';
import { reload } from '#/store/reload';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { visitAttendeesFragmentStyles } from './visit-attendees-fragment-styles';

export interface VisitAttendeesFragmentProps extends BaseProps {
  /** The session's visit unless given. The store lists the people of no other. */
  visit?: VisitRecord;
  showTitle?: boolean;
  /** Adds when each was let in. */
  showTime: boolean;
}

const withoutPatient = (participants: AttendeeWithUser[], visit: VisitRecord) =>
  participants.filter(({ attendee }) => attendee.id !== getPatientAttendeeID(visit));

/** Who took part in a visit. Shows nothing unless a guest was among them. */
export const VisitAttendeesFragment = componentFactory(
  'VisitAttendeesFragment',
  ({ Parent }) =>
    class VisitAttendeesFragment extends Parent {
      declare readonly props: VisitAttendeesFragmentProps;
      static defaultProps = { showTime: true } satisfies Partial<VisitAttendeesFragmentProps>;
      override styleSheet = visitAttendeesFragmentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = this.props.visit ?? selectors.getCurrentVisit(state);
        const participants = selectors.getAllowedVisitAttendeesWithUsers(state, visit);
        return {
          ...super.resolveState(args),
          visitID: visit?.id,
          // Whom a quick visit was meant for came in as a guest, if at all.
          participants: visit?.kind === 'quick' ? this.memoize(withoutPatient, participants, visit) : participants,
          isMultipartyEnabled: selectors.getPracticePreferenceValue(
            state,
            'multiparty_visits_enabled',
            false,
            visit?.practice_id,
          ),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.runDataAction('getParticipants');
      }

      async getParticipantsAction(): Promise<void> {
        const { visitID, isMultipartyEnabled } = this.getState();
        if (!visitID || !isMultipartyEnabled) return;
        try {
          await reload(
            { getStore: () => this.getStore() },
            async () => (await this.ombrixAPI('getVisitAttendees', { visitID })).data,
          );
        } catch {
          console.warn(`The attendees of visit ${visitID} could not be loaded`);
        }
      }

      renderParticipant({ attendee, user }: AttendeeWithUser): ReactNode {
        if (!user) return null;
        const time =
          this.props.showTime && attendee.allowed_at ? dayjs(attendee.allowed_at).format(' MM-DD-YYYY HH:mm') : '';
        return (
          <AdvancedText key={attendee.id} style={this.style('participantRow')}>
            {`${getAttendeeName(user)} - (${user.role})${time}`}
          </AdvancedText>
        );
      }

      override render(): ReactNode {
        const { participants, isMultipartyEnabled } = this.getState();
        if (!isMultipartyEnabled || !participants.some(({ user }) => user?.role === 'attendee')) return null;
        return (
          <View>
            {this.props.showTitle && (
              <AdvancedText role="heading" style={this.style('headerText')}>
                {this.langTerm('attendees')}
              </AdvancedText>
            )}
            {participants.map(this.renderParticipant)}
          </View>
        );
      }
    },
);
