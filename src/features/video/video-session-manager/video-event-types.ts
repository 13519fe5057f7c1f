import type { ID } from '#/core/records/id';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import type {
  DisconnectReason,
  SessionHandle,
  VideoConnection,
  VideoError,
  VideoStream,
} from '#/phone/video/video-types';

/** What a connection's token says of its participant. */
export interface VideoIdentity {
  userID?: ID;
  visitID?: ID;
  userRole?: string;
  /** Bridged from a phone call. */
  sip?: boolean;
}

export interface VideoStreamRecord extends VideoStream, VideoIdentity {
  /** None on the own stream. */
  sessionId?: string;
  /** On the own stream, and on the streams of subscriber events. */
  attendee?: VisitAttendeeRecord;
}

export interface VideoSessionRecord {
  sessionId: string;
  visitID?: ID;
  ref?: SessionHandle;
}

/** The envelope of every signal. Its sender writes all of it. */
export interface VideoSignal {
  eventName?: string;
  initiatorUser?: ID;
  data?: unknown;
}

export interface VideoSignalEvent {
  type: string;
  eventName: string;
  data: VideoSignal;
  /** The sender as the video platform stamped it. */
  from?: VideoConnection & VideoIdentity;
}

export interface StreamEvent {
  stream: VideoStreamRecord;
}

export interface AudioLevelEvent {
  stream?: VideoStreamRecord;
  audioLevel?: number;
}

export interface SessionEvent {
  session: VideoSessionRecord;
}

/** Each video event and its payload: `onVideoSessionError(event: VideoEventPayloads['videoSessionError'])`. */
export interface VideoEventPayloads {
  videoSessionArchiveStarted: { archiveId: string };
  videoSessionArchiveStopped: { reason: unknown };
  videoSessionConnectionCreated: { connection: VideoConnection & VideoIdentity };
  videoSessionConnectionDestroyed: { connection: VideoConnection & VideoIdentity };
  videoSessionError: VideoError;
  videoSessionConnected: SessionEvent;
  videoSessionDisconnected: { session: VideoSessionRecord & { reason?: DisconnectReason } };
  videoSessionReconnected: SessionEvent;
  videoSessionReconnecting: SessionEvent;
  videoSessionSignal: VideoSignalEvent;
  videoSessionStreamCreated: StreamEvent;
  videoSessionStreamDestroyed: StreamEvent;
  videoSessionStreamPropertyChanged: StreamEvent & { changedProperty: string };
  videoSessionTalkingStreamChanged: StreamEvent & { _stream?: VideoStreamRecord };
  videoSessionMediaPermissionsChanged: {
    type: 'hasMediaPermissions';
    value: boolean;
    sessionId?: string;
    session?: VideoSessionRecord;
  };

  videoPublisherAudioLevel: AudioLevelEvent;
  videoPublisherError: VideoError;
  videoPublisherStreamCreated: StreamEvent;
  videoPublisherStreamDestroyed: StreamEvent & { reason: DisconnectReason };
  videoPublisherAudioNetworkStats: unknown;
  videoPublisherVideoNetworkStats: unknown;

  videoSubscriberAudioLevel: AudioLevelEvent;
  videoSubscriberConnected: StreamEvent;
  videoSubscriberDisconnected: StreamEvent;
  videoSubscriberError: VideoError & Partial<StreamEvent>;
  videoSubscriberVideoDataReceived: StreamEvent;
  videoSubscriberVideoDisabled: StreamEvent & { reason: { reason: string } };
  videoSubscriberVideoDisableWarning: StreamEvent;
  videoSubscriberVideoDisableWarningLifted: StreamEvent;
  videoSubscriberVideoEnabled: StreamEvent & { reason: { reason: string } };
}

export type VideoEventName = keyof VideoEventPayloads;

type VideoEventArguments = { [Name in VideoEventName]: [event: VideoEventPayloads[Name]] };

declare module '#/component/events' {
  interface EventArguments extends VideoEventArguments {}
}
