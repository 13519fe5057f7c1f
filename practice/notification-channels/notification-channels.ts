/*
 * Keeps each person's notification channels in a table per platform and offers routes to add,
 * change and remove them. Default channels come into being with the user and store no target; a
 * target is filled in whenever a channel is presented. Changes and removals first pass through one
 * shared ownership check.
 */
import type { FastifyRequest } from 'fastify';
import { type Area, areaState, type Platform } from '../area';
import { toEmail } from '../data/email';
import { Table } from '../data/table';
import type { User } from '../data/user';
import { signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { forbidden, invalid } from '../http/refusal';

const KINDS = ['email', 'sms', 'voice'] as const;

interface NotificationChannel {
  id: number;
  user_id: number;
  kind: (typeof KINDS)[number];
  default: boolean;
  is_active: boolean;
  /** Null for a default channel that follows the person's own address or number. */
  target: string | null;
}

const channelsOf = areaState(() => new Table<NotificationChannel>('Notification channel'));

/**
 * Works on a copy, so the stored null survives and a default channel keeps following later changes
 * to the person's address or number.
 */
function presentChannel(channel: NotificationChannel, user: User): NotificationChannel {
  return { ...channel, target: channel.target ?? (channel.kind === 'email' ? user.email : user.phone_cell) };
}

export function notificationChannelsOf(platform: Platform, user: User): NotificationChannel[] {
  return channelsOf(platform)
    .filter((channel) => channel.user_id === user.id)
    .map((channel) => presentChannel(channel, user));
}

/**
 * A telephone number needs ten digits, or eleven with a leading 1: `5035550177` and `15035550177`
 * pass, `503-555-0177` does not. The text is returned as typed, apart from outer spaces.
 */
function readTarget(input: Input, kind: string): string {
  const target = input.requiredText('target').trim();
  const isValid = kind === 'email' ? toEmail(target) : /^1?\d{10}$/.test(target);
  if (!isValid) throw invalid('Target is invalid');
  return target;
}

function addRoutes(...[server, platform]: Parameters<NonNullable<Area['routes']>>): void {
  function ownChannel(request: FastifyRequest) {
    const user = signedInUser(platform, request);
    const channel = channelsOf(platform).require(inputOf(request).text('channelID'));
    if (channel.user_id !== user.id) throw forbidden();
    return { user, channel };
  }

  server.post('/api/v2/notification_channels', (request) => {
    const user = signedInUser(platform, request);
    const input = inputOf(request);
    const kind = KINDS.find((known) => known === input.text('kind'));
    if (!kind) throw invalid('Kind is invalid');
    // `default` is set here whatever the request says, since a default channel can't be deleted. A
    // missing `is_active` counts as off.
    const fields = { user_id: user.id, kind, default: false, is_active: input.flag('is_active') };
    // The target is checked while the argument is built, so an invalid one throws before anything
    // is added.
    return channelsOf(platform).add({ ...fields, id: platform.data.nextID(), target: readTarget(input, kind) });
  });

  server.put('/api/v2/notification_channels/:channelID', (request) => {
    const { user, channel } = ownChannel(request);
    const input = inputOf(request);
    // A client may send back the target it was shown. Storing that would turn a default channel's
    // null into a fixed address that no longer follows the person. A missing number is compared as
    // empty text, so an empty target then passes as unchanged instead of being refused as blank.
    const isUnchanged = input.text('target') === (presentChannel(channel, user).target ?? '');
    if (input.has('target') && !isUnchanged) channel.target = readTarget(input, channel.kind);
    // Absence has to be told from false, or changing the target alone would switch the channel
    // off.
    if (input.has('is_active')) channel.is_active = input.flag('is_active');
    return presentChannel(channel, user);
  });

  server.delete('/api/v2/notification_channels/:channelID', (request) => {
    const { channel } = ownChannel(request);
    if (channel.default) throw invalid('A default channel can only be switched off');
    channelsOf(platform).remove(channel);
    return { success: true };
  });
}

/** The ways in which a person is told of their visits. Everybody but a dependent begins with one of each kind. */
export const notificationChannelsArea: Area = {
  routes: addRoutes,

  userCreated(user, platform) {
    if (user.creator_user_id !== null) return;
    for (const kind of KINDS) {
      const id = platform.data.nextID();
      const isActive = kind === 'email';
      channelsOf(platform).add({ id, user_id: user.id, kind, default: true, is_active: isActive, target: null });
    }
  },
};
