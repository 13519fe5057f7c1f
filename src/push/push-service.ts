import { getLoggableFacts } from '#/api/loggable-facts';
import type { ChannelType } from '#/core/records/session';
import { get } from '#/core/utils/records';
import { isLocalURL, toReachableURL } from '#/phone/network/local-origin';
import { push } from '#/phone/network/push';
import type { PushChannel, PushClient } from '#/phone/network/push-client';
import { authorizeChannel, getAuthorizationURL } from './authorize-channel';
import type { ChannelBase } from './channels/channel-base';
import { ChatChannel } from './channels/chat-channel';
import { GeneralChannel } from './channels/general-channel';
import { PracticeChannel } from './channels/practice-channel';
import { UserChannel } from './channels/user-channel';
import type { PushApplication } from './push-application';
import { logInDebugMode } from './push-log';

export const GENERAL_CHANNEL = 'general';
const OVER_QUOTA = 4004;
const SIGN_OF_LIFE_MS = 3000;

const WORKERS = new Map<ChannelType, new (channel: PushChannel, app: PushApplication) => ChannelBase>([
  ['general', GeneralChannel],
  ['user', UserChannel],
  ['chat', ChatChannel],
  ['practice', PracticeChannel],
]);

// A channel counts as subscribed while it has a worker: the client keeps one that was left before it was confirmed.
const workers = new WeakMap<PushChannel, ChannelBase>();

interface PushServiceOptions {
  app: PushApplication;
  pusherKey: string;
  cluster?: string;
}

interface ChannelRequest {
  channelName: string;
  channelType?: ChannelType;
  pusher: PushClient | null | undefined;
}

/** Creates the client. `onConnected` runs on every connection and reconnection. */
export function initializePusherService(
  { app, pusherKey, cluster }: PushServiceOptions,
  onConnected?: (pusher: PushClient) => void,
): PushClient {
  const authEndpoint = getAuthorizationURL(app.getAPI());
  logInDebugMode(`Creating pusher client [${JSON.stringify({ encrypted: true, authEndpoint, cluster }, null, 2)}]...`);

  const pusher = push.createClient({
    key: pusherKey,
    cluster: cluster || undefined,
    origin: isLocalURL(authEndpoint) ? toReachableURL(authEndpoint).match(/^\w+:\/\/[^/]+/)?.[0] : undefined,
    authorize: ({ socketId, channelName }) => authorizeChannel(app.getAPI(), socketId, channelName),
    // The client's messages quote every payload, and the signature that admits it to a channel.
    log: (message) => logInDebugMode(`Pusher: ${message.replace(/"auth":"[^"]*"/g, '"auth":"[hidden]"')}`),
  });

  pusher.connection.bind('error', (error: unknown) => {
    const code = get(error, 'data.code') ?? get(error, 'error.data.code');
    if (code === OVER_QUOTA) console.error('Pusher: Limit reached to subscription');
  });
  pusher.connection.bind('connected', () => {
    logInDebugMode('Pusher: Pusher is now Connected');
    for (const channel of pusher.allChannels()) if (!workers.has(channel)) pusher.unsubscribe(channel.name);
    subscribeToChannel({ channelName: GENERAL_CHANNEL, channelType: 'general', pusher, app });
    onConnected?.(pusher);
  });
  return pusher;
}

/** Asks the service for a sign of life, and connects anew without one. A phone's sleep ends connections unnoticed. */
export function checkConnection(pusher: PushClient): void {
  const { connection } = pusher;
  const reconnect = () => {
    pusher.disconnect();
    pusher.connect();
  };
  if (connection.state !== 'connected') return reconnect();

  const stopWaiting = () => {
    clearTimeout(timer);
    connection.unbind('message', stopWaiting);
  };
  const timer = setTimeout(() => {
    stopWaiting();
    // Otherwise it has noticed by itself, or is no longer wanted.
    if (connection.state === 'connected') reconnect();
  }, SIGN_OF_LIFE_MS);
  connection.bind('message', stopWaiting);
  connection.send_event('pusher:ping', {});
}

/** Subscribes a channel and puts the worker of its kind on it. Gives nothing when it is subscribed already. */
export function subscribeToChannel(request: ChannelRequest & { app: PushApplication }): PushChannel | undefined {
  const { channelName, channelType, pusher, app } = request;
  const Worker = channelType && WORKERS.get(channelType);
  if (!pusher || !Worker || workers.has(pusher.channel(channelName))) return undefined;

  try {
    logInDebugMode(`Pusher: Subscribing to notification channel: ${channelName}`);
    const channel = pusher.subscribe(channelName);
    const worker = new Worker(channel, app);
    worker.start();
    workers.set(channel, worker);
    return channel;
  } catch (error) {
    const problem = `Pusher: Error attempting to subscribe to notification channel [${channelType}]: `;
    console.error(problem, getLoggableFacts(error));
    return undefined;
  }
}

export function unsubscribeFromChannel({ channelName, channelType, pusher }: ChannelRequest): void {
  const channel = pusher?.channel(channelName);
  if (!pusher || !channel) return;

  try {
    logInDebugMode(`Pusher: Unsubscribing from notification channel: ${channelName}`);
    workers.get(channel)?.stop();
    workers.delete(channel);
    pusher.unsubscribe(channelName);
  } catch (error) {
    const problem = `Pusher: Error attempting to unsubscribe from notification channel [${channelType}]: `;
    console.error(problem, getLoggableFacts(error));
  }
}

export function getChannelSubscriptions({ pusher }: Pick<ChannelRequest, 'pusher'>): string[] {
  return (pusher?.allChannels() ?? []).filter((channel) => workers.has(channel)).map(({ name }) => name);
}
