/*
 * Runs a stay in a video room over one socket. What the room sends goes through `receive`, which
 * keeps the maps of streams and connections, passes link steps on to the incoming and outgoing
 * streams and reports to the session's handlers. Which streams are received is decided outside, in
 * the shared `subscriptions`; the call listens there and opens, adjusts or closes its incoming
 * streams to match. A dropped socket empties the maps, and the next `joined` message publishes the
 * own stream again.
 */
import type { MessageFromRoom, MessageToRoom } from '../room-protocol';
import { subscriptions } from '../subscriptions';
import type {
  DisconnectReason,
  Handlers,
  OutgoingSignal,
  PublisherEvents,
  PublisherProperties,
  SessionEvents,
  VideoConnection,
  VideoStream,
} from '../video-types';
import { IncomingStream } from './incoming-stream';
import { OutgoingStream } from './outgoing-stream';
import { RoomSocket } from './room-socket';

/**
 * Holds one call per session id; a later call for the same session takes the place of the earlier
 * one.
 */
const openCalls = new Map<string, Call>();

export function findCall(sessionId: string): Call | undefined {
  return openCalls.get(sessionId);
}

/** One stay in a video room: who is there, the own stream and those that are received. */
export class Call {
  /**
   * Keyed by stream id, like `streams`, but holds just the streams that somebody subscribed to.
   */
  readonly incoming = new Map<string, IncomingStream>();
  private readonly streams = new Map<string, VideoStream>();
  private readonly connections = new Map<string, VideoConnection>();
  private readonly socket: RoomSocket;
  private readonly stopFollowing = subscriptions.listen(() => this.followSubscriptions());
  outgoing?: OutgoingStream;
  private phase: 'connecting' | 'connected' | 'reconnecting' | 'closed' = 'connecting';
  /**
   * Signals that could not be sent, in order, kept until the room is joined.
   */
  private unsentSignals: OutgoingSignal[] = [];

  constructor(
    private readonly sessionId: string,
    token: string,
    private readonly getHandlers: () => Handlers<SessionEvents>,
  ) {
    openCalls.set(sessionId, this);
    this.socket = new RoomSocket(
      { sessionId, token },
      { onMessage: (message) => this.receive(message), onDrop: () => this.onDrop() },
    );
  }

  /**
   * May be called before the room is joined: `send` refuses until then, and `onJoined` publishes
   * again.
   */
  publish(properties: PublisherProperties, getHandlers: () => Handlers<PublisherEvents>): OutgoingStream {
    this.outgoing?.close('clientDisconnected');
    this.outgoing = new OutgoingStream(properties, getHandlers, this.send);
    return this.outgoing;
  }

  close(reason: DisconnectReason): void {
    if (this.phase === 'closed') return;
    // Set before the rest, so that a handler that calls `close` again returns at once. From here
    // on `send` answers false as well.
    this.phase = 'closed';
    // A newer call may hold this session id by now, and its entry must stay.
    if (findCall(this.sessionId) === this) openCalls.delete(this.sessionId);
    this.socket.close();
    this.outgoing?.close(reason);
    // The listener goes only after the subscriptions, so that news of their removal can still
    // reach `followSubscriptions`, which closes the incoming streams.
    for (const streamId of this.streams.keys()) subscriptions.remove(streamId);
    this.stopFollowing();
    this.getHandlers().sessionDisconnected({ sessionId: this.sessionId, reason });
  }

  /**
   * Answers false unless the room is joined and the socket takes the message. An arrow function,
   * because the streams get it as a bare callback.
   */
  private readonly send = (message: MessageToRoom): boolean => this.phase === 'connected' && this.socket.send(message);

  private signal(signal: OutgoingSignal): void {
    if (!this.send({ kind: 'signal', signal })) this.unsentSignals.push(signal);
  }

  private receive(message: MessageFromRoom): void {
    const handlers = this.getHandlers();
    switch (message.kind) {
      case 'joined':
        return this.onJoined(message.connection);
      case 'refused':
        handlers.error({ code: 'AuthorizationFailure', message: 'The video room refused the token' });
        return this.close('networkDisconnected');
      case 'expelled':
        return this.close('forceDisconnected');
      case 'connectionCreated':
        this.connections.set(message.connection.id, message.connection);
        return handlers.connectionCreated({ ...message.connection });
      case 'connectionDestroyed':
        return this.forgetConnection(message.connection);
      case 'published':
        return this.outgoing?.onPublished(message.stream);
      case 'streamCreated':
        this.streams.set(message.stream.streamId, message.stream);
        return handlers.streamCreated({ ...message.stream });
      case 'streamDestroyed':
        return this.forgetStream(message.stream);
      case 'streamChanged':
        this.incoming.get(message.stream.streamId)?.setStream(message.stream);
        return handlers.streamPropertyChanged({
          stream: { ...message.stream },
          changedProperty: message.changedProperty,
        });
      case 'signal':
        return handlers.signal(message.signal);
      case 'link':
        // Both directions see each link message. An incoming stream checks the link id and the
        // outgoing one the stream id, so a message for the other side is ignored.
        this.incoming.get(message.link.streamId)?.receive(message.link);
        return this.outgoing?.receive(message.from, message.link);
    }
  }

  private onJoined(connection: VideoConnection): void {
    const { sessionId } = this;
    const handlers = this.getHandlers();
    const isFirstTime = this.phase === 'connecting';
    // Has to come before publishing and signalling, which both go through `send`.
    this.phase = 'connected';
    this.outgoing?.publish();
    // `splice(0)` empties the queue first, so a signal that fails again is queued anew without
    // being met twice in this loop.
    for (const signal of this.unsentSignals.splice(0)) this.signal(signal);

    if (isFirstTime) {
      handlers.sessionConnected({ sessionId, ref: { signal: (signal) => this.signal(signal) } });
    } else {
      handlers.sessionReconnected({ target: { sessionId } });
      handlers.connectionCreated({ ...connection });
    }
  }

  /** The room forgets a broken connection, and tells the next one afresh who is there. */
  private onDrop(): void {
    // A drop before the first join, or a second one while reconnecting, has nothing to undo.
    if (this.phase !== 'connected') return;
    this.phase = 'reconnecting';
    this.getHandlers().sessionReconnecting({ target: { sessionId: this.sessionId } });
    this.outgoing?.end('networkDisconnected');
    // Streams go before the connections they belong to. Both loops delete the entry they stand on,
    // which a Map allows.
    for (const stream of this.streams.values()) this.forgetStream(stream);
    for (const connection of this.connections.values()) this.forgetConnection(connection);
  }

  /**
   * The subscription is removed while the stream is still in `streams`, because
   * `followSubscriptions` walks that map and would otherwise miss the incoming stream to close.
   */
  private forgetStream(stream: VideoStream): void {
    subscriptions.remove(stream.streamId);
    this.streams.delete(stream.streamId);
    this.getHandlers().streamDestroyed({ ...stream });
  }

  private forgetConnection(connection: VideoConnection): void {
    this.connections.delete(connection.id);
    this.outgoing?.dropSubscriber(connection.id);
    this.getHandlers().connectionDestroyed({ ...connection });
  }

  /**
   * Brings `incoming` in line with the subscriptions: without a reception a stream is closed, an
   * open one gets the new settings, and a newly wanted one is opened.
   */
  private followSubscriptions(): void {
    for (const [streamId, stream] of this.streams) {
      const reception = subscriptions.receptionOf(streamId);
      const incoming = this.incoming.get(streamId);
      if (!reception) {
        incoming?.close();
        this.incoming.delete(streamId);
      } else if (incoming) incoming.setReception(reception);
      else this.incoming.set(streamId, new IncomingStream(stream, reception, this.send));
    }
  }
}
