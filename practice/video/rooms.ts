import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import { areaState } from '../area';
import { randomHex } from '../data/tokens';
import { Input } from '../http/input';
import { type Admission, Room, tell } from './room';

const MAX_MESSAGE_BYTES = 64 * 1024;
/** A socket that answers no ping within this time is dropped, so that nobody's picture stays behind frozen. */
const HEARTBEAT = 10_000;

function keepAlive(socket: WebSocket): void {
  let hasAnswered = true;
  const timer = setInterval(() => {
    if (!hasAnswered) return socket.terminate();
    hasAnswered = false;
    socket.ping();
  }, HEARTBEAT).unref();
  socket.on('pong', () => {
    hasAnswered = true;
  });
  socket.on('close', () => clearInterval(timer));
}

/** The video rooms, one for each visit. They pass messages on; picture and sound go from browser to browser. */
class VideoRooms {
  private readonly sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_BYTES });
  private readonly rooms = new Map<number, Room>();
  private readonly tokens = new Map<string, Admission>();

  /** Lets somebody into a visit's room. The caller has checked that they belong there. */
  admit(who: Omit<Admission, 'token'>): { session: string; token: string } {
    const token = randomHex(48);
    this.tokens.set(token, { ...who, token });
    return { session: this.roomOf(who.visitID).sessionId, token };
  }

  /** Makes the video tokens of a visit worthless, or those of one user there. Who is in the room stays. */
  revoke(visitID: number, userID?: number): void {
    for (const [token, admission] of this.tokens) {
      if (admission.visitID === visitID && (userID === undefined || admission.userID === userID))
        this.tokens.delete(token);
    }
  }

  /** Cuts a user's connections, and keeps their old tokens from opening the room again. */
  expel(visitID: number, userID: number): void {
    this.revoke(visitID, userID);
    this.roomOf(visitID).expel(userID);
  }

  roomOf(visitID: number): Room {
    const room = this.rooms.get(visitID) ?? new Room();
    this.rooms.set(visitID, room);
    return room;
  }

  /** Takes over a web socket request for `/video`. */
  accept(request: IncomingMessage, stream: Duplex, head: Buffer): void {
    this.sockets.handleUpgrade(request, stream, head, (socket) => {
      keepAlive(socket);
      socket.on('error', () => socket.terminate());
      socket.once('message', (message: Buffer) => this.join(socket, Input.parse(message)));
    });
  }

  private join(socket: WebSocket, request: Input): void {
    const admission = this.tokens.get(request.text('token'));
    const room = admission && this.roomOf(admission.visitID);
    if (!admission || room?.sessionId !== request.text('sessionId')) {
      tell(socket, { kind: 'refused' });
      socket.close();
      return;
    }
    const participant = room.enter(socket, admission);
    socket.on('message', (message: Buffer) => room.receive(participant, Input.parse(message)));
    socket.on('close', () => room.leave(participant));
  }
}

export const videoRoomsOf = areaState(() => new VideoRooms());
