import type { ID, RecordOrID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import { listOf } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { getModelID, mapPayloadToID, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { getCurrentUser, getCurrentUserID, getUser } from './users';

export const practices = mapPayloadToID<PracticeRecord>();

type PracticeOrID<Practice = Partial<PracticeRecord>> = Practice | ID | null | undefined;

const practiceAt = (state: StoreState, id: ID | null | undefined): PracticeRecord | undefined =>
  recordAt(state.data.practices, id);

export const getPractices = createSelector([(state: StoreState) => state.data.practices], (all) => mapToArray(all));

/** The stored practice; a record that the store doesn't hold comes back as it is. */
export function getPractice(state: StoreState, practice: PracticeOrID<PracticeRecord>): PracticeRecord | undefined;
export function getPractice(state: StoreState, practice: PracticeOrID): Partial<PracticeRecord> | undefined;
export function getPractice(state: StoreState, practice: PracticeOrID): Partial<PracticeRecord> | undefined {
  return practiceAt(state, getModelID(practice)) ?? (practice && typeof practice === 'object' ? practice : undefined);
}

export function getUserPracticeID(state: StoreState, user: RecordOrID): ID | undefined {
  const record = getUser(state, user);
  return record?.target_practice_id || record?.primary_practice_id || undefined;
}

export const getUserPractice = (state: StoreState, user: RecordOrID) =>
  practiceAt(state, getUserPracticeID(state, user));

export const getPrimaryPractice = (state: StoreState, user: RecordOrID) =>
  practiceAt(state, getUser(state, user)?.primary_practice_id);

export const getUserTargetPractice = (state: StoreState, user: RecordOrID) =>
  practiceAt(state, getUser(state, user)?.target_practice_id);

export const getCurrentPracticeID = (state: StoreState): ID | null =>
  getUserPracticeID(state, getCurrentUserID(state)) ?? state.data.session.currentPracticeID;

export const getCurrentPractice = (state: StoreState) => practiceAt(state, getCurrentPracticeID(state));
export const getSelectedPractice = (state: StoreState) => practiceAt(state, state.data.session.selectedPracticeID);

export function getCurrentPracticeMiscQuestions(state: StoreState) {
  const practice = getCurrentPractice(state);
  return listOf((practice?.misc_question ?? practice?.misc_questions)?.questions);
}

export function getPracticeTermsAccepted(state: StoreState, practiceID: ID | null | undefined): boolean {
  const user = getCurrentUser(state);
  if (!practiceID || !user) return false;
  if (user.primary_practice_id === practiceID || user.target_practice_id === practiceID) return true;
  const agreements = listOf(user.terms_agreements);
  return ['practice_tos', 'add_patient_to_practice'].some((kind) => agreements.includes(`${kind}-${practiceID}`));
}

export const mountGroupScreens = (_state: StoreState): boolean => false;
