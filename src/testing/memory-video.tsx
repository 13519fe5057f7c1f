import { act } from '@testing-library/react-native';
import { useLayoutEffect } from 'react';
import { View } from 'react-native';
import type { ID } from '#/core/records/id';
import { replaceFacility } from '#/phone/facility';
import { Subscriptions, useOwnedReception } from '#/phone/video/subscriptions';
import { useLatest } from '#/phone/video/use-latest';
import { video } from '#/phone/video/video';
import {
  CAMERA_UNAVAILABLE,
  type DisconnectReason,
  type OutgoingSignal,
  type PublisherProps,
  type SessionProps,
  type SubscriberEvents,
  type SubscriberProps,
  type VideoConnection,
  type VideoStream,
} from '#/phone/video/video-types';

interface Latest<Props> {
  current: Props;
}

/** A video room in memory. The app connects at once, and the test plays everybody else. */
export class MemoryVideo {
  /** What the app has signalled. */
  readonly signals: OutgoingSignal[] = [];
  readonly subscriptions = new Subscriptions();
  private readonly streams = new Map<string, VideoStream>();
  private readonly subscribers = new Map<string, Latest<SubscriberProps>>();
  private session?: Latest<SessionProps>;
  private publisher?: { props: Latest<PublisherProps>; stream: VideoStream };
  private lastID = 0;

  /** @param ownData The connection data of the app's own token. */
  constructor(private readonly ownData: string) {}

  /** The credentials with which the app is connected. */
  get connectedWith(): SessionProps | undefined {
    return this.session?.current;
  }

  /** What the app sends. None once camera and microphone are released. */
  get publishing() {
    return this.publisher?.props.current.properties;
  }

  /** Somebody enters and publishes. `data` is added to their connection data, as in "sip=true". */
  join(userID: ID, { data = '', ...fields }: Partial<VideoStream> & { data?: string } = {}) {
    const stream = { ...this.createStream(`user_id=${userID};${data}`), ...fields };
    const { streamId, connection } = stream;
    this.streams.set(streamId, stream);
    act(() => this.announce(stream));

    return {
      stream,
      /** How the app receives the stream; none when it doesn't. */
      reception: () => this.subscriptions.receptionOf(streamId),
      change: (changes: Partial<Pick<VideoStream, 'hasAudio' | 'hasVideo'>>) => act(() => this.change(stream, changes)),
      /** Sends the data as it stands, or as JSON when it is no text. */
      signal: (type: string, payload: unknown) =>
        act(() =>
          this.deliver({ type, data: typeof payload === 'string' ? payload : JSON.stringify(payload) }, connection),
        ),
      /** Raises a subscriber event in the view that shows the stream: `report('audioLevel', { audioLevel: 0.5 })`. */
      report: (
        name: keyof SubscriberEvents,
        details: { audioLevel?: number; reason?: string; message?: string } = {},
      ) =>
        act(() => {
          const event = {
            audioLevel: 0,
            reason: '',
            code: '',
            message: '',
            ...details,
            target: { stream: { ...stream } },
          };
          this.subscribers.get(streamId)?.current.eventHandlers[name](event);
        }),
      leave: () =>
        act(() => {
          this.streams.delete(streamId);
          this.handlers?.streamDestroyed({ ...stream });
          this.handlers?.connectionDestroyed({ ...connection });
        }),
    };
  }

  /** The app's user makes a sound. */
  speak(audioLevel: number): void {
    act(() => this.publisher?.props.current.eventHandlers.audioLevel(audioLevel));
  }

  /** The app's camera can't be opened, or is gone. */
  loseCamera(): void {
    act(() => this.publisher?.props.current.eventHandlers.error({ code: CAMERA_UNAVAILABLE, message: '' }));
  }

  /** Ends the app's connection from outside. */
  disconnect(reason: DisconnectReason): void {
    act(() => this.close(reason));
  }

  readonly Session = (props: SessionProps) => {
    const latest = useLatest(props);
    useLayoutEffect(() => {
      this.session = latest;
      const signal = (sent: OutgoingSignal) => {
        this.signals.push(sent);
        this.deliver(sent, { id: 'own-connection', data: this.ownData });
      };
      this.handlers?.sessionConnected({ sessionId: latest.current.sessionId, ref: { signal } });
      for (const stream of this.streams.values()) this.announce(stream);
      return () => this.close('clientDisconnected');
    }, [latest]);
    return null;
  };

  readonly Publisher = (props: PublisherProps) => {
    const latest = useLatest(props);
    const { publishAudio: hasAudio, publishVideo: hasVideo } = props.properties;
    useLayoutEffect(() => {
      const { properties, eventHandlers } = latest.current;
      const stream = {
        ...this.createStream(this.ownData),
        hasAudio: properties.publishAudio,
        hasVideo: properties.publishVideo,
      };
      this.publisher = { props: latest, stream };
      eventHandlers.streamCreated({ ...stream });
      return () => this.unpublish('clientDisconnected');
    }, [latest]);
    useLayoutEffect(() => {
      if (this.publisher) this.change(this.publisher.stream, { hasAudio, hasVideo });
    }, [hasAudio, hasVideo]);
    return <View testID="publisherVideo" style={props.style} />;
  };

  readonly Subscriber = (props: SubscriberProps) => {
    const latest = useLatest(props);
    const isOwner = Boolean(useOwnedReception(this.subscriptions, props));
    useLayoutEffect(() => {
      if (!isOwner) return undefined;
      const { stream, eventHandlers } = latest.current;
      this.subscribers.set(stream.streamId, latest);
      eventHandlers.connected({ target: { stream: { ...stream } } });
      return () => void this.subscribers.delete(stream.streamId);
    }, [isOwner, latest]);
    return isOwner && !props.hidden ? <View testID="subscriberVideo" style={props.style} /> : null;
  };

  private get handlers(): SessionProps['eventHandlers'] | undefined {
    return this.session?.current.eventHandlers;
  }

  private createStream(data: string): VideoStream {
    const id = ++this.lastID;
    const connection = { id: `connection-${id}`, data };
    return {
      streamId: `stream-${id}`,
      connection,
      hasAudio: true,
      hasVideo: true,
      videoType: 'camera',
      creationTime: id,
    };
  }

  private announce(stream: VideoStream): void {
    this.handlers?.connectionCreated({ ...stream.connection });
    this.handlers?.streamCreated({ ...stream });
  }

  private change(stream: VideoStream, changes: Partial<VideoStream>): void {
    for (const changedProperty of ['hasAudio', 'hasVideo'] as const) {
      const value = changes[changedProperty];
      if (value === undefined || value === stream[changedProperty]) continue;
      stream[changedProperty] = value;
      this.handlers?.streamPropertyChanged({ stream: { ...stream }, changedProperty });
    }
  }

  private deliver(signal: OutgoingSignal, from: VideoConnection): void {
    this.handlers?.signal({ ...signal, from });
  }

  private unpublish(reason: DisconnectReason): void {
    const { publisher } = this;
    this.publisher = undefined;
    publisher?.props.current.eventHandlers.streamDestroyed({ reason });
  }

  private close(reason: DisconnectReason): void {
    const session = this.session?.current;
    if (!session) return;
    this.session = undefined;
    this.unpublish(reason);
    for (const streamId of this.streams.keys()) this.subscriptions.remove(streamId);
    session.eventHandlers.sessionDisconnected({ sessionId: session.sessionId, reason });
  }
}

/** Puts a room in memory in place of the video platform, for one test. `userID` is whom the app's token names. */
export function installMemoryVideo(userID: ID): MemoryVideo {
  const room = new MemoryVideo(`user_id=${userID}`);
  replaceFacility(video, {
    Session: room.Session,
    Publisher: room.Publisher,
    Subscriber: room.Subscriber,
    subscribeToStream: room.subscriptions.add,
    removeSubscriber: room.subscriptions.remove,
    coversAppWithQuestion: false,
    requestMediaAccess: async () => {},
    hasMediaAccess: async () => true,
  });
  return room;
}
