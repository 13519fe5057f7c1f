import type { RecordOrID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { firstOf } from '#/core/utils/lists';
import { getCurrentUser, getDependents } from '../models/users';
import type { StoreState } from '../template';
import { createSelector } from '../toolkit/create-selector';

const needsConfirmation = (user: UserRecord | undefined) => Boolean(user?.has_mfa_data || user?.pending_integration_id);

/** Who has yet to confirm a code: the current user, then the given (else the current) user's dependents. */
export const getUsersForMFA: (state: StoreState, user?: RecordOrID) => UserRecord[] = createSelector(
  [getDependents, getCurrentUser],
  (dependents, currentUser) => [
    ...(currentUser && needsConfirmation(currentUser) ? [currentUser] : []),
    ...dependents.filter((dependent) => dependent.pending_integration_id),
  ],
);

export const getFirstUserForMFA = (state: StoreState, user?: RecordOrID) => firstOf(getUsersForMFA(state, user));
export const isMFARequired = (state: StoreState, user?: RecordOrID) => getUsersForMFA(state, user).length > 0;
export const isCurrentUserMFARequired = (state: StoreState) => needsConfirmation(getCurrentUser(state));
