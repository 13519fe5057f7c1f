/*
 * Updates one preference, named by its id or by owner and name. The same derived id goes into the
 * URL and the body, so the two can't disagree.
 */
import type { ID } from '#/core/records/id';
import type { TraitableRecord } from '#/core/records/traitable';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs, Texts } from './arguments';

/** Names the preference by its `id`, or by its owner and name. */
interface PreferenceChange extends Partial<IDs<'id' | 'ownerID'> & Texts<'ownerType' | 'name'>> {
  value: unknown;
}

/**
 * User, 7 and locale give `User:7:locale`; a given id wins over the parts.
 */
function preferenceID({ id, ownerType, ownerID, name }: PreferenceChange): ID {
  return id || [ownerType, ownerID, name].join(':');
}

export const preferenceRoutes = {
  updatePreference: route<PreferenceChange, { preference?: TraitableRecord }, TraitableRecord>({
    // The parts are required only without an id, since `join` would turn a missing one into an
    // empty piece, as in `User::locale`.
    required: ({ id }) => (id ? [] : ['name', 'ownerType', 'ownerID']),
    method: 'PUT',
    url: (change) => path`/preferences/${preferenceID(change)}`,
    data: (change) => ({ preference: { id: preferenceID(change), value: change.value } }),
    mutator: (answer) => answer.preference,
  }),
};
