import type { ID, RecordOrID } from '#/core/records/id';
import type { VideoSessionRecord, VideoStreamRecord } from '#/features/video/video-session-manager/video-event-types';
import type { Emitter } from './events';

export type SignalTarget = VideoSessionRecord | { session: VideoSessionRecord | undefined } | null | undefined;

/** What the application offers through its `VideoSessionManager` mixin. */
export interface VideoServices extends Emitter {
  videoSessionManagerGetVideoSessionByVisit(visit: RecordOrID): VideoSessionRecord | undefined;
  /** The own stream among them. Without a visit, those of all visits. */
  videoSessionManagerGetStreams(visit?: RecordOrID): VideoStreamRecord[];
  videoSessionManagerGetSIPStreams(visit: RecordOrID): VideoStreamRecord[];
  videoSessionManagerGetStream(visit: RecordOrID, stream: VideoStreamRecord | string): VideoStreamRecord | undefined;
  /** A screen share before a camera. */
  videoSessionManagerGetStreamForUser(
    visit: RecordOrID,
    user: RecordOrID,
    includeSIP?: boolean,
  ): VideoStreamRecord | undefined;
  videoSessionManagerGetTalkingStream(visitID: ID): VideoStreamRecord | undefined;
  /** Receivers believe only a payload that names its `initiatorUser`. Throws without a session. */
  videoSessionManagerSendSignal(target: SignalTarget, type: string, data?: object | string): void;
}
