import { isSameID } from '#/core/domain/ids';
import { isPatientUser } from '#/core/domain/roles';
import type { RecordOrID } from '#/core/records/id';
import type { HealthHistoryOptions } from '#/core/records/practice';
import type { UserRecord } from '#/core/records/user';
import type { VisitTypeRecord } from '#/core/records/visit-type';
import { arrayUnion, listOf } from '#/core/utils/lists';
import { isFilled } from '#/core/utils/records';
import type { Owners } from '../models/layered-lookup';
import { getCurrentPracticeID, getPractice } from '../models/practices';
import { getPreferenceValue } from '../models/preferences';
import { getCurrentVisitPatient, getCurrentVisitProvider } from '../models/session-visit';
import { getCurrentUser, getMasterUser, getSelectedUser } from '../models/users';
import { getVisitTypeMembershipFromVisitTypeAndProvider } from '../models/visit-type-memberships';
import { getCurrentVisitType, getVisitTypeFromCurrentVisit } from '../models/visit-types';
import type { StoreState } from '../template';
import { elementsOf, getModelID, type OneOrMany } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';

/** The suggestions for a section of the health history, such as "medications". */
export function getPHHOptions(state: StoreState, section: string, ...owners: Owners) {
  const configured = getPreferenceValue<HealthHistoryOptions>(state, 'health_record_options', undefined, ...owners);
  if (isFilled(configured?.[section])) return configured[section];
  const practice = getPractice(state, getModelID(owners[0]) || getCurrentPracticeID(state));
  return practice?.default_phh_template?.phh?.[section];
}

const requirementName = (item: string) =>
  item === 'allergies_general' || item === 'allergies_medications' ? 'allergies' : item.toLowerCase();

const getMembership = (state: StoreState, type: VisitTypeRecord | undefined) =>
  getVisitTypeMembershipFromVisitTypeAndProvider(state, type, getCurrentVisitProvider(state));

function visitTypeRequirements(state: StoreState): string[] | undefined {
  const type = getCurrentVisitType(state);
  return [getMembership(state, type)?.phi_require_health_record, type?.phi_require_health_record].find(isFilled);
}

/** Whether any of the health history's items must be filled in. */
export function isHealthRecordRequired(state: StoreState, items: OneOrMany<string>, useVisitType = false): boolean {
  const required =
    (useVisitType ? visitTypeRequirements(state) : undefined) ?? getMasterUser(state)?.health_record_enabled_items;
  return arrayUnion(required, elementsOf(items).map(requirementName)).length > 0;
}

const CHART_ITEMS = ['allergies', 'medications', 'conditions', 'procedures', 'family_history', 'questions'];

/** Of the visit at hand, if that is this patient's. */
const getPatientsVisitType = (state: StoreState, patient: RecordOrID) =>
  isSameID(getCurrentVisitPatient(state)?.id, getModelID(patient)) ? getVisitTypeFromCurrentVisit(state) : undefined;

/**
 * The sections that a patient's chart shows: those that the practice asks for, and those that the type or the provider
 * of the visit at hand does. The provider may have taken it over after the patient had answered.
 */
export const getChartItems = createSelector(
  [
    (state: StoreState, _patient: RecordOrID) => getMasterUser(state)?.health_record_enabled_items,
    (state: StoreState, patient: RecordOrID) => getPatientsVisitType(state, patient)?.phi_require_health_record,
    (state: StoreState, patient: RecordOrID) =>
      getMembership(state, getPatientsVisitType(state, patient))?.phi_require_health_record,
  ],
  (...required) => arrayUnion(required.flatMap(listOf), CHART_ITEMS),
);

/** Whether the patient's chart would have anything to show. */
export const patientChartShouldMount = (state: StoreState, patient: RecordOrID): boolean =>
  getChartItems(state, patient).length > 0;

/** Whose chart is shown and changed: a patient's own, and for staff that of the patient whom they opened last. */
export function getChartPatient(state: StoreState): UserRecord | undefined {
  const user = getCurrentUser(state);
  return isPatientUser(user) ? user : (getSelectedUser(state) ?? getCurrentVisitPatient(state));
}

export const isEprescribeRequired = (state: StoreState): boolean =>
  getCurrentVisitType(state)?.eprescribe_enabled ?? getMasterUser(state)?.eprescribe_enabled ?? false;
