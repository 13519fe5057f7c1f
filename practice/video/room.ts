/*
 * Keeps track of who is in a visit's video room and passes their messages on. `enter` introduces a
 * newcomer and those already present to one another, `receive` sorts what participants send
 * afterwards, and `leave` is the way out, also for somebody expelled or replaced. They share the
 * set `participants`: whoever is no longer in it gets no announcements, and what they still send
 * is ignored.
 */
import type { WebSocket } from 'ws';
import type { MessageFromRoom } from '#/phone/video/room-protocol';
import type { VideoConnection, VideoStream } from '#/phone/video/video-types';
import { randomHex } from '../data/tokens';
import type { Input } from '../http/input';

/** What a video token stands for. */
export interface Admission {
  token: string;
  userID: number;
  visitID: number;
  /**
   * "attendee" for a guest, otherwise the user's own role. The others in the room see it in the
   * connection's `data`.
   */
  role: string;
}

/**
 * One socket in the room. A user with several tokens can be here several times, which is why
 * `participantsOf` gives a list.
 */
interface Participant {
  socket: WebSocket;
  admission: Admission;
  connection: VideoConnection;
  stream?: VideoStream;
}

export function tell(socket: WebSocket, message: MessageFromRoom): void {
  socket.send(JSON.stringify(message));
}

/** One visit's video room. Who sent what is stamped here, from the token, and never taken from a message. */
export class Room {
  readonly sessionId = randomHex(32);
  readonly participants = new Set<Participant>();

  /**
   * Gives a copy, so that `expel` can take participants out of the set while it goes through the
   * list.
   */
  participantsOf(userID: number): Participant[] {
    return [...this.participants].filter(({ admission }) => admission.userID === userID);
  }

  /**
   * Compares the admission itself and not the user: the same token replaces its earlier socket,
   * while a second device with its own token stays beside the first.
   */
  enter(socket: WebSocket, admission: Admission): Participant {
    // Somebody who lost the network may be back before the old socket is known to be dead.
    for (const earlier of this.participants) if (earlier.admission === admission) this.leave(earlier);

    const { userID, visitID, role } = admission;
    const connection = { id: randomHex(32), data: `user_id=${userID};visit_id=${visitID};role=${role}` };
    tell(socket, { kind: 'joined', connection });
    for (const other of this.participants) {
      tell(socket, { kind: 'connectionCreated', connection: other.connection });
      // This stream was announced before the newcomer came, so they would otherwise not hear of
      // it.
      if (other.stream) tell(socket, { kind: 'streamCreated', stream: other.stream });
    }
    // Comes before the newcomer is added to the set; they already know their own connection from
    // `joined`.
    this.announce({ kind: 'connectionCreated', connection });

    const participant = { socket, admission, connection };
    this.participants.add(participant);
    return participant;
  }

  leave(participant: Participant): void {
    // May be called again for the same participant, for instance when the `close` event follows an
    // expulsion. The second call ends here, so the others hear of the departure once.
    if (!this.participants.delete(participant)) return;
    participant.socket.close();
    this.unpublish(participant);
    this.announce({ kind: 'connectionDestroyed', connection: participant.connection });
  }

  /** Throws a user out. Their device is told, so that it doesn't take this for a bad network. */
  expel(userID: number): void {
    for (const participant of this.participantsOf(userID)) {
      // Must be sent before `leave` closes the socket.
      tell(participant.socket, { kind: 'expelled' });
      this.leave(participant);
    }
  }

  receive(sender: Participant, message: Input): void {
    if (!this.participants.has(sender)) return;
    // A message of any other kind is dropped without an answer.
    const kind = message.text('kind');
    if (kind === 'publish') this.publish(sender, message);
    else if (kind === 'unpublish') this.unpublish(sender);
    else if (kind === 'signal') this.signal(sender, message.record('signal'));
    else if (kind === 'link') this.passLink(sender, message);
  }

  private publish(sender: Participant, message: Input): void {
    const carried = { hasAudio: message.flag('hasAudio'), hasVideo: message.flag('hasVideo') };
    const { connection, stream } = sender;
    // A second `publish` changes the running stream and keeps its `streamId`. If only `hasVideo`
    // goes from true to false, a single `streamChanged` follows; if nothing differs, none does.
    if (!stream) {
      sender.stream = {
        ...carried,
        streamId: randomHex(32),
        connection,
        videoType: 'camera',
        creationTime: Date.now(),
      };
      // The sender gets `published` in place of `streamCreated`. Later changes are announced to
      // everybody, the sender included.
      tell(sender.socket, { kind: 'published', stream: sender.stream });
      this.announce({ kind: 'streamCreated', stream: sender.stream }, sender);
      return;
    }
    for (const changedProperty of ['hasAudio', 'hasVideo'] as const) {
      if (stream[changedProperty] === carried[changedProperty]) continue;
      stream[changedProperty] = carried[changedProperty];
      this.announce({ kind: 'streamChanged', stream, changedProperty });
    }
  }

  /**
   * Does nothing without a stream, which `leave` relies on, since it also calls this for those who
   * never published.
   */
  private unpublish(sender: Participant): void {
    if (sender.stream) this.announce({ kind: 'streamDestroyed', stream: sender.stream }, sender);
    sender.stream = undefined;
  }

  private signal(sender: Participant, signal: Input): void {
    const stamped = { type: signal.text('type'), data: signal.text('data'), from: sender.connection };
    // Goes back to the sender as well, as nobody is excepted.
    this.announce({ kind: 'signal', signal: stamped });
  }

  private passLink(sender: Participant, message: Input): void {
    const receiver = [...this.participants].find(({ connection }) => connection.id === message.text('to'));
    const step = message.record('link');
    // Other fields pass through as they came. The sender's id stands outside `link`, so no field
    // in it can replace that id.
    const link = { ...step.fields, linkId: step.text('linkId'), streamId: step.text('streamId') };
    // Somebody who has left meanwhile gets nothing, and the sender isn't told.
    if (receiver) tell(receiver.socket, { kind: 'link', from: sender.connection.id, link });
  }

  private announce(message: MessageFromRoom, except?: Participant): void {
    for (const participant of this.participants) if (participant !== except) tell(participant.socket, message);
  }
}
