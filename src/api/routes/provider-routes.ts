/*
 * Loads providers in bulk and changes a provider's availability and public profile. The bulk load
 * is exported by itself as well as within the route table, so other code can refer to that one
 * route directly. The remaining routes post to the current user's path and return the answer
 * unchanged.
 */
import type { ID } from '#/core/records/id';
import { getStatus } from '../api-error';
import { route } from '../route';
import { path } from '../route-url';
import type { ResourceDocument } from '../translators/resource-document';
import { mutateUserResponse, type UsersResult } from '../translators/resource-mutators';
import type { IDs, Maybe } from './arguments';

export const getProvidersBulk = route<{ providerIDs: readonly ID[] }, ResourceDocument, UsersResult>({
  required: ['providerIDs'],
  method: 'PUT',
  version: 3,
  url: '/providers/bulk_show',
  data: ({ providerIDs }) => ({ ids: providerIDs }),
  mutator: mutateUserResponse,
  // A 404 is answered with an empty list in the shape of a normal result, so callers need no
  // special case for it. For other errors undefined supplies no substitute.
  beforeError: (error) => (getStatus(error) === 404 ? { data: { users: [] }, meta: { total: 0 } } : undefined),
});

export const providerRoutes = {
  getProvidersBulk,

  toggleProviderAvailability: route<IDs<'userID'> & { available?: Maybe<boolean> }>({
    required: ['userID'],
    method: 'POST',
    url: ({ userID }) => path`/current_user/${userID}/toggle_availability`,
    // Compares with null so that `false` is still sent, as `unavailable`; only null or undefined
    // leaves the body empty.
    data: ({ available }) => (available == null ? {} : { availability: available ? 'available' : 'unavailable' }),
  }),

  saveProfile: route<IDs<'userID'> & { published: boolean; profile?: Maybe<string> }>({
    required: ['userID', 'published'],
    method: 'POST',
    url: ({ userID }) => path`/current_user/${userID}/create_or_update_profile`,
    // A missing profile is sent as empty text, not left out.
    data: ({ profile, published }) => ({ user: { body: profile ?? '' }, publish: published }),
  }),

  unpublishProfile: route<IDs<'userID'>>({
    required: ['userID'],
    method: 'POST',
    url: ({ userID }) => path`/current_user/${userID}/unpublish_profile`,
  }),
};
