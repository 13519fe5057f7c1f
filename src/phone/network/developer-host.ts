import { io, type Socket } from 'socket.io-client';

export type HostConnection = Pick<Socket, 'connected' | 'on' | 'emit' | 'close'>;

/** A developer's computer, which the remote console talks to. No build for shipping may load this. */
export const developerHost = {
  /** Goes on trying until it is closed. */
  open: (address: string): HostConnection => io(address, { forceNew: true }),

  /** The answer's text. */
  async get(url: string): Promise<string> {
    const answer = await fetch(url, { cache: 'no-store', credentials: 'omit' });
    return answer.text();
  },
};
