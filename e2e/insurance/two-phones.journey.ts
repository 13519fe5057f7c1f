import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { openMyAccount, textField } from '../steps/enrollment';
import { FAILED_REQUEST, loseAnswer } from '../steps/faults';
import {
  GOOD_NUMBER,
  givePolicy,
  openInsurance,
  POLICY,
  REFUSED_NUMBER,
  sendPolicy,
  TAKES_INSURANCE,
} from '../steps/insurance';
import { waitForSlideEnd } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

const SPOUSES = {
  ...POLICY,
  relationship_to_patient: 'spouse',
  policy_holder_first_name: 'Bob',
  policy_holder_last_name: 'Stone',
  policy_holder_dob: '01/02/1980',
};

const PLAN = { preferences: TAKES_INSURANCE, people: { ann: {} } } as const;

const sayNo = (page: Page) => shownPage(page, 'AddInsuranceQuestionPage').getByRole('radio', { name: 'No' }).click();

async function loseNextAnswer(page: Page): Promise<void> {
  let isLost = false;
  await page.route('**/documents/*', (route) => {
    if (isLost || route.request().method() !== 'PATCH') return route.fallback();
    isLost = true;
    return loseAnswer(route);
  });
}

test('a "No" on the second phone leaves the policy that was entered on the first', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(PLAN);
  const { ann } = practice.people;
  const [first, second] = [await openPhone(practice, { as: ann }), await openPhone(practice, { as: ann })];
  await expect(shownPage(second, 'AddInsuranceQuestionPage')).toBeVisible();
  await shownPage(first, 'AddInsuranceQuestionPage').getByRole('radio', { name: 'Yes' }).click();
  await givePolicy(first);
  await expect(shownPage(first, 'InsurancePage')).toBeHidden();

  await sayNo(second);
  await expect(newestToast(second)).toContainText('There is insurance on file by now.');
  await expect(shownPage(second, 'AddInsuranceQuestionPage')).toBeHidden();
  const { document } = await platform.readDocument(ann.healthDocumentID);
  expect(document).toMatchObject({ insurance: { policy_number: GOOD_NUMBER } });
});

for (const outcome of ['was refused', 'had no answer'] as const) {
  test(`who has gone back from an own policy that ${outcome} can say "No"`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST);
    const practice = await platform.makePractice(PLAN);
    const { ann } = practice.people;
    const page = await openPhone(practice, { as: ann });
    await shownPage(page, 'AddInsuranceQuestionPage').getByRole('radio', { name: 'Yes' }).click();
    if (outcome === 'had no answer') await loseNextAnswer(page);
    await givePolicy(page, REFUSED_NUMBER);
    await expect(newestToast(page)).toContainText(outcome === 'was refused' ? 'Insurance not verified' : 'Error while');
    await page.getByRole('link', { name: 'Back' }).click();
    await waitForSlideEnd(page);
    await sayNo(page);
    await expect(shownPage(page, 'AddInsuranceQuestionPage')).toBeHidden();
    const { document } = await platform.readDocument(ann.healthDocumentID);
    expect(document).toMatchObject({ insurance: { no_insurance: true } });
  });
}

for (const [name, newer] of [
  [
    'of another insurer',
    { ...POLICY, trading_partner_id: null, trading_partner_name: 'Blue River', policy_number: 'B' },
  ],
  ['of the same insurer', { ...POLICY, policy_number: '7999999' }],
  ['of another holder', SPOUSES],
] as const) {
  test(`who corrects a policy reads of a newer one ${name}, and goes on with that`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice(PLAN);
    const { ann } = practice.people;
    await platform.writeDocument(ann.healthDocumentID, { insurance: POLICY });
    const page = await openPhone(practice, { as: ann });
    const form = await openInsurance(page);
    await form.getByLabel('ID Number').fill('7333333');
    await form.getByRole('checkbox').check();
    await platform.writeDocument(ann.healthDocumentID, { insurance: newer });
    await sendPolicy(page);

    await expect(newestToast(page)).toContainText('Meanwhile the insurance was changed on another device.');
    const stored = async () => (await platform.readDocument(ann.healthDocumentID)).document;
    expect(await stored()).toMatchObject({ insurance: newer });
    await expect(form.getByLabel('Insurance Company')).toHaveValue(newer.trading_partner_name);
    await expect(form.getByLabel('ID Number')).toHaveValue(newer.policy_number);

    await form.getByLabel('Group Number').fill('G-22');
    await form.getByRole('checkbox').check();
    await sendPolicy(page);
    await expect(page.getByText('Successfully updated information!')).toBeVisible();
    expect(await stored()).toMatchObject({ insurance: { ...newer, group_number: 'G-22' } });
  });
}

test("a new name doesn't get into a policy that has another holder by now", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(PLAN);
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: POLICY });
  const page = await openPhone(practice, { as: ann });
  const account = await openMyAccount(page);
  await textField(account, 'Last Name').fill('Rivers');
  await platform.writeDocument(ann.healthDocumentID, { insurance: SPOUSES });
  await account.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText('Successfully updated information!')).toBeVisible();
  expect((await platform.readDocument(ann.healthDocumentID)).document).toMatchObject({ insurance: SPOUSES });
});

for (const [name, isReopened, field, text] of [
  ['as it is', false, 'ID Number', '7111111'],
  ['with another number', false, 'ID Number', '7222222'],
  ['with the former number', false, 'ID Number', GOOD_NUMBER],
  ['with another number, by a form that was opened anew', true, 'ID Number', '7222222'],
  ['with the former group', false, 'Group Number', 'G-20'],
] as const) {
  test(`a policy whose save had no answer is sent again ${name}`, async ({ platform, openPhone, provokes }) => {
    provokes(FAILED_REQUEST);
    const practice = await platform.makePractice(PLAN);
    const { ann } = practice.people;
    await platform.writeDocument(ann.healthDocumentID, { insurance: POLICY });
    const page = await openPhone(practice, { as: ann });
    const form = await openInsurance(page);
    await form.getByLabel(field).fill('7111111');
    await form.getByRole('checkbox').check();
    await loseNextAnswer(page);
    await sendPolicy(page);
    await expect(newestToast(page)).toContainText('Error while trying to save');
    if (isReopened) {
      await page.getByRole('link', { name: 'Back' }).click();
      await waitForSlideEnd(page);
      await openInsurance(page);
    }

    await form.getByLabel(field).fill(text);
    await form.getByRole('checkbox').check();
    await sendPolicy(page);
    await expect(page.getByText('Successfully updated information!')).toBeVisible();
    const { document } = await platform.readDocument(ann.healthDocumentID);
    const name = field === 'ID Number' ? 'policy_number' : 'group_number';
    expect(document).toMatchObject({ insurance: { [name]: text } });
  });
}
