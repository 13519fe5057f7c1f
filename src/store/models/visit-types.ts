import type { RecordOrID } from '#/core/records/id';
import type { VisitOrID } from '#/core/records/visit';
import type { VisitTypeRecord } from '#/core/records/visit-type';
import { NONE } from '#/core/utils/lists';
import { get } from '#/core/utils/records';
import type { StoreState } from '../template';
import { getModelID, mapPayloadToID, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { valueSelector } from '../toolkit/value-selector';
import { getProvider } from './users';
import { getVisitTypeMembershipFromVisitTypeAndProvider } from './visit-type-memberships';
import { getCurrentVisit, getCurrentVisitProviderID, getVisit } from './visits';

export const visitTypes = mapPayloadToID<VisitTypeRecord>();

export const getVisitType = (state: StoreState, visitType: RecordOrID): VisitTypeRecord | undefined =>
  recordAt(state.data.visit_types, getModelID(visitType));

const sortKey = (type: VisitTypeRecord) => `${type.has_available_providers ? 0 : 1}${type.name ?? ''}`;

/** Those with available providers first, each group by name. */
export const getVisitTypes = createSelector([(state: StoreState) => state.data.visit_types], (all) =>
  mapToArray(all).sort((a, b) => (sortKey(a) < sortKey(b) ? -1 : Number(sortKey(a) > sortKey(b)))),
);

export const getPublishedVisitTypes = createSelector([getVisitTypes], (all) =>
  all.filter((type) => type.status === 'published'),
);

export const getVisitTypesWithAvailableProviders = createSelector([getPublishedVisitTypes], (published) =>
  published.filter((type) => type.has_available_providers),
);

export const getPracticeVisitTypes = createSelector(
  [getVisitTypes, (_state: StoreState, practice: RecordOrID) => getModelID(practice)],
  (all, practiceID): VisitTypeRecord[] => (practiceID ? all.filter((type) => type.practice_id === practiceID) : NONE),
);

/** The chosen visit type, else the only one there is. */
export function getCurrentVisitType(state: StoreState): VisitTypeRecord | undefined {
  const { currentVisitTypeID, visit } = state.data.session;
  const chosenID = currentVisitTypeID || visit.visitTypeID;
  if (chosenID) return getVisitType(state, chosenID);
  const all = getVisitTypes(state);
  return all.length === 1 ? all[0] : undefined;
}

export const getCurrentVisitTypeID = (state: StoreState) => getCurrentVisitType(state)?.id;

export function getVisitTypeFromVisit(state: StoreState, visit: VisitOrID): VisitTypeRecord | undefined {
  const record = getVisit(state, visit);
  return getVisitType(state, record?.visit_type_id || record?.visitTypeID);
}

export const getVisitTypeIDFromVisit = (state: StoreState, visit: VisitOrID) => getVisitTypeFromVisit(state, visit)?.id;
export const getVisitTypeFromCurrentVisit = (state: StoreState) => getVisitTypeFromVisit(state, getCurrentVisit(state));
export const getVisitTypeIDFromCurrentVisit = (state: StoreState) => getVisitTypeFromCurrentVisit(state)?.id;

export const getVisitTypeFirstAvailableProviderID = (state: StoreState, visitType: RecordOrID) =>
  getVisitType(state, visitType)?.first_available_provider;

/** Fields that describe the records themselves and are no settings. */
const OWN_FIELDS = new Set(['id', 'practice_id', 'status', 'name', 'description', 'user_id', 'visit_type_id']);

function settingOf(record: object | undefined, name: string): unknown {
  const value = get(record, name);
  return typeof value === 'string' && value.trim() === '' ? undefined : value;
}

/** A setting of the provider's membership, else of the visit type. Both default to the current visit's. */
export const getVisitTypePreference = valueSelector<unknown, [provider?: RecordOrID, visitType?: RecordOrID]>(
  (state, name, provider, visitType) => {
    if (OWN_FIELDS.has(name)) return undefined;
    const typeID = getModelID(visitType) || getVisitTypeIDFromCurrentVisit(state) || getCurrentVisitTypeID(state);
    const type = getVisitType(state, typeID);
    const member = getProvider(state, getModelID(provider) || getCurrentVisitProviderID(state));
    const membership = getVisitTypeMembershipFromVisitTypeAndProvider(state, type, member);
    return settingOf(membership, name) ?? settingOf(type, name);
  },
);
