import type { StreamEvent, VideoSignalEvent } from '#/features/video/video-session-manager/video-event-types';
import { Payload } from '#/push/payload';
import { Attendees } from './attendees';

/** Obeys the provider's signals. The application has dropped those of anybody else. */
export class Moderation extends Attendees {
  private readonly _alreadyRemovedConnections = new Set<string | undefined>();

  override onVideoSessionStreamCreated(event: StreamEvent): void {
    super.onVideoSessionStreamCreated(event);
    this._alreadyRemovedConnections.delete(event.stream.connection.id);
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
    this.updateAttendeeProperties([payload.fields.targetUsers].flat(), { moderatorMuteAudio });
  }

  private closeAttendeeConection(payload: Payload): void {
    const { isProvider, currentUserID, visitID } = this.getState();
    const [connectionID, attendeeID] = [payload.text('connectionID'), payload.id('attendeeID')];
    if (!isProvider || attendeeID === currentUserID || this._alreadyRemovedConnections.has(connectionID)) return;
    this._alreadyRemovedConnections.add(connectionID);
    this.ombrixAPI('removeVisitAttendee', { visitID, attendeeID, connectionID }).catch(() => {
      this._alreadyRemovedConnections.delete(connectionID);
      console.warn(`Attendee ${attendeeID} could not be removed from visit ${visitID}`);
    });
  }
}
