/*
 * Adapts the shared video chat to OpenTok: it announces telephone calls by session signals and
 * turns a forced disconnection into leaving the call. Events come in through the handlers, and
 * signals go out through sendSignal, which looks up the session by the visit.
 */
import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type {
  StreamEvent,
  VideoEventPayloads,
  VideoStreamRecord,
} from '#/features/video/video-session-manager/video-event-types';
import { VideoSessionView } from '#/features/video/views/video-session-view';
import type { DisconnectReason } from '#/phone/video/video-types';
import { VideoChatBase } from '../video-chat-base/video-chat-base';

/** The live visit on the OpenTok platform. */
export const VideoChatOpenTok = componentFactory(
  'VideoChatOpenTok',
  ({ Parent }) =>
    class VideoChatOpenTok extends Parent {
      override videoModule = 'TokBox';

      override async startSIPCall(): Promise<boolean> {
        const isPlaced = await super.startSIPCall();
        // Sent after the base class reports a placed call. A failed one is returned to the caller
        // unannounced.
        if (isPlaced) this.sendSignal('sipCallStarted', { targetUser: this.getState('patient')?.id });
        return isPlaced;
      }

      override stopSIPCall(stream?: VideoStreamRecord): void {
        super.stopSIPCall();
        // Without a stream, or with one that has no user, the call is stopped but no signal goes
        // out, as there is nobody to address.
        if (!stream?.userID) return;
        this.sendSignal('sipCallStopped', {
          targetUser: stream.userID,
          initiatorUser: stream.userID,
          attendeeID: stream.userID,
          visitID: this.getState('visitID'),
          connectionID: stream.connection.id,
        });
      }

      onVideoPublisherStreamDestroyed({ reason }: VideoEventPayloads['videoPublisherStreamDestroyed']): void {
        this.leaveIfRemoved(reason);
      }

      /** The session's end may overtake the stream's, and somebody without a camera has no stream. */
      override onVideoSessionDisconnected(event: VideoEventPayloads['videoSessionDisconnected']): void {
        super.onVideoSessionDisconnected(event);
        this.leaveIfRemoved(event.session.reason);
      }

      /** This is how an attendee learns that the moderator has removed them. */
      private leaveIfRemoved(reason: DisconnectReason | undefined): void {
        // The stream's end and the session's end may both report one removal. isLeaving keeps the
        // later report from ending a call that is already being left.
        if (reason === 'forceDisconnected' && this.getState('isAttendee') && !this.isLeaving)
          this.runHandler(this.endCall);
      }

      override onVideoSessionStreamDestroyed(event: StreamEvent): void {
        super.onVideoSessionStreamDestroyed(event);
        // The provider's device alone answers the end of a telephone stream, or the other
        // participants would send the signal as well.
        if (event.stream.sip && this.getState('isProvider')) this.stopSIPCall(event.stream);
      }

      private sendSignal(type: string, data: object): void {
        const app = this.getApp();
        const session = app.videoSessionManagerGetVideoSessionByVisit(this.getState('visitID'));
        // Without a session there is no channel, and the signal is dropped silently.
        if (session) app.videoSessionManagerSendSignal(session, type, data);
      }

      override render(): ReactNode {
        // A changed accessRequests changes the key, which makes React mount the view afresh.
        return super.render(<VideoSessionView key={this.getState('accessRequests')} noNavigatorStateFreezes />);
      }
    },
  VideoChatBase,
);
