import { mixinFactory } from '#/component/component-factory';
import { type Emitter, Events } from '#/component/events';
import { capitalize } from '#/core/utils/text';
import { unifyOpenTokEvent } from './unified-events';
import type { VideoEventName, VideoEventPayloads } from './video-event-types';

const EVENT_NAMES = {
  session: [
    'videoSessionArchiveStarted',
    'videoSessionArchiveStopped',
    'videoSessionConnectionCreated',
    'videoSessionConnectionDestroyed',
    'videoSessionError',
    'videoSessionConnected',
    'videoSessionDisconnected',
    'videoSessionReconnected',
    'videoSessionReconnecting',
    'videoSessionSignal',
    'videoSessionStreamCreated',
    'videoSessionStreamDestroyed',
    'videoSessionStreamPropertyChanged',
    'videoSessionTalkingStreamChanged',
    'videoSessionMediaPermissionsChanged',
  ],
  publisher: [
    'videoPublisherAudioLevel',
    'videoPublisherError',
    'videoPublisherStreamCreated',
    'videoPublisherStreamDestroyed',
    'videoPublisherAudioNetworkStats',
    'videoPublisherVideoNetworkStats',
  ],
  subscriber: [
    'videoSubscriberAudioLevel',
    'videoSubscriberConnected',
    'videoSubscriberDisconnected',
    'videoSubscriberError',
    'videoSubscriberVideoDataReceived',
    'videoSubscriberVideoDisabled',
    'videoSubscriberVideoDisableWarning',
    'videoSubscriberVideoDisableWarningLifted',
    'videoSubscriberVideoEnabled',
  ],
} as const satisfies Record<string, readonly VideoEventName[]>;

export type VideoEventGroup = keyof typeof EVENT_NAMES;

export interface VideoEventInfo {
  type: VideoEventGroup;
  eventName: VideoEventName;
  handlerName: string;
}

/** Lets a component hear and emit the video events, all of which travel on the application. */
export const VideoEvents = mixinFactory(
  'VideoEvents',
  ({ Parent }) =>
    class VideoEvents extends Parent {
      override eventsGetTarget(): Emitter {
        return this.getApp();
      }

      videoEventsGetAllEventNames() {
        return EVENT_NAMES;
      }

      /** Call in `construct`. `videoSessionConnected` then goes to `onVideoSessionConnected`, where there is one. */
      videoEventsSubscribeTo(groups: VideoEventGroup | VideoEventGroup[]): void {
        for (const type of [groups].flat()) {
          for (const eventName of EVENT_NAMES[type]) {
            const info = { type, eventName, handlerName: `on${capitalize(eventName)}` };
            this.on(eventName, (...args: unknown[]) => this._videoEventsHandleEvent(info, ...args));
          }
        }
      }

      /** Sees every bound event before its own handler does. */
      onVideoEvent(_info: VideoEventInfo, ..._args: unknown[]): void {}

      _videoEventsHandleEvent(info: VideoEventInfo, ...args: unknown[]): unknown {
        this.onVideoEvent(info, ...args);
        const handler: unknown = Reflect.get(this, `_${info.handlerName}`) ?? Reflect.get(this, info.handlerName);
        return typeof handler === 'function' ? handler.apply(this, args) : undefined;
      }

      /** Emits what the video platform reported, in the shape of a video event and with the extra fields. */
      emitPlatformEvent(eventName: VideoEventName, value: unknown, extra?: object): void {
        this.emit(eventName, unifyOpenTokEvent(eventName, value, extra) as VideoEventPayloads[VideoEventName]);
      }
    },
  Events,
);
