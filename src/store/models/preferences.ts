import { getTraitableID } from '#/core/domain/traitables';
import type { TraitableRecord } from '#/core/records/traitable';
import type { StoreState } from '../template';
import { mapPayloadToKeys, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { createLayeredSelectors } from './layered-lookup';

function keyOf({ owner_type, owner_id, name }: Partial<TraitableRecord>) {
  return owner_type && owner_id && name ? getTraitableID({ owner_type, owner_id, name }) : undefined;
}

/** Settings. The key replaces the server's id. */
export const preferences = mapPayloadToKeys<TraitableRecord>([keyOf], (record, id) => ({ ...record, id }));

/** Texts, filed in the same way. */
export const verbiages = preferences;

export const getAllPreferences = createSelector([(state: StoreState) => state.data.preferences], (all) =>
  mapToArray(all),
);
export const getAllVerbiages = createSelector([(state: StoreState) => state.data.verbiages], (all) => mapToArray(all));

export const getPreferenceByID = (state: StoreState, id: string | null | undefined): TraitableRecord | undefined =>
  recordAt(state.data.preferences, id);

export const {
  merged: getPreferences,
  value: getPreferenceValue,
  value: getVisitPreferenceValue,
  userValue: getUserPreferenceValue,
  practiceValue: getPracticePreferenceValue,
  visitRecord: getVisitPreference,
  userRecord: getUserPreference,
  practiceRecord: getPracticePreference,
  visitRecords: getVisitPreferences,
  userRecords: getUserPreferences,
  practiceRecords: getPracticePreferences,
} = createLayeredSelectors<unknown>('preferences');

export const {
  merged: getVerbiages,
  value: getVerbiageValue,
  value: getVisitVerbiageValue,
  userValue: getUserVerbiageValue,
  practiceValue: getPracticeVerbiageValue,
  visitRecord: getVisitVerbiage,
  userRecord: getUserVerbiage,
  practiceRecord: getPracticeVerbiage,
  visitRecords: getVisitVerbiages,
  userRecords: getUserVerbiages,
  practiceRecords: getPracticeVerbiages,
} = createLayeredSelectors<string>('verbiages');
