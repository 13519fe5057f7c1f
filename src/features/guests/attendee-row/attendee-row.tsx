import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getAttendeeName, isNamelessAttendee } from '#/core/domain/attendee-name';
import { formatPhoneNumber } from '#/core/domain/contact-details';
import { isAttendeeUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import { SessionEndedError } from '#/core/session-ended-error';
import type { VideoStreamRecord } from '#/features/video/video-session-manager/video-event-types';
import { VideoSubscriberView } from '#/features/video/views/video-subscriber-view';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import { attendeeRowStyles } from './attendee-row-styles';

export interface AttendeeRowProps extends BaseProps {
  attendee: VisitAttendeeRecord;
  stream: VideoStreamRecord;
}

/** Somebody in the call. The visit's provider can mute them, and remove a guest. */
export const AttendeeRow = componentFactory(
  'AttendeeRow',
  ({ Parent }) =>
    class AttendeeRow extends Parent {
      declare readonly props: AttendeeRowProps;
      override styleSheet = attendeeRowStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          visitID: visit?.id,
          patientID: visit?.patient_id,
          providerID: visit?.preferred_physician_id,
          currentUser: selectors.getCurrentUser(state),
          user: selectors.getUserFromVisitAttendee(state, this.props.attendee),
        };
      }

      private isOwn(): boolean {
        return this.props.stream.userID === this.getState('currentUser')?.id;
      }

      /** Tells everybody in the call, this device too, which then follows like all others. */
      onMute(): void {
        const { moderatorMuteAudio, user_id } = this.props.attendee;
        const { visitID, currentUser } = this.getState();
        const app = this.getApp();
        const session = app.videoSessionManagerGetVideoSessionByVisit(visitID);
        if (!session) return;
        app.videoSessionManagerSendSignal(session, 'moderatorUpdateAttendeeProperty', {
          property: 'muteAudio',
          value: !moderatorMuteAudio,
          targetUsers: [user_id],
          initiatorUser: currentUser?.id,
        });
      }

      onHang(): void {
        const { attendee, stream } = this.props;
        // The guest may be gone, and back on another connection, before the question is answered.
        const person = { attendeeID: attendee.user_id, connectionID: stream.connection.id };
        this.showConfirmModal({
          title: this.langTerm('are_you_sure_end_attendee_connection'),
          onConfirm: () => this.runAction('removeAttendee', person),
        });
      }

      /** By the server, not by a signal: the own video session may be down. */
      async removeAttendeeAction(person: { attendeeID: ID | null | undefined; connectionID: string }): Promise<void> {
        const { visitID, user } = this.getState();
        try {
          await this.ombrixAPI('removeVisitAttendee', { visitID, ...person });
        } catch (error) {
          if (error instanceof SessionEndedError) throw error;
          throw new Error(this.langTerm('attendee_could_not_be_removed', { attendeeName: getAttendeeName(user) }));
        }
      }

      private getLabel(): string | undefined {
        const { currentUser, patientID, providerID } = this.getState();
        const { user_id } = this.props.attendee;
        if (isAttendeeUser(currentUser)) return undefined;
        if (this.isOwn()) return this.langTerm('you');
        if (user_id === patientID) return this.langTerm('patient', '{^term}');
        return user_id === providerID ? this.langTerm('provider', '{^term}') : undefined;
      }

      private renderControls(): ReactNode {
        const { patientID, providerID, currentUser } = this.getState();
        const { user_id, moderatorMuteAudio } = this.props.attendee;
        if (currentUser?.id !== providerID || this.isOwn()) return null;

        const look = { size: this.styleProp('ICON_SIZE_XSMALL'), radius: this.styleProp('CONTROL_RADIUS') };
        const colors = (color: string) => ({ activeColor: color, inactiveColor: color });
        return (
          <View style={this.style('controls')}>
            <IconButton
              {...look}
              {...colors(this.styleProp(moderatorMuteAudio ? 'MUTED_COLOR' : 'CONTROL_COLOR'))}
              eventID="muteAttendee"
              icon="disable-microphone"
              tooltip={this.langTerm(moderatorMuteAudio ? 'unmute' : 'mute')}
              iconContainerStyle={this.style(moderatorMuteAudio ? 'mutedControl' : 'control')}
              onPress={this.onMute}
            />
            {user_id !== patientID && (
              <IconButton
                {...look}
                {...colors(this.styleProp('REMOVE_COLOR'))}
                eventID="removeAttendee"
                icon="end-call"
                tooltip={this.langTerm('remove')}
                iconContainerStyle={this.style('control')}
                onPress={this.onHang}
              />
            )}
          </View>
        );
      }

      override render(): ReactNode {
        const { user } = this.getState();
        const { stream } = this.props;
        const label = isNamelessAttendee(user) ? undefined : this.getLabel();
        const phone = isNamelessAttendee(user) ? '' : formatPhoneNumber(user?.phone_cell, { mask: 'X' });
        return (
          <View style={this.style('container')} testID="attendeeRow" role="group" aria-label={getAttendeeName(user)}>
            <View style={this.style('preview')}>
              <VideoSubscriberView
                userID={stream.userID}
                stream={stream}
                audioVolume={0}
                showAudioLevel
                showTalking
                showPin
                noNavigatorStateFreezes
              />
            </View>
            <View style={this.style('facts')}>
              <AdvancedText style={this.style('name')} numberOfLines={NAME_LINES}>
                {getAttendeeName(user)}
                {label && ` (${label})`}
              </AdvancedText>
              {phone !== '' && (
                <AdvancedText style={this.style('phone')} numberOfLines={1}>
                  {phone}
                </AdvancedText>
              )}
              {this.renderControls()}
            </View>
          </View>
        );
      }
    },
);
