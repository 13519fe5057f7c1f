import { type Area, areaState, type Platform } from '../area';
import { Table } from '../data/table';
import type { User } from '../data/user';
import { signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { forbidden } from '../http/refusal';

interface NotificationChannel {
  id: number;
  user_id: number;
  kind: 'email' | 'sms' | 'voice';
  default: boolean;
  is_active: boolean;
}

const channelsOf = areaState(() => new Table<NotificationChannel>('Notification channel'));

export function notificationChannelsOf(platform: Platform, user: User): NotificationChannel[] {
  return channelsOf(platform).filter((channel) => channel.user_id === user.id);
}

/** The ways in which a person is told of their visits. Everybody but a dependent has one of each kind. */
export const notificationChannelsArea: Area = {
  routes(server, platform) {
    server.put('/api/v2/notification_channels/:channelID', (request) => {
      const user = signedInUser(platform, request);
      const input = inputOf(request);
      const channel = channelsOf(platform).require(input.text('channelID'));
      if (channel.user_id !== user.id) throw forbidden();
      if (input.has('is_active')) channel.is_active = input.flag('is_active');
      return channel;
    });
  },

  userCreated(user, platform) {
    if (user.creator_user_id !== null) return;
    for (const kind of ['email', 'sms', 'voice'] as const) {
      const id = platform.data.nextID();
      channelsOf(platform).add({ id, user_id: user.id, kind, default: true, is_active: kind === 'email' });
    }
  },
};
