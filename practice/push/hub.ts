/*
 * Runs push channels over web sockets, with all its state in memory. Each accepted socket becomes
 * a connection that records its own channels; who subscribes to a channel, and who is present on
 * it, is worked out from these records each time. A client is first told its socket id, gets a
 * signature for that id and a channel through authorize, and sends it back when subscribing. The
 * server's events go out through trigger, while clients' own events are relayed to the other
 * subscribers.
 */
import { createHmac, randomBytes, randomInt } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import type { PushEvent } from '#/core/records/push-events';
import { Input } from '../http/input';

interface Member {
  user_id: string;
  user_info: unknown;
}

interface Connection {
  socket: WebSocket;
  socketID: string;
  key: string;
  /** The subscribed channels, with who the connection is on those that are presence channels. */
  channels: Map<string, Member | undefined>;
}

/**
 * The prefix alone decides. Channels with other names are joined without a signature.
 */
const needsAuthorization = (channel: string) => /^(private|presence)-/.test(channel);

/** Push channels in the protocol that `pusher-js` speaks (version 7). */
export class PushHub {
  private readonly sockets = new WebSocketServer({ noServer: true });
  private readonly connections = new Set<Connection>();
  /**
   * Made anew for each hub, so a signature from one hub doesn't hold on another.
   */
  private readonly secret = randomBytes(32);

  /** Takes over a web socket request for `/app/<key>`. */
  accept(request: IncomingMessage, stream: Duplex, head: Buffer): void {
    this.sockets.handleUpgrade(request, stream, head, (socket) => {
      const connection: Connection = {
        socket,
        socketID: `${randomInt(1e9)}.${randomInt(1e9)}`,
        key: request.url?.match(/^\/app\/([^?]*)/)?.[1] ?? '',
        channels: new Map(),
      };
      this.connections.add(connection);
      socket.on('message', (message: Buffer) => this.receive(connection, Input.parse(message)));
      // In Node an error event without a listener is thrown. Terminating the socket also leads to
      // its close event, which clears the connection away.
      socket.on('error', () => socket.terminate());
      socket.on('close', () => this.forget(connection));
      this.send(connection, 'pusher:connection_established', { socket_id: connection.socketID, activity_timeout: 120 });
    });
  }

  trigger(channel: string, event: PushEvent | `pusher_internal:${string}`, data: unknown): void {
    for (const connection of this.subscribers(channel)) this.send(connection, event, data, channel);
  }

  /** The answer to a channel authorisation request. It holds for that connection, channel and member alone. */
  authorize(socketID: string, channel: string, member?: Member): { auth: string; channel_data?: string } {
    // This exact text is signed, handed out and expected back on subscribing. Building it again
    // from the member could order the keys differently and spoil the signature.
    const channelData = member && JSON.stringify(member);
    const key = [...this.connections].find((connection) => connection.socketID === socketID)?.key ?? '';
    return { auth: `${key}:${this.sign(socketID, channel, channelData)}`, channel_data: channelData };
  }

  /** Takes a member off a presence channel, whatever their device does. Its next authorisation is the caller's to refuse. */
  removeMember(channel: string, userID: number): void {
    // A member may be connected from several devices or tabs, and each of those connections is
    // taken off. Ids are compared as text, so 7 matches '7'. The sockets stay open for their other
    // channels.
    for (const connection of this.subscribers(channel))
      if (connection.channels.get(channel)?.user_id === String(userID)) this.unsubscribe(connection, channel);
  }

  /**
   * Counts connections, so a person with two tabs counts twice.
   */
  countSubscribers(channel: string): number {
    return this.subscribers(channel).length;
  }

  /** Ends the connections that listen on a channel, with the code that makes clients connect again at once. */
  dropSubscribers(channel: string): number {
    const dropped = this.subscribers(channel);
    for (const connection of dropped) {
      // Forgetting comes first, so counts and presence are right at once instead of when the
      // socket has closed. The close event forgets the connection again, which finds no channels
      // left to leave.
      this.forget(connection);
      connection.socket.close(4200, 'Please reconnect');
    }
    return dropped.length;
  }

  /**
   * Events of other names are ignored.
   */
  private receive(connection: Connection, message: Input): void {
    const event = message.text('event');
    const data = message.record('data');
    if (event === 'pusher:ping') this.send(connection, 'pusher:pong', {});
    else if (event === 'pusher:subscribe') this.subscribe(connection, data);
    else if (event === 'pusher:unsubscribe') this.unsubscribe(connection, data.text('channel'));
    else if (event.startsWith('client-')) this.relay(connection, message);
  }

  private subscribe(connection: Connection, request: Input): void {
    const channel = request.text('channel');
    const channelData = request.text('channel_data');
    const signature = request.text('auth').split(':').pop();
    // The signature is recomputed with this connection's own socket id, so one that was issued for
    // another connection, channel or member doesn't match.
    if (needsAuthorization(channel) && signature !== this.sign(connection.socketID, channel, channelData)) {
      const error = { type: 'AuthError', error: 'Invalid signature', status: 401 };
      this.send(connection, 'pusher:subscription_error', error, channel);
      return;
    }
    if (!channel.startsWith('presence-')) {
      // The channel is recorded even without a member, because having the key is what makes a
      // connection a subscriber.
      connection.channels.set(channel, undefined);
      this.send(connection, 'pusher_internal:subscription_succeeded', {}, channel);
      return;
    }

    const stated = Input.parse(channelData);
    const member = { user_id: stated.text('user_id'), user_info: stated.fields.user_info };
    // Announced before the newcomer is recorded, so they don't hear of their own arrival. A second
    // tab of someone already present is not announced.
    if (!(member.user_id in this.members(channel))) this.trigger(channel, 'pusher_internal:member_added', member);
    connection.channels.set(channel, member);
    // Read again after recording, so the newcomer is in the list. Two people with three tabs
    // between them give a count of 2.
    const hash = this.members(channel);
    const ids = Object.keys(hash);
    const presence = { ids, hash, count: ids.length };
    this.send(connection, 'pusher_internal:subscription_succeeded', { presence }, channel);
  }

  private unsubscribe(connection: Connection, channel: string): void {
    // The member has to be read before the entry is deleted. The departure is announced only if no
    // other connection of the same person remains on the channel.
    const member = connection.channels.get(channel);
    connection.channels.delete(channel);
    if (member && !(member.user_id in this.members(channel))) {
      this.trigger(channel, 'pusher_internal:member_removed', { user_id: member.user_id });
    }
  }

  /** A client's own event goes to the others on an authorised channel that it has joined. */
  private relay(sender: Connection, message: Input): void {
    const channel = message.text('channel');
    if (!needsAuthorization(channel) || !sender.channels.has(channel)) return;
    const { event, data } = message.fields;
    // The data is passed on as it came, without the second encoding that send applies. On a
    // private channel user_id is undefined, and JSON leaves it out.
    const text = JSON.stringify({ event, channel, data, user_id: sender.channels.get(channel)?.user_id });
    for (const connection of this.subscribers(channel)) if (connection !== sender) connection.socket.send(text);
  }

  private forget(connection: Connection): void {
    // Unsubscribing deletes from the map being walked, which a Map allows without skipping the
    // remaining keys.
    for (const channel of connection.channels.keys()) this.unsubscribe(connection, channel);
    this.connections.delete(connection);
  }

  private subscribers(channel: string): Connection[] {
    return [...this.connections].filter((connection) => connection.channels.has(channel));
  }

  private members(channel: string): Record<string, unknown> {
    // Connections without a member add nothing. Those of the same person fall together under one
    // user_id below, where the last one's user_info wins.
    const members = this.subscribers(channel).flatMap((connection) => connection.channels.get(channel) ?? []);
    return Object.fromEntries(members.map((member) => [member.user_id, member.user_info]));
  }

  private sign(socketID: string, channel: string, channelData?: string): string {
    // Encoding the parts as an array keeps their borders. Simply joined, 'ab' with 'c' and 'a'
    // with 'bc' would give the same signature.
    const signed = JSON.stringify([socketID, channel, channelData ?? '']);
    return createHmac('sha256', this.secret).update(signed).digest('hex');
  }

  private send({ socket }: Connection, event: string, data: unknown, channel?: string): void {
    // The protocol wants the data as JSON text inside the JSON message, hence the double encoding.
    // An undefined channel is left out.
    socket.send(JSON.stringify({ event, channel, data: JSON.stringify(data) }));
  }
}
