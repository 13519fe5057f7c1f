import type { IncomingSignal, OutgoingSignal, VideoConnection, VideoStream } from './video-types';

/** One step in setting up the link that carries one stream to one subscriber. The subscriber makes the offer. */
export interface LinkMessage {
  linkId: string;
  streamId: string;
  description?: { type: 'offer' | 'answer' | 'pranswer' | 'rollback'; sdp?: string };
  candidate?: { candidate?: string; sdpMid?: string | null; sdpMLineIndex?: number | null };
  closed?: boolean;
}

/** What a browser says on the web socket of a video room. It begins with `join`. */
export type MessageToRoom =
  | { kind: 'join'; sessionId: string; token: string }
  /** Starts the connection's one stream, or changes what it carries. */
  | { kind: 'publish'; hasAudio: boolean; hasVideo: boolean }
  | { kind: 'unpublish' }
  | { kind: 'signal'; signal: OutgoingSignal }
  | { kind: 'link'; to: string; link: LinkMessage };

export type MessageFromRoom =
  | { kind: 'joined'; connection: VideoConnection }
  | { kind: 'refused' }
  /** The practice has ended this person's part in the call. */
  | { kind: 'expelled' }
  | { kind: 'connectionCreated' | 'connectionDestroyed'; connection: VideoConnection }
  | { kind: 'published' | 'streamCreated' | 'streamDestroyed'; stream: VideoStream }
  | { kind: 'streamChanged'; stream: VideoStream; changedProperty: 'hasAudio' | 'hasVideo' }
  | { kind: 'signal'; signal: IncomingSignal }
  | { kind: 'link'; from: string; link: LinkMessage };
