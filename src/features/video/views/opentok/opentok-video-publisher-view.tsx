import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { VideoEventName, VideoStreamRecord } from '#/features/video/video-session-manager/video-event-types';
import { video } from '#/phone/video/video';
import {
  type Handlers,
  isCameraFault,
  type PublisherEvents,
  type PublisherProperties,
} from '#/phone/video/video-types';
import { VideoViewBase, type VideoViewProps } from '../video-view-base';

export interface PublisherViewProps extends VideoViewProps {
  /** The view is shown small. */
  minimized?: boolean;
  /** Sends no sound, and doesn't show that as a mute. */
  withholdAudio?: boolean;
  /** Keeps the picture from the others. */
  withholdVideo?: boolean;
}

/** Shows and sends the own camera, as far as the user's attendee record allows. */
export const OpenTokVideoPublisherView = componentFactory(
  'OpenTokVideoPublisherView',
  ({ Parent }) =>
    class OpenTokVideoPublisherView extends Parent {
      declare readonly props: PublisherViewProps;
      /** The very record that the registry files. */
      private stream?: VideoStreamRecord;

      private readonly eventHandlers: Handlers<PublisherEvents> = {
        audioLevel: (audioLevel) => this.emit('videoPublisherAudioLevel', { audioLevel, stream: this.stream }),
        audioNetworkStats: (stats) => this.handlePublisherEvent('videoPublisherAudioNetworkStats', stats),
        videoNetworkStats: (stats) => this.handlePublisherEvent('videoPublisherVideoNetworkStats', stats),
        error: (error) => {
          if (isCameraFault(error)) this.setState({ hasCamera: false });
          this.handlePublisherEvent('videoPublisherError', error);
        },
        streamCreated: (stream) => {
          this.stream = stream;
          this.handlePublisherEvent('videoPublisherStreamCreated', stream);
        },
        streamDestroyed: ({ reason }) => {
          const { stream } = this;
          this.stream = undefined;
          if (stream) this.emit('videoPublisherStreamDestroyed', { stream, reason });
        },
      };

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const currentUserID = selectors.getCurrentUserID(state);
        return {
          ...super.resolveState(args),
          ...this.getState({ hasCamera: true }),
          currentUserID,
          attendee: selectors.getVisitAttendeeForUser(state, selectors.getCurrentVisit(state), currentUserID),
        };
      }

      handlePublisherEvent(eventName: VideoEventName, value: unknown): void {
        const { currentVisitID, currentUserID, attendee } = this.getState();
        this.emitPlatformEvent(eventName, value, { visitID: currentVisitID, userID: currentUserID, attendee });
      }

      getPublisherOptions(): PublisherProperties {
        const attendee = this.getState('attendee');
        return {
          publishAudio: !(attendee?.muteAudio || attendee?.moderatorMuteAudio || attendee?.sipActive),
          publishVideo: !(attendee?.muteVideo || attendee?.moderatorMuteVideo || attendee?.sipActive),
          cameraPosition: attendee?.videoSourceDirection === 'back' ? 'back' : 'front',
        };
      }

      override render(): ReactNode {
        const session = this.getVideoSession();
        if (!session) return null;

        const { withholdAudio, withholdVideo } = this.props;
        const properties = this.getPublisherOptions();
        const iconSize = this.styleProp(this.props.minimized ? 'MINIMIZED_ICON_SIZE' : 'FULL_ICON_SIZE');
        return super.render(
          <>
            <video.Publisher
              key={session.sessionId}
              sessionId={session.sessionId}
              properties={{ ...properties, publishAudio: properties.publishAudio && !withholdAudio, withholdVideo }}
              eventHandlers={this.eventHandlers}
              style={this.style('video')}
            />
            {!(properties.publishVideo && this.getState('hasCamera')) && this.renderNoVideoIcon(iconSize)}
            {!properties.publishAudio && this.renderMuteIcon()}
            {this.renderPinIcon()}
          </>,
        );
      }
    },
  VideoViewBase,
);
