import { copaysAreEqual, formatCopayObject } from '#/core/domain/copays';
import { hasProviderAsPrimaryRole, isPatientUser } from '#/core/domain/roles';
import { filterEmptyUser } from '#/core/domain/users';
import type { CopayRecord } from '#/core/records/copay';
import type { RecordOrID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitTypeMembershipRecord } from '#/core/records/visit-type';
import { getAllUsers, getCurrentUser, getCurrentUserID, getStoredUser } from '../models/users';
import { getVisitTypeMembershipsForVisitType } from '../models/visit-type-memberships';
import { getCurrentVisitType, getVisitTypePreference } from '../models/visit-types';
import type { StoreState } from '../template';
import { createSelector } from '../toolkit/create-selector';

const withEmail = (users: UserRecord[]) => users.filter(filterEmptyUser);

// "All" in a name means that users without an e-mail address are included.
export const getAllProviders = createSelector([getAllUsers], (users) => users.filter(hasProviderAsPrimaryRole));
export const getProviders = createSelector([getAllProviders], withEmail);
export const getAllProvidersForCurrentUser = getAllProviders;
export const getProvidersForCurrentUser = getProviders;

export const getAllAvailableProviders = createSelector([getAllProviders], (providers) =>
  providers.filter((provider) => provider.is_available || provider.is_scheduling_available),
);
export const getAvailableProviders = createSelector([getAllAvailableProviders], withEmail);

export const getAllAvailableNowProviders = createSelector([getAllProviders], (providers) =>
  providers.filter((provider) => provider.is_available),
);
export const getAvailableNowProviders = createSelector([getAllAvailableNowProviders], withEmail);

const isViewedByPatient = (state: StoreState) => isPatientUser(getCurrentUser(state));

function membersAmong(providers: UserRecord[], memberships: VisitTypeMembershipRecord[], forPatient: boolean) {
  const byProvider = new Map(memberships.map((membership) => [String(membership.user_id), membership]));
  return providers.flatMap((provider): UserRecord[] => {
    const membership = byProvider.get(String(provider.id));
    if (!membership) return [];
    const isClosed = forPatient && membership.unschedulable_for_patients && provider.is_scheduling_available;
    return [isClosed ? { ...provider, is_scheduling_available: false } : provider];
  });
}

export const getVisitTypeProviders = createSelector(
  [getProviders, getVisitTypeMembershipsForVisitType, isViewedByPatient],
  membersAmong,
);

export const getVisitTypeAllAvailableNowProviders = createSelector(
  [getAllAvailableNowProviders, getVisitTypeMembershipsForVisitType, isViewedByPatient],
  membersAmong,
);

export const getCurrentVisitTypeProviders = (state: StoreState) =>
  getVisitTypeProviders(state, getCurrentVisitType(state));

export const getCurrentVisitTypeAllAvailableNowProviders = (state: StoreState) =>
  getVisitTypeAllAvailableNowProviders(state, getCurrentVisitType(state));

export const getCurrentVisitTypeAvailableNowProviders = createSelector(
  [getCurrentVisitTypeAllAvailableNowProviders],
  withEmail,
);

const waitOf = (provider: UserRecord) => provider.estimated_wait ?? Number.POSITIVE_INFINITY;

/** The provider with the shortest wait; an unknown wait counts as the longest. */
export const getFirstAvailableProvider = (state: StoreState): UserRecord | null =>
  getCurrentVisitTypeAvailableNowProviders(state).reduce<UserRecord | null>(
    (first, provider) => (first && waitOf(first) <= waitOf(provider) ? first : provider),
    null,
  );

function copayBetween(state: StoreState, patientID: RecordOrID, providerID: RecordOrID): CopayRecord | undefined {
  const patient = getStoredUser(state, patientID);
  const provider = getStoredUser(state, providerID);
  if (!patient || !provider) return undefined;
  const copay = Array.isArray(provider.copay)
    ? provider.copay.find((entry) => entry?.patient_id === patient.id)?.copay_object
    : patient.copay;
  return copay && !Array.isArray(copay) ? copay : undefined;
}

export const getPatientCopayForProvider = createSelector([copayBetween], (copay) => formatCopayObject(copay));

/** The patient gets no choice only when every provider available now costs the same. */
export function shouldForceFirstAvailable(state: StoreState): boolean {
  if (!getVisitTypePreference(state, 'force_first_available', false)) return false;
  const [first, ...others] = getCurrentVisitTypeAvailableNowProviders(state).map((provider) =>
    getPatientCopayForProvider(state, getCurrentUserID(state), provider.id),
  );
  return first !== undefined && others.every((copay) => copaysAreEqual(first, copay));
}
