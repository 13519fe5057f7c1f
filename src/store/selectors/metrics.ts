import { dayjs } from '#/core/dates/dayjs';
import { toBirthday } from '#/core/domain/age';
import type { TraitableRecord } from '#/core/records/traitable';
import type { UserRecord } from '#/core/records/user';
import { isFilled, isSafeKey } from '#/core/utils/records';
import { getCurrentPractice } from '../models/practices';
import { getPracticePreferences } from '../models/preferences';
import { getCurrentUser, getMasterUser } from '../models/users';
import type { StoreState } from '../template';
import { createSelector } from '../toolkit/create-selector';

type Reading = (record: TraitableRecord | undefined) => unknown;

const itsValue: Reading = (record) => record?.value;
const hasValue: Reading = (record) => isFilled(record?.value);
const exists: Reading = (record) => record !== undefined;

/** The preferences that analytics knows under another name, or only as a yes or no. */
const TRANSLATED = new Map<string, [key: string, read: Reading]>([
  ['accept_first_available', ['accepts_first_available', itsValue]],
  ['aggregate_org_providers', ['aggregate_organization_providers', itsValue]],
  ['accept_insurance', ['insurance_enabled', hasValue]],
  ['chart_question_templates', ['chart_question_templates', hasValue]],
  ['chart_questions', ['chart_questions', hasValue]],
  ['patient_health_conditions', ['patient_health_conditions', exists]],
  ['request_questions', ['request_questions', exists]],
  ['custom_styles', ['using_custom_styles', exists]],
]);

function configOf(preferences: TraitableRecord[]): Record<string, unknown> {
  const config: Record<string, unknown> = {};
  for (const [name, [key, read]] of TRANSLATED) {
    const value = read(preferences.find((record) => record.name === name));
    if (isFilled(value)) config[key] = value;
  }
  for (const { name, value } of preferences) {
    if (!TRANSLATED.has(name) && isSafeKey(name) && isFilled(value)) config[name] = value;
  }
  return config;
}

function withAge(user: UserRecord | undefined): Partial<UserRecord> & { age: number } {
  return { ...user, age: (user?.dob && dayjs().diff(toBirthday(user.dob), 'year')) || 0 };
}

/** What analytics events tell of the practice and the user. */
export const getMetricsConfig = createSelector(
  [getCurrentPractice, getMasterUser, getCurrentUser, (state: StoreState) => getPracticePreferences(state)],
  (currentPractice, masterUser, currentUser, preferences) => ({
    currentPractice,
    masterUser: withAge(masterUser ?? currentUser),
    currentUser: withAge(currentUser),
    config: configOf(preferences),
  }),
);
