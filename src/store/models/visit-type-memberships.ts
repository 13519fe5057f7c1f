import type { RecordOrID } from '#/core/records/id';
import type { VisitTypeMembershipRecord } from '#/core/records/visit-type';
import { NONE } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { getModelID, mapPayloadToID, mapToArray } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';

export const visitTypeMemberships = mapPayloadToID<VisitTypeMembershipRecord>();

export const getVisitTypeMemberships = createSelector(
  [(state: StoreState) => state.data.visit_type_memberships],
  (all) => mapToArray(all),
);

export const getVisitTypeMembershipsForVisitType = createSelector(
  [getVisitTypeMemberships, (_state: StoreState, visitType: RecordOrID) => getModelID(visitType)],
  (all, visitTypeID): VisitTypeMembershipRecord[] =>
    visitTypeID ? all.filter((membership) => membership.visit_type_id === visitTypeID) : NONE,
);

export function getVisitTypeMembershipFromVisitTypeAndProvider(
  state: StoreState,
  visitType: RecordOrID,
  provider: RecordOrID,
): VisitTypeMembershipRecord | undefined {
  const providerID = getModelID(provider);
  if (!providerID) return undefined;
  return getVisitTypeMembershipsForVisitType(state, visitType).find(({ user_id }) => user_id === providerID);
}
