/*
 * Decides who may subscribe to a push channel and signs the subscription for those who may. A
 * client sends its socket id and the channel's name, and the signature it gets back covers just
 * that pair. The switches reach the same push service over HTTP, to trigger events and to count or
 * drop subscribers.
 */
import type { PushEvent } from '#/core/records/push-events';
import type { Area, Platform } from '../area';
import { fullName, type User } from '../data/user';
import { isInVisit } from '../guests/guests';
import { signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { forbidden } from '../http/refusal';
import { chatChannel, userChannel } from './channels';

/**
 * Builds the channel name of each candidate and compares it whole, so nothing is parsed out of the
 * name that the client sent. With kid among ann's dependents, ann may join kid's channel, but kid
 * gets no access to ann's. A name that fits neither a person nor a visit is refused.
 */
function mayJoin(platform: Platform, user: User, channel: string): boolean {
  if ([user, ...platform.data.dependentsOf(user)].some((person) => userChannel(person) === channel)) return true;
  const visit = platform.data.visits.find((candidate) => chatChannel(candidate) === channel);
  return visit !== undefined && isInVisit(platform, user, visit);
}

export const pushArea: Area = {
  routes(server, platform) {
    server.post('/api/v2/pusher/auth', (request) => {
      const user = signedInUser(platform, request);
      const input = inputOf(request);
      const channel = input.requiredText('channel_name');
      if (!mayJoin(platform, user, channel)) throw forbidden();

      // Only presence channels show their members to each other, so the name is left out of the
      // signature for other channels.
      const member = { user_id: String(user.id), user_info: { name: fullName(user) } };
      return platform.push.authorize(
        input.requiredText('socket_id'),
        channel,
        channel.startsWith('presence-') ? member : undefined,
      );
    });
  },

  switches(server, { push }) {
    server.post('/channels/:channel/events', (request) => {
      const input = inputOf(request);
      const event = input.requiredText('event') as PushEvent;
      push.trigger(input.text('channel'), event, input.fields.data ?? {});
      return { success: true };
    });
    server.get('/channels/:channel/subscribers', (request) => ({
      count: push.countSubscribers(inputOf(request).text('channel')),
    }));
    server.delete('/channels/:channel/subscribers', (request) => ({
      count: push.dropSubscribers(inputOf(request).text('channel')),
    }));
  },
};
