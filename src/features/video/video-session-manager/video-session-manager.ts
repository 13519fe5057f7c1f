import { mixinFactory } from '#/component/component-factory';
import type { Emitter, EventAddress, EventArguments, EventName } from '#/component/events';
import type { SignalTarget, VideoServices } from '#/component/video-services';
import type { ID, RecordOrID } from '#/core/records/id';
import { platform } from '#/phone/device/platform';
import { video } from '#/phone/video/video';
import type { IncomingSignal } from '#/phone/video/video-types';
import { ActiveSpeaker } from './active-speaker';
import type {
  AudioLevelEvent,
  SessionEvent,
  StreamEvent,
  VideoSessionRecord,
  VideoStreamRecord,
} from './video-event-types';
import { VideoEvents } from './video-events';
import { readSignal, writeSignal } from './video-signals';

const EVENT_GROUP = /^video(Session|Publisher|Subscriber)/;

type RegistryPayload = Partial<StreamEvent & SessionEvent> & AudioLevelEvent;

const idOf = (record: RecordOrID) => (typeof record === 'object' ? record?.id : record);

/** For the application: it sees every video event before any listener, and keeps the sessions and their streams. */
export const VideoSessionManager = mixinFactory(
  'VideoSessionManager',
  ({ Parent }) =>
    class VideoSessionManager extends Parent implements VideoServices {
      _videoSessionManagerSessions: VideoSessionRecord[] = [];
      _videoSessionManagerStreams: VideoStreamRecord[] = [];
      readonly _videoSessionManagerSpeaker = new ActiveSpeaker((visitID, streamId) =>
        this.videoSessionManagerGetStream(visitID, streamId),
      );

      override eventsGetTarget(): Emitter {
        return this;
      }

      override emit<Name extends EventName>(event: EventAddress<Name>, ...args: EventArguments[Name]): boolean {
        const { eventName } = this._getEventNameAndTarget(event);
        const group = EVENT_GROUP.exec(eventName)?.[1];
        if (!group) return super.emit(event, ...args);

        const payload = (args[0] ?? {}) as RegistryPayload & IncomingSignal;
        if (eventName.endsWith('AudioLevel')) {
          this.videoSessionManagerHandleAudioLevelEvent(payload);
          return super.emit(event, ...args);
        }

        // Ids alone: payloads hold attendee records and what people signal.
        const about = { streamId: payload.stream?.streamId, userID: payload.stream?.userID };
        this.logEvent(` >>>> ${group.toUpperCase()} EVENT: `, new Date().toISOString(), eventName, about);

        if (eventName === 'videoSessionSignal') {
          const visit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
          const signal = readSignal(payload, visit?.preferred_physician_id);
          return signal ? super.emit('videoSessionSignal', signal) : false;
        }
        if (group === 'Session') this.videoSessionManagerHandleSessionEvent(eventName, payload);
        if (group === 'Publisher') this.videoSessionManagerHandlePublisherEvent(eventName, payload);
        return super.emit(event, ...args);
      }

      videoSessionManagerHandleSessionEvent(eventName: string, payload: RegistryPayload): void {
        const { stream, session } = payload;
        if (session && eventName === 'videoSessionConnected') this._addVideoSession(session);
        if (session && eventName === 'videoSessionDisconnected') this._removeVideoSession(session);
        if (!stream) return;

        if (eventName === 'videoSessionStreamCreated') {
          this._addVideoStream(stream, stream.userID === this._getVideoUserID());
        } else if (eventName === 'videoSessionStreamPropertyChanged') {
          const filed = this.videoSessionManagerGetStream(undefined, stream);
          if (filed) Object.assign(filed, { hasAudio: stream.hasAudio, hasVideo: stream.hasVideo });
        } else if (eventName === 'videoSessionStreamDestroyed') {
          this._removeVideoStream(stream);
          this.emit('videoSubscriberDisconnected', { ...payload, stream });
        }
      }

      videoSessionManagerHandlePublisherEvent(eventName: string, payload: RegistryPayload): void {
        const { stream } = payload;
        if (!stream) return;
        if (eventName === 'videoPublisherStreamCreated') {
          this._addVideoStream(stream, true);
          this.emit('videoSessionStreamCreated', { ...payload, stream });
        } else if (eventName === 'videoPublisherStreamDestroyed') {
          this.emit('videoSessionStreamDestroyed', { ...payload, stream });
        }
      }

      videoSessionManagerHandleAudioLevelEvent({ stream, audioLevel = 0 }: AudioLevelEvent): void {
        // A late level of a stream that has gone would stay, and outdo every later speaker.
        if (!stream || stream.videoType === 'screen' || !this.videoSessionManagerGetStream(undefined, stream)) return;
        const change = this._videoSessionManagerSpeaker.hear(stream, audioLevel);
        if (change) this.emit('videoSessionTalkingStreamChanged', change);
      }

      videoSessionManagerGetVideoSessionByVisit(visit: RecordOrID): VideoSessionRecord | undefined {
        return this._videoSessionManagerSessions.find(({ visitID }) => visitID === idOf(visit));
      }

      videoSessionManagerGetStreams(visit?: RecordOrID): VideoStreamRecord[] {
        const id = idOf(visit);
        return this._videoSessionManagerStreams.filter(({ visitID }) => !id || visitID === id);
      }

      videoSessionManagerGetSIPStreams(visit: RecordOrID): VideoStreamRecord[] {
        return this.videoSessionManagerGetStreams(visit).filter(({ sip }) => sip === true);
      }

      videoSessionManagerGetStream(
        visit: RecordOrID,
        stream: VideoStreamRecord | string,
      ): VideoStreamRecord | undefined {
        const wanted = typeof stream === 'string' ? stream : stream.streamId;
        return this.videoSessionManagerGetStreams(visit).find(({ streamId }) => streamId === wanted);
      }

      videoSessionManagerGetStreamForUser(
        visit: RecordOrID,
        user: RecordOrID,
        includeSIP = false,
      ): VideoStreamRecord | undefined {
        const streams = this.videoSessionManagerGetStreams(visit).filter(
          ({ userID, sip }) => userID === idOf(user) && (includeSIP || sip !== true),
        );
        return streams.find(({ videoType }) => videoType === 'screen') ?? streams[0];
      }

      videoSessionManagerGetTalkingStream(visitID: ID): VideoStreamRecord | undefined {
        return this._videoSessionManagerSpeaker.getTalkingStream(visitID);
      }

      videoSessionManagerSendSignal(target: SignalTarget, type: string, data?: object | string): void {
        const session = target && 'session' in target ? target.session : target;
        if (!session || !type) throw new TypeError('"session" and "type" are required to send a signal');
        if (!session.ref) throw new Error('"session.signal" is not a function');
        session.ref.signal({ type, data: writeSignal(type, data, this._getVideoUserID()) });
      }

      logEvent(...values: unknown[]): void {
        if (platform.isDebugMode()) console.log(...values);
      }

      _getVideoUserID(): ID | null | undefined {
        return this.getStore(({ state, selectors }) => selectors.getCurrentUserID(state));
      }

      _addVideoSession(session: VideoSessionRecord): void {
        const others = this._videoSessionManagerSessions.filter(({ sessionId }) => sessionId !== session.sessionId);
        this._videoSessionManagerSessions = [...others, session];
      }

      _removeVideoSession({ sessionId }: VideoSessionRecord): void {
        const streams = this._videoSessionManagerStreams;
        for (const stream of streams)
          if (stream.sessionId === sessionId) this._videoSessionManagerSpeaker.forget(stream);
        this._videoSessionManagerStreams = streams.filter((stream) => stream.sessionId !== sessionId);
        this._videoSessionManagerSessions = this._videoSessionManagerSessions.filter(
          (filed) => filed.sessionId !== sessionId,
        );
      }

      _addVideoStream(stream: VideoStreamRecord, isOwn: boolean): void {
        const isNew = !this.videoSessionManagerGetStream(undefined, stream);
        const others = this._videoSessionManagerStreams.filter(({ streamId }) => streamId !== stream.streamId);
        this._videoSessionManagerStreams = [...others, stream];
        if (isNew && !isOwn) {
          video.subscribeToStream(stream.streamId, {
            subscribeToAudio: stream.hasAudio,
            subscribeToVideo: stream.hasVideo,
          });
        }
      }

      _removeVideoStream(stream: VideoStreamRecord): void {
        const filed = this.videoSessionManagerGetStream(undefined, stream);
        if (!filed) return;
        this._videoSessionManagerSpeaker.forget(filed);
        this._videoSessionManagerStreams = this._videoSessionManagerStreams.filter((other) => other !== filed);
        video.removeSubscriber(filed.streamId);
      }
    },
  VideoEvents,
);
