/*
 * Turns signals from the video session into changes to attendees. A mute signal ends in the
 * attendee properties on the device that receives it, while a request to close a connection
 * becomes a server call on the provider's device alone. Mutes last only as long as a connection:
 * whenever the session connects or another connection appears, the matching attendees are unmuted
 * in the store. Removal has a second half on the guest's side, where the changed attendee record
 * makes the device leave the call.
 */
import { getAttendeeName } from '#/core/domain/attendee-name';
import type { ID } from '#/core/records/id';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import type {
  StreamEvent,
  VideoEventPayloads,
  VideoSignalEvent,
} from '#/features/video/video-session-manager/video-event-types';
import { Payload } from '#/push/payload';
import { Attendees } from './attendees';

/** Obeys the provider's signals. The application has dropped those of anybody else. */
export class Moderation extends Attendees {
  /**
   * Holds the connection ID, or the attendee ID where a signal names no connection, from the
   * moment a removal is requested. A failed request or a new stream on that connection clears the
   * entry.
   */
  private readonly _alreadyRemovedConnections = new Set<ID | undefined>();

  /** The video platform tells a removed guest as a rule, but not while the network is down. */
  onStateUpdated_currentUserAttendee(own: VisitAttendeeRecord | undefined): void {
    if (own?.status === 'removed' && this.getState('isAttendee') && this.isFollowingVisit())
      this.runHandler(this.endCall);
  }

  override onVideoSessionStreamCreated(event: StreamEvent): void {
    super.onVideoSessionStreamCreated(event);
    this._alreadyRemovedConnections.delete(event.stream.connection.id);
  }

  onVideoSessionConnected(): void {
    this.endMutes(this.getState('currentUserID'));
  }

  onVideoSessionConnectionCreated({ connection }: VideoEventPayloads['videoSessionConnectionCreated']): void {
    this.endMutes(connection.userID);
  }

  /** Whoever connects anew knows of no mute: not of their own, and the provider of none at all. */
  private endMutes(userID: ID | null | undefined): void {
    const { visit } = this.getState();
    const { selectors, getState, dispatch, actions } = this.getStore();
    const own = selectors.getVisitAttendeeForUser(getState(), visit, userID);
    // This is about whoever has connected, not the user of this device. When the visit's physician
    // connects, every muted attendee is unmuted; when somebody else does, only their own record
    // is.
    const isProvider = userID === visit?.preferred_physician_id;
    const unmuted = selectors
      .getVisitAttendees(getState(), visit)
      .filter(({ id, moderatorMuteAudio }) => moderatorMuteAudio && (isProvider || id === own?.id))
      .map((attendee) => ({ ...attendee, moderatorMuteAudio: false }));
    if (unmuted.length > 0) void dispatch(actions.updateVisitAttendees(unmuted));
  }

  onVideoSessionSignal({ data: { eventName, data } }: VideoSignalEvent): void {
    const payload = new Payload(data);
    if (eventName === 'moderatorUpdateAttendeeProperty') this.updateAttendeeModeratorProperty(payload);
    if (eventName === 'moderatorCloseAttendeeConnection' || eventName === 'sipCallStopped')
      this.closeAttendeeConection(payload);
  }

  private updateAttendeeModeratorProperty(payload: Payload): void {
    if (payload.text('property') !== 'muteAudio') return;
    const moderatorMuteAudio = Boolean(payload.fields.value);
    const isID = (target: unknown): target is ID => typeof target === 'number' || typeof target === 'string';
    // The target may be a single ID or a list: 5 becomes [5], [5, 6] stays [5, 6], and a missing
    // target leaves an empty list.
    this.updateAttendeeProperties([payload.fields.targetUsers].flat().filter(isID), { moderatorMuteAudio });
  }

  private closeAttendeeConection(payload: Payload): void {
    const { isProvider, currentUserID, visitID } = this.getState();
    const [connectionID, attendeeID] = [payload.text('connectionID'), payload.id('attendeeID')];
    const key = connectionID ?? attendeeID;
    if (!isProvider || attendeeID === currentUserID || this._alreadyRemovedConnections.has(key)) return;
    // Noted before the request is sent, so that a second signal arriving meanwhile doesn't send
    // another.
    this._alreadyRemovedConnections.add(key);
    this.ombrixAPI('removeVisitAttendee', { visitID, attendeeID, connectionID }).catch(() => {
      this._alreadyRemovedConnections.delete(key);
      this.warnOfAttendee(attendeeID);
    });
  }

  /** Who was not removed still hears everything. */
  private warnOfAttendee(attendeeID: ID | undefined): void {
    const user = this.getStore(({ state, selectors }) => selectors.getUser(state, attendeeID));
    const message = this.langTerm('attendee_could_not_be_removed', { attendeeName: getAttendeeName(user) });
    this.showToast({ type: 'error', message, overlay: true });
  }
}
