import { dayjs } from '#/core/dates/dayjs';
import type { RecordOrID } from '#/core/records/id';
import type { VisitOrID } from '#/core/records/visit';
import { getUserInsurance } from '../models/phi';
import { getPracticePreferenceValue } from '../models/preferences';
import { getCurrentVisitPractice } from '../models/session-visit';
import { getCurrentUser, getMasterUser, getUser } from '../models/users';
import { getVisit, getVisitPatient } from '../models/visits';
import type { StoreState } from '../template';
import { memoize } from '../toolkit/create-selector';

export type InsuranceType = 'supported' | 'manual';
export type InsuranceMode = InsuranceType | 'required';

function insuranceSettings(state: StoreState, practice?: RecordOrID) {
  const isOn = (name: string) => Boolean(getPracticePreferenceValue(state, name, false, practice));
  const required = isOn('require_validated_insurance');
  const manual = !required && isOn('accept_manual_insurance');
  return { required, manual, supported: isOn('accept_supported_insurance') };
}

const listModes = memoize((required: boolean, manual: boolean, supported: boolean) => {
  const accepted = { required, manual, supported };
  const modes: InsuranceMode[] = (['required', 'manual', 'supported'] as const).filter((mode) => accepted[mode]);
  return modes.length > 0 && modes;
});

/** The insurance modes of a practice, else of the current one; false when it accepts none. */
export function practiceAcceptsInsurance(state: StoreState, practice?: RecordOrID): InsuranceMode[] | false {
  const { required, manual, supported } = insuranceSettings(state, practice);
  return listModes(required, manual, supported);
}

function insuranceType(state: StoreState, user: RecordOrID, practice: RecordOrID): InsuranceType | undefined {
  const { required, manual, supported } = insuranceSettings(state, practice);
  if (required) return 'supported';
  const insurance = getUserInsurance(state, user);
  if (!(manual || supported) || !insurance || insurance.no_insurance) return undefined;
  return supported && insurance.trading_partner_id ? 'supported' : 'manual';
}

export const getUserInsuranceType = (state: StoreState, user: RecordOrID) =>
  insuranceType(state, user, getCurrentVisitPractice(state));

export const getCurrentUserInsuranceType = (state: StoreState) => getUserInsuranceType(state, getCurrentUser(state));

export function getVisitPracticeID(state: StoreState, visit: VisitOrID) {
  const record = getVisit(state, visit);
  return record?.practice_id || record?.practiceID;
}

export const getVisitInsuranceType = (state: StoreState, visit: VisitOrID) =>
  insuranceType(state, getVisitPatient(state, visit), getVisitPracticeID(state, visit));

/** Longer than a check takes, and than the clocks of a phone and the server differ. */
const CHECK_TIME = 120_000;

/** A result that doesn't say whether the insurance is invalid counts as invalid. */
export function getUserInsuranceIsValidated(state: StoreState, user: RecordOrID): boolean {
  const record = getUser(state, user);
  const { insurance_last_validated_at: validatedAt, insurance_validation_result: result } = record ?? {};
  const changedAt = getUserInsurance(state, user)?.unverified_since;
  // The practice may have confirmed the new policy itself, which only the result tells.
  const isOutdated = changedAt && !(dayjs(validatedAt).valueOf() > changedAt + CHECK_TIME);
  return Boolean(validatedAt) && !isOutdated && result?.validated === true && result.invalid === false;
}

export const getUserInsuranceIsValidatedToday = (state: StoreState, user: RecordOrID): boolean =>
  getUserInsuranceIsValidated(state, user) &&
  dayjs(getUser(state, user)?.insurance_last_validated_at).isSame(dayjs(), 'day');

export const isInsuranceRequired = (state: StoreState): boolean => getMasterUser(state)?.insurance_enabled ?? false;
