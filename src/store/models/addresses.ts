import type { AddressRecord } from '#/core/records/address';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { firstOf } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { mapPayloadToID, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { getUserPreferenceValue } from './preferences';
import { getCurrentUser } from './users';

export const addresses = mapPayloadToID<AddressRecord>();

export const getAddresses = createSelector([(state: StoreState) => state.data.addresses], (all) => mapToArray(all));

export const getAddress = (state: StoreState, id: ID | null | undefined): AddressRecord | undefined =>
  recordAt(state.data.addresses, id);

type Addressable = Partial<Pick<UserRecord, 'id' | 'address' | 'address_id' | 'address_ids'>>;

/** The address of a user's or practice's record. An id is taken as the address's id, not as its owner's. */
export function getModelAddress(state: StoreState, model: Addressable | ID | null | undefined) {
  if (!model || typeof model !== 'object') return getAddress(state, model);
  return getAddress(state, model.address_id || firstOf(model.address_ids)) ?? model.address ?? undefined;
}

export const getUserAddress = getModelAddress;
export const getCurrentUserAddress = (state: StoreState) => getModelAddress(state, getCurrentUser(state));

/** The code of the state that the user is in. */
export const getCurrentSessionOrCurrentUserAddressState = (state: StoreState): string | undefined =>
  state.data.session.selectedState ||
  getUserPreferenceValue<string>(state, 'location_override') ||
  getCurrentUserAddress(state)?.state ||
  undefined;
