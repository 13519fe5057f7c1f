import type Pusher from 'pusher-js';
import type { Channel, Options } from 'pusher-js';

export type PushClient = Pusher;
export type PushChannel = Channel;

export interface ChannelAuthorization {
  auth: string;
  channel_data?: string;
}

export interface PushClientOptions {
  key: string;
  cluster?: string;
  /** The origin of a server that stands in for the push service. The client then talks to no other. */
  origin?: string;
  authorize(request: { socketId: string; channelName: string }): Promise<ChannelAuthorization>;
  log(message: string): void;
}

export interface Push {
  /** The client connects at once, and again after every interruption until it is disconnected. */
  createClient(options: PushClientOptions): PushClient;
}

const DEFAULT_CLUSTER = 'mt1';
/** A connection that has died without a word is noticed within the sum of the two. */
const LONGEST_SILENCE = 20_000;
const PATIENCE = 10_000;

function transportOptions(origin: string | undefined): Partial<Options> {
  // This fallback would run a script from the service's own host.
  if (!origin) return { forceTLS: true, disabledTransports: ['sockjs'] };
  const [, secure, wsHost, statedPort] = origin.match(/^http(s?):\/\/(\[.*\]|[^:/]+)(?::(\d+))?/) ?? [];
  const port = Number(statedPort ?? (secure ? 443 : 80));
  return { wsHost, wsPort: port, wssPort: port, forceTLS: Boolean(secure), enabledTransports: ['ws'] };
}

export function createPushClient(Client: typeof Pusher, options: PushClientOptions): PushClient {
  Client.log = (message: string) => options.log(message);
  return new Client(options.key, {
    cluster: options.cluster ?? DEFAULT_CLUSTER,
    ...transportOptions(options.origin),
    activityTimeout: LONGEST_SILENCE,
    pongTimeout: PATIENCE,
    channelAuthorization: {
      customHandler: (request, done) => {
        options.authorize(request).then(
          (authorization) => done(null, authorization),
          (error: Error) => done(error, null),
        );
      },
    },
  });
}
