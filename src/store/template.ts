import type { HealthRecordUpdate } from '#/core/records/health-record';
import { addresses } from './models/addresses';
import { channels } from './models/channels';
import { pharmacies } from './models/pharmacies';
import { phi } from './models/phi';
import { plans } from './models/plans';
import { practices } from './models/practices';
import { preferences, verbiages } from './models/preferences';
import { reports } from './models/reports';
import { session } from './models/session';
import { ui } from './models/ui';
import { users } from './models/users';
import { visitAttendees } from './models/visit-attendees';
import { visitTypeMemberships } from './models/visit-type-memberships';
import { visitTypes } from './models/visit-types';
import { visits } from './models/visits';
import type { Collection } from './toolkit/collection';
import { _actionNameAlias } from './toolkit/nodes';
import type { ActionsOf, PatchOf, StateOf } from './toolkit/template-types';

/** The shape of the state tree. A multi-dispatch visits the nodes in this order. */
export const template = {
  ui: _actionNameAlias('UI', ui),
  data: _actionNameAlias(null, {
    addresses,
    users,
    pharmacies,
    practices,
    preferences,
    verbiages,
    session,
    visits,
    phi: _actionNameAlias('PHI', phi),
    plans,
    channels,
    reports,
    visit_types: _actionNameAlias('visitTypes', visitTypes),
    visit_type_memberships: _actionNameAlias('visitTypeMemberships', visitTypeMemberships),
    visit_attendees: _actionNameAlias('visitAttendees', visitAttendees),
  }),
};

export interface StoreState extends StateOf<typeof template> {}

export type StoreActions = ActionsOf<typeof template>;

/** Any part of the tree, as the multi-dispatch operations take it. */
export type StorePatch = PatchOf<typeof template>;

type Data = StoreState['data'];

/** A translated server answer: lists of records by collection, ready to go under `data` in a multi-dispatch. */
export type StoreDataPayload = {
  [Key in Exclude<keyof Data, 'session' | 'phi'>]?: Data[Key] extends Collection<infer Item> ? Item[] : never;
} & { phi?: HealthRecordUpdate[]; session?: PatchOf<typeof session> };
