/*
 * Keeps one web socket to a video room open until close is called, exchanging JSON messages over
 * it. Each opening sends join, and a break schedules the next opening after a pause. The socket
 * field also marks whether the connection is still wanted: close empties it, which silences late
 * events and stops the reopening.
 */
import { toReachableURL } from '#/phone/network/local-origin';
import type { MessageFromRoom, MessageToRoom } from '../room-protocol';

const ROOM_ADDRESS = 'https://practice.test/video';
const FIRST_PAUSE = 250;
const LONGEST_PAUSE = 5000;

interface RoomListener {
  onMessage(message: MessageFromRoom): void;
  /** The socket broke. It opens again by itself and joins as a new connection. */
  onDrop(): void;
}

export class RoomSocket {
  private socket?: WebSocket;
  private pause = FIRST_PAUSE;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly credentials: { sessionId: string; token: string },
    private readonly listener: RoomListener,
  ) {
    this.open();
  }

  /** Answers false when the socket is down. */
  send(message: MessageToRoom): boolean {
    if (this.socket?.readyState !== WebSocket.OPEN) return false;
    this.socket.send(JSON.stringify(message));
    return true;
  }

  close(): void {
    clearTimeout(this.timer);
    this.socket?.close();
    this.socket = undefined;
  }

  private open(): void {
    const socket = new WebSocket(toReachableURL(ROOM_ADDRESS).replace(/^http/, 'ws'));
    this.socket = socket;
    socket.onopen = () => this.send({ kind: 'join', ...this.credentials });
    socket.onmessage = ({ data }: MessageEvent<string>) => {
      // A message resets the pause, not the opening, so a socket that opens and breaks unheard
      // waits longer each time.
      this.pause = FIRST_PAUSE;
      if (this.socket) this.listener.onMessage(JSON.parse(data));
    };
    socket.onclose = () => {
      if (!this.socket) return;
      // Set before onDrop runs, so that a listener calling close there still cancels it.
      this.timer = setTimeout(() => this.open(), this.pause);
      // Without a message the pauses run 250, 500, 1000, 2000, 4000, then stay at 5000.
      this.pause = Math.min(this.pause * 2, LONGEST_PAUSE);
      this.listener.onDrop();
    };
  }
}
