import type { ID } from '#/core/records/id';
import { get } from '#/core/utils/records';
import type { IncomingSignal } from '#/phone/video/video-types';
import { parseConnectionData } from './unified-events';
import type { VideoSignal, VideoSignalEvent } from './video-event-types';

/** These mute or remove people, so only the visit's provider may send them. */
const PROVIDER_SIGNALS: unknown[] = [
  'moderatorUpdateAttendeeProperty',
  'moderatorCloseAttendeeConnection',
  'sipCallStopped',
];

/** The text of a signal. A payload that is no object goes unwrapped. */
export function writeSignal(type: string, data: object | string | undefined, currentUserID: ID | null | undefined) {
  if (typeof data !== 'object') return data;
  return JSON.stringify({ eventName: type, initiatorUser: get(data, 'initiatorUser') ?? currentUserID, data });
}

function refuse(reason: string): undefined {
  console.warn(`Invalid OpenTok signal received: ${reason}`);
}

/** The event for a received signal, or none when it is not to be believed. */
export function readSignal(signal: IncomingSignal, providerID: ID | null | undefined): VideoSignalEvent | undefined {
  let data: VideoSignal;
  try {
    data = JSON.parse(signal.data ?? '{}') ?? {};
  } catch {
    return refuse('parsing event data failed');
  }
  if (data.initiatorUser !== get(data, 'data.initiatorUser')) return refuse("sending user doesn't match OpenTok data");

  const eventName = String(signal.type).replace(/^signal:/, '');
  const identity: { userID?: ID } = {};
  parseConnectionData(identity, signal.from?.data);

  // Handlers read the name from either place, and a sender may write two different ones.
  const needsProvider = PROVIDER_SIGNALS.includes(eventName) || PROVIDER_SIGNALS.includes(String(data.eventName));
  if (needsProvider && (!providerID || identity.userID !== providerID))
    return refuse("the sender is not the visit's provider");

  return { type: signal.type, eventName, data, from: signal.from && { ...identity, ...signal.from } };
}
