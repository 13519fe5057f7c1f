import { buildTestQuestionnaire } from '#/devtools/fixtures/test-questionnaires';
import type { Area, Platform } from '../area';
import type { User } from '../data/user';
import { formerPatients } from '../users/seed';
import { toStoredText, vaultOf } from '../vault/vaults';

type Lists = Partial<
  Record<
    'allergies_general' | 'allergies_medications' | 'medications' | 'conditions' | 'procedures' | 'family_history',
    string[]
  >
>;

/** What an enrolled person has told already, by first name. All else was answered with a no. */
const TOLD: Record<string, Lists> = {
  Grace: {
    allergies_medications: ['penicillin'],
    medications: ['lisinopril'],
    conditions: ['high blood pressure'],
    family_history: ['heart disease', 'diabetes'],
  },
  Oliver: { allergies_general: ['peanuts', 'pollen'], conditions: ['asthma'] },
  Maya: { procedures: ['tonsillectomy'] },
};

const NONE = ['none'];
const ANSWERS = ['No', 'No', 'Twice a week'];

function tellHistory(platform: Platform, user: User): void {
  const questions = (buildTestQuestionnaire('').questions ?? []).map((question, index) => ({
    ...question,
    value: ANSWERS[index],
  }));
  const phh = {
    allergies_general: NONE,
    allergies_medications: NONE,
    medications: NONE,
    conditions: NONE,
    procedures: NONE,
    family_history: NONE,
    ...TOLD[user.first_name],
    questions,
  };
  vaultOf(platform, user).documents.set(user.vault_health_doc_id, toStoredText({ phh }));
}

/** Histories lie in people's vaults, so there is nothing here but what the demo's people have told. */
export const healthHistoryArea: Area = {
  seed(platform) {
    for (const person of formerPatients(platform)) tellHistory(platform, person);
  },
};
