import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface VideoConnection {
  id: string;
  /** What the server put into the participant's token, such as "user_id=42;visit_id=7;role=patient". */
  data: string;
}

export interface VideoStream {
  streamId: string;
  connection: VideoConnection;
  hasAudio: boolean;
  hasVideo: boolean;
  videoType: string;
  creationTime: number;
}

export interface VideoError {
  code: string;
  message: string;
}

export interface OutgoingSignal {
  type: string;
  data?: string;
}

export interface IncomingSignal extends OutgoingSignal {
  /** Stamped by the video platform, so the sender can't forge it. None when the server itself signals. */
  from?: VideoConnection;
}

export interface SessionHandle {
  /** Reaches everybody in the session, the sender included. */
  signal(signal: OutgoingSignal): void;
}

export type DisconnectReason = 'clientDisconnected' | 'forceDisconnected' | 'networkDisconnected';

export interface SessionEvents {
  archiveStarted: { archiveId: string };
  archiveStopped: { archiveId: string };
  /** Of the own connection, only when it takes the place of a broken one. */
  connectionCreated: VideoConnection;
  connectionDestroyed: VideoConnection;
  error: VideoError;
  sessionConnected: { sessionId: string; ref: SessionHandle };
  /** The last event of every session, also of one that never connected. */
  sessionDisconnected: { sessionId: string; reason: DisconnectReason };
  sessionReconnecting: { target: { sessionId: string } };
  sessionReconnected: { target: { sessionId: string } };
  signal: IncomingSignal;
  /** The streams of others alone; the publisher tells of its own. */
  streamCreated: VideoStream;
  streamDestroyed: VideoStream;
  /** Of the own stream too. */
  streamPropertyChanged: { stream: VideoStream; changedProperty: string };
}

export interface PublisherEvents {
  /** From 0 to 1. */
  audioLevel: number;
  audioNetworkStats: unknown;
  videoNetworkStats: unknown;
  error: VideoError;
  streamCreated: VideoStream;
  streamDestroyed: { reason: DisconnectReason };
}

export interface SubscriberEvent {
  target: { stream: VideoStream };
}

export interface SubscriberEvents {
  audioLevel: SubscriberEvent & { audioLevel: number };
  connected: SubscriberEvent;
  disconnected: SubscriberEvent;
  error: SubscriberEvent & VideoError;
  videoDataReceived: SubscriberEvent;
  /** The reason is "publishVideo" or "subscribeToVideo" when somebody switched the picture off. */
  videoDisabled: SubscriberEvent & { reason: string };
  videoEnabled: SubscriberEvent & { reason: string };
  videoDisableWarning: SubscriberEvent;
  videoDisableWarningLifted: SubscriberEvent;
}

export type Handlers<Events> = { [Name in keyof Events]: (event: Events[Name]) => void };

export interface SessionProps {
  apiKey: string;
  sessionId: string;
  token: string;
  eventHandlers: Handlers<SessionEvents>;
}

export interface PublisherProperties {
  publishAudio: boolean;
  publishVideo: boolean;
  /** Nobody else receives the picture, whatever `publishVideo` says. The own view keeps it where it can. */
  withholdVideo?: boolean;
  cameraPosition: 'front' | 'back';
}

export interface PublisherProps {
  sessionId: string;
  properties: PublisherProperties;
  eventHandlers: Handlers<PublisherEvents>;
  style?: StyleProp<ViewStyle>;
}

export interface SubscriberProperties {
  subscribeToAudio: boolean;
  subscribeToVideo: boolean;
  /** From 0 to 100, which is the default. */
  audioVolume?: number;
}

export interface SubscriberProps {
  sessionId: string;
  stream: VideoStream;
  /** Leaves the picture to another view of the stream. The sound goes on. */
  hidden?: boolean;
  properties: SubscriberProperties;
  eventHandlers: Handlers<SubscriberEvents>;
  style?: StyleProp<ViewStyle>;
}

/** The `name` of the error with which `requestMediaAccess` rejects when the person refuses. */
export const MEDIA_ACCESS_DENIED = 'OT_USER_MEDIA_ACCESS_DENIED';

/** The `code` of a publisher's error when its camera can't be opened, as while another program holds it. */
export const CAMERA_UNAVAILABLE = 'CameraUnavailable';
/** The `code` when the camera has gone meanwhile. */
export const CAMERA_LOST = 'CameraLost';

/** Whether the publisher is left without a camera. The sound goes out all the same. */
export const isCameraFault = ({ code }: VideoError) => code === CAMERA_UNAVAILABLE || code === CAMERA_LOST;

export function mediaAccessDenied(): Error {
  return Object.assign(new Error('Access to camera and microphone was refused'), { name: MEDIA_ACCESS_DENIED });
}

export interface Video {
  /** Connected while mounted. Draws nothing. Other credentials need another `key`. */
  Session: ComponentType<SessionProps>;
  /** Holds camera and microphone while mounted, and shows the own picture. Needs a connected session. */
  Publisher: ComponentType<PublisherProps>;
  /** Shows a subscribed stream or the own one. Of several views of one stream, one has the picture and the events. */
  Subscriber: ComponentType<SubscriberProps>;
  /** Starts to receive a stream, which is heard from then on. Views of it overrule the properties. */
  subscribeToStream(streamId: string, properties: SubscriberProperties): void;
  removeSubscriber(streamId: string): void;
  /** Whether nobody can miss the question for access. A browser's stands small in a corner. */
  coversAppWithQuestion: boolean;
  /** Resolves when camera and microphone may be used. Of a camera that fails to open the publisher tells. */
  requestMediaAccess(): Promise<void>;
  /** Whether they may be used already. Asks nobody. */
  hasMediaAccess(): Promise<boolean>;
}
