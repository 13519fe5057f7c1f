import type { FastifyRequest } from 'fastify';
import type { Area } from '../area';
import { isProvider, type User } from '../data/user';
import { signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { forbidden } from '../http/refusal';

export interface Biography {
  /** HTML as the provider's editor gave it: whoever shows it must clean it. */
  body: string;
  published: boolean;
}

/** For the provider alone, unless it is published. */
export function biographyOf(provider: User): Biography | null {
  const stored = new Input(provider.extras.biography);
  return stored.has('body') ? { body: stored.text('body'), published: stored.flag('published') } : null;
}

/** What a provider tells patients about themselves. */
export const biographiesArea: Area = {
  routes(server, platform) {
    function askingProvider(request: FastifyRequest): User {
      const user = signedInUser(platform, request);
      if (String(user.id) !== inputOf(request).text('userID') || !isProvider(user)) throw forbidden();
      return user;
    }

    function store(provider: User, biography: Biography) {
      provider.extras = { ...provider.extras, biography };
      return { success: true };
    }

    server.post('/api/v2/current_user/:userID/create_or_update_profile', (request) => {
      const input = inputOf(request);
      const body = input.record('user').text('body');
      return store(askingProvider(request), { body, published: input.flag('publish') });
    });

    server.post('/api/v2/current_user/:userID/unpublish_profile', (request) => {
      const provider = askingProvider(request);
      return store(provider, { body: biographyOf(provider)?.body ?? '', published: false });
    });
  },
};
