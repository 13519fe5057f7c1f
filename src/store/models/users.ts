import { hasPatientAsPrimaryRole, hasProviderAsPrimaryRole } from '#/core/domain/roles';
import { filterEmptyUser } from '#/core/domain/users';
import type { RecordOrID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { NONE } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { getModelID, mapPayloadToID, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';

export const users = mapPayloadToID<UserRecord>();

/** The stored user, even one without an e-mail address. */
export const getStoredUser = (state: StoreState, user: RecordOrID): UserRecord | undefined =>
  recordAt(state.data.users, getModelID(user));

/** The stored user; one without an e-mail address counts as absent. */
export const getUser = (state: StoreState, user: RecordOrID): UserRecord | undefined =>
  filterEmptyUser(getStoredUser(state, user));

/** The user whom the application acts for: the account holder or a dependent. */
export const getCurrentUserID = (state: StoreState) => state.data.session.currentUserID;
export const getCurrentUser = (state: StoreState) => getUser(state, getCurrentUserID(state));

/** The account holder who signed in. */
export const getMasterUserID = (state: StoreState) => state.data.session.masterUserID;
export const getMasterUser = (state: StoreState) => getStoredUser(state, getMasterUserID(state));

export const getSelectedUserID = (state: StoreState) => state.data.session.selectedUserID;
export const getSelectedUser = (state: StoreState) => getStoredUser(state, getSelectedUserID(state));

export function getProvider(state: StoreState, user: RecordOrID) {
  const record = getUser(state, user);
  return hasProviderAsPrimaryRole(record) ? record : undefined;
}

export function getPatient(state: StoreState, user: RecordOrID) {
  const record = getUser(state, user);
  return hasPatientAsPrimaryRole(record) ? record : undefined;
}

export const isUserAPatient = (state: StoreState, user: RecordOrID) => hasPatientAsPrimaryRole(getUser(state, user));
export const isCurrentUserAPatient = (state: StoreState) => hasPatientAsPrimaryRole(getCurrentUser(state));
export const isCurrentUserAPhysician = (state: StoreState) => hasProviderAsPrimaryRole(getCurrentUser(state));

export const getAllUsers = createSelector([(state: StoreState) => state.data.users], (all) => mapToArray(all));
export const getUsers = createSelector([getAllUsers], (all) => all.filter(filterEmptyUser));
export const getPatients = createSelector([getUsers], (all) => all.filter(hasPatientAsPrimaryRole));

/** The dependents of the given user, else of the current one. */
export const getDependents: (state: StoreState, user?: RecordOrID) => UserRecord[] = createSelector(
  [getPatients, (state: StoreState, user?: RecordOrID) => (getUser(state, user) ?? getCurrentUser(state))?.id],
  (patients, guarantorID) =>
    guarantorID === undefined
      ? NONE
      : patients.filter((patient) => patient.is_dependent === true && patient.creator_user_id === guarantorID),
);

/** The whole family of whoever signed in, also while a dependent is the current user. */
export const getGuarantorAndDependents: (state: StoreState, user?: RecordOrID) => UserRecord[] = createSelector(
  [(state: StoreState, user?: RecordOrID) => getDependents(state, user ?? getMasterUser(state)), getMasterUser],
  (dependents, master) => (master ? [master, ...dependents] : NONE),
);
