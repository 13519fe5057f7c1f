import { expect, type Page } from '@playwright/test';
import type { PageName } from '#/component/route-names';
import { waitForSlideEnd } from './navigation';
import { shownPage } from './sign-in';

/** Preferences of a practice that asks for all of the health history and for a pharmacy. */
export const FULL_HISTORY = {
  require_health_record: ['allergies', 'medications', 'conditions', 'procedures', 'family_history', 'questions'],
  eprescribe: true,
};

export type Question = Extract<PageName, `${string}QuestionPage`>;

export const QUESTIONS_AFTER_ALLERGIES: Question[] = [
  'MedicationAllergiesQuestionPage',
  'MedicalConditionsQuestionPage',
  'FamilyHistoryQuestionPage',
  'MedicationsQuestionPage',
  'ProceduresQuestionPage',
];

export async function answer(page: Page, question: Question, word: 'Yes' | 'No'): Promise<void> {
  const choice = shownPage(page, question).getByRole('radio', { name: word });
  await expect(choice).toBeVisible();
  // A page that is still sliding in takes no answer.
  await waitForSlideEnd(page);
  await choice.click();
}

export async function fillQuestionnaire(page: Page): Promise<void> {
  const form = shownPage(page, 'MiscQuestionsPage');
  await form.getByRole('radio', { name: 'No' }).first().click();
  await form.getByRole('radio', { name: 'Yes' }).last().click();
  await form.getByRole('textbox').fill('Daily');
  await form.getByRole('button', { name: 'Continue' }).click();
}

/** All that a practice may ask for, with nothing to list. */
export async function giveHistoryAndPharmacy(page: Page): Promise<void> {
  for (const question of ['GeneralAllergiesQuestionPage', ...QUESTIONS_AFTER_ALLERGIES] as const)
    await answer(page, question, 'No');
  await fillQuestionnaire(page);
  await shownPage(page, 'PharmacySearchPage').getByRole('button', { name: 'Skip' }).click();
}

export async function searchZip(page: Page, zip: string): Promise<void> {
  const field = shownPage(page, 'PharmacySearchPage').getByRole('textbox', { name: 'ZIP Code' });
  await field.fill(zip);
  await field.press('Enter');
}

export async function choosePharmacy(page: Page, name: string): Promise<void> {
  await shownPage(page, 'PharmacySearchPage').getByRole('button', { name }).click();
  await page.getByRole('alertdialog', { name: 'Change Pharmacy' }).getByRole('button', { name: 'Yes' }).click();
}
