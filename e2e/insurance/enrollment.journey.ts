import type { Page } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import { expect, test } from '../harness/journey';
import { fillPersonalInfo } from '../steps/enrollment';
import { spinners } from '../steps/faults';
import {
  correctNumber,
  GOOD_NUMBER,
  givePolicy,
  openInsurance,
  REFUSED_NUMBER,
  sendPolicy,
  TAKES_INSURANCE,
} from '../steps/insurance';
import { waitForSlideEnd } from '../steps/navigation';
import { beginRequest, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

const PLAN = {
  preferences: TAKES_INSURANCE,
  people: { rosa: { stage: 'registered' }, doc: { role: 'physician' } },
} as const;

async function enrollUpToInsurance(page: Page): Promise<void> {
  await (await fillPersonalInfo(page)).getByRole('button', { name: 'Continue' }).click();
  await shownPage(page, 'UserAvatarPage').getByRole('button', { name: 'Skip' }).click();
}

const answer = (page: Page, word: 'Yes' | 'No') =>
  shownPage(page, 'AddInsuranceQuestionPage').getByRole('radio', { name: word }).click();

const finishEnrollment = (page: Page) =>
  shownPage(page, 'EnrollmentSuccessPage').getByRole('button', { name: 'Continue' }).click();

test('a new patient gives a policy, and the next visit has the insured price', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(PLAN);
  const { rosa } = practice.people;
  const page = await openPhone(practice, { as: rosa });
  await enrollUpToInsurance(page);
  await answer(page, 'Yes');
  await givePolicy(page);
  await finishEnrollment(page);

  expect((await platform.readDocument(rosa.healthDocumentID)).document).toMatchObject({
    insurance: {
      no_insurance: false,
      trading_partner_name: 'Cedar Care',
      relationship_to_patient: 'self',
      policy_holder_last_name: 'Quinn',
      policy_holder_dob: '02/01/1990',
      policy_number: GOOD_NUMBER,
    },
  });
  const agreements = (await practice.requests()).filter(({ path }) => path.endsWith('/create_practice_terms'));
  expect(agreements.map(({ body }) => body.terms_content)).toEqual([
    'I allow Maple Street Clinic to bill my insurance.',
  ]);
  expect(JSON.stringify(await practice.analytics())).not.toContain(GOOD_NUMBER);

  await beginRequest(page);
  await giveReason(page);
  await expect(shownPage(page, 'VisitConfirmationPage').getByTestId('visitPrice')).toContainText('$25.00');
});

test('Back from the question leads to the last page that was shown', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(PLAN);
  const page = await openPhone(practice, { as: practice.people.rosa });
  await enrollUpToInsurance(page);
  await expect(shownPage(page, 'AddInsuranceQuestionPage')).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(shownPage(page, 'UserAvatarPage')).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
});

test('a patient who said no adds a policy from the menu and finds it after a reload', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice(PLAN);
  const { rosa } = practice.people;
  const page = await openPhone(practice, { as: rosa });
  await enrollUpToInsurance(page);
  await answer(page, 'No');
  await finishEnrollment(page);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  const readPolicy = async () => (await platform.readDocument(rosa.healthDocumentID)).document;
  expect(await readPolicy()).toMatchObject({ insurance: { no_insurance: true } });

  await openInsurance(page);
  await givePolicy(page);
  await expect(page.getByText('Successfully updated information!')).toBeVisible();
  expect(await readPolicy()).toMatchObject({ insurance: { no_insurance: false, policy_number: GOOD_NUMBER } });

  await page.reload();
  await expect((await openInsurance(page)).getByLabel('ID Number')).toHaveValue(GOOD_NUMBER);
});

test('who declines insurance sees that the next page is on its way', async ({ platform, openPhone }) => {
  const people = { ann: {}, doc: { role: 'physician' } } as const;
  const practice = await platform.makePractice({ preferences: TAKES_INSURANCE, people });
  const link = 'ombrix://navigate?flow=enrollment&page=AddInsuranceQuestionPage';
  const page = await openPhone(practice, { as: practice.people.ann, link });
  await shownPage(page, 'AddInsuranceQuestionPage').waitFor();
  await waitForSlideEnd(page);
  // Nothing else is left to ask, so the home page comes next, and loads these.
  const released = createResolvable();
  await page.route('**/visits_for_patient*', (route) => released.then(() => route.continue()));
  const written = page.waitForResponse(/\/documents\//);
  await answer(page, 'No');
  await written;
  // By then the spinner of the writing is gone.
  await page.waitForTimeout(500);
  expect(await spinners(page).count()).toBe(1);
  released.resolve();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

test('a refused number is corrected from the summary', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(PLAN);
  const page = await openPhone(practice, { as: practice.people.rosa });
  await enrollUpToInsurance(page);
  await answer(page, 'Yes');
  await givePolicy(page, REFUSED_NUMBER);
  await expect(newestToast(page)).toContainText('Insurance not verified (2 attempts remaining).');
  await correctNumber(page);
  await finishEnrollment(page);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

test('after the last refusal a patient goes on without insurance', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(PLAN);
  const page = await openPhone(practice, { as: practice.people.rosa });
  await enrollUpToInsurance(page);
  await answer(page, 'Yes');
  await givePolicy(page, REFUSED_NUMBER);
  const insurance = shownPage(page, 'InsurancePage');
  for (const left of [2, 1]) {
    await expect(page.getByText(`(${left} attempts remaining)`)).toBeVisible();
    await insurance.getByRole('button', { name: 'Submit' }).click();
  }
  await expect(insurance).toContainText('Would you like to continue without insurance?');
  await sendPolicy(page);
  await finishEnrollment(page);

  const requests = await practice.requests();
  expect(requests.filter(({ path }) => path.endsWith('/insurance_validations'))).toHaveLength(3);
  expect(requests.findLast(({ path }) => path.endsWith('/create_practice_terms'))?.body.terms_content).toBe(
    'Would you like to continue without insurance? [patient selected "Continue"]',
  );
});
