import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { VideoEventName, VideoStreamRecord } from '#/features/video/video-session-manager/video-event-types';
import { clamp } from '#/framework/clamp';
import { video } from '#/phone/video/video';
import type { Handlers, SubscriberEvents, SubscriberProperties } from '#/phone/video/video-types';
import { VideoViewBase, type VideoViewProps } from '../video-view-base';

export interface SubscriberViewProps extends VideoViewProps {
  /** Without it, the user's stream in the current visit. */
  stream?: VideoStreamRecord;
  /** From 0 to 100, which is the default. Of two views of one stream, the louder counts. */
  audioVolume?: number;
  muteAudio?: boolean;
  muteVideo?: boolean;
  /** The main video. It has the picture while the side bar is closed; any other view, while it is open. */
  fullScreen?: boolean;
}

/** Shows one other participant. */
export const OpenTokVideoSubscriberView = componentFactory(
  'OpenTokVideoSubscriberView',
  ({ Parent }) =>
    class OpenTokVideoSubscriberView extends Parent {
      declare readonly props: SubscriberViewProps;

      private readonly eventHandlers: Handlers<SubscriberEvents> = {
        audioLevel: (event) => this.handleSubscriberEvent('videoSubscriberAudioLevel', event),
        connected: (event) => this.handleSubscriberEvent('videoSubscriberConnected', event),
        disconnected: (event) => this.handleSubscriberEvent('videoSubscriberDisconnected', event),
        error: (event) => this.handleSubscriberEvent('videoSubscriberError', event),
        videoDataReceived: (event) => this.handleSubscriberEvent('videoSubscriberVideoDataReceived', event),
        videoDisabled: (reason) => this.handleSubscriberEvent('videoSubscriberVideoDisabled', { reason }),
        videoDisableWarning: (event) => this.handleSubscriberEvent('videoSubscriberVideoDisableWarning', event),
        videoDisableWarningLifted: (event) =>
          this.handleSubscriberEvent('videoSubscriberVideoDisableWarningLifted', event),
        videoEnabled: (reason) => this.handleSubscriberEvent('videoSubscriberVideoEnabled', { reason }),
      };

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { userID } = this.props;
        return {
          ...super.resolveState(args),
          user: selectors.getUser(state, userID),
          attendee: selectors.getVisitAttendeeForUser(state, selectors.getCurrentVisit(state), userID),
          sideBarIsOpen: state.ui.sideBarIsOpen,
        };
      }

      getUserStreamForVisit(): VideoStreamRecord | undefined {
        const { stream, userID } = this.props;
        return (
          stream ?? this.getApp().videoSessionManagerGetStreamForUser(this.getState('currentVisitID'), userID, true)
        );
      }

      handleSubscriberEvent(eventName: VideoEventName, value: object): void {
        const { currentVisitID, attendee } = this.getState();
        this.emitPlatformEvent(eventName, value, { visitID: currentVisitID, attendee, userID: this.props.userID });
      }

      getSubscriberProperties(): SubscriberProperties {
        const { muteAudio, muteVideo, audioVolume = 100 } = this.props;
        const attendee = this.getState('attendee');
        return {
          subscribeToAudio: !(muteAudio || attendee?.muteAudio || attendee?.moderatorMuteAudio),
          subscribeToVideo: !(muteVideo || attendee?.muteVideo || attendee?.moderatorMuteVideo),
          audioVolume: clamp(audioVolume, 0, 100),
        };
      }

      renderOverlays(stream: VideoStreamRecord | undefined): ReactNode {
        const { fullScreen, muteIcon } = this.props;
        if (stream?.sip === true)
          return this.renderPhoneIcon(fullScreen ? this.getState('user')?.phone_cell : undefined);
        return (
          <>
            {!stream?.hasVideo &&
              this.renderNoVideoIcon(this.styleProp(fullScreen ? 'FULL_ICON_SIZE' : 'PREVIEW_ICON_SIZE'))}
            {stream?.hasAudio === false && muteIcon !== false && this.renderMuteIcon()}
            {this.renderPinIcon()}
          </>
        );
      }

      override render(): ReactNode {
        const session = this.getVideoSession();
        if (!session) return null;

        const stream = this.getUserStreamForVisit();
        return super.render(
          <>
            {stream && (
              <video.Subscriber
                key={stream.streamId}
                sessionId={session.sessionId}
                stream={stream}
                hidden={Boolean(this.props.fullScreen) === this.getState('sideBarIsOpen')}
                properties={this.getSubscriberProperties()}
                eventHandlers={this.eventHandlers}
                style={this.style('video')}
              />
            )}
            {this.renderOverlays(stream)}
          </>,
        );
      }
    },
  VideoViewBase,
);
