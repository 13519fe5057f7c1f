import type { ID, RecordOrID } from '#/core/records/id';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import type { StoreState } from '../template';
import { mapPayloadToID, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { getCurrentUser, getUser } from './users';

export const pharmacies = mapPayloadToID<PharmacyRecord>();

export const getPharmacies = createSelector([(state: StoreState) => state.data.pharmacies], (all) => mapToArray(all));

export const getPharmacy = (state: StoreState, id: ID | null | undefined): PharmacyRecord | undefined =>
  recordAt(state.data.pharmacies, id);

export const getUserPharmacy = (state: StoreState, user: RecordOrID) =>
  getPharmacy(state, getUser(state, user)?.pharmacy_id);

export const getCurrentUserPharmacy = (state: StoreState) => getUserPharmacy(state, getCurrentUser(state));
