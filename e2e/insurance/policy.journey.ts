import type { Page } from '@playwright/test';
import type { TestPractice } from '../../practice/test-switches/client';
import { expect, test } from '../harness/journey';
import { agreeToAll } from '../steps/agreements';
import { CHILD_BIRTH_YEAR, describeChild, openMyAccount, textField } from '../steps/enrollment';
import { FAILED_REQUEST, holdRequest } from '../steps/faults';
import {
  chooseInsurer,
  correctNumber,
  fillPolicy,
  GOOD_NUMBER,
  givePolicy,
  openInsurance,
  POLICY,
  REFUSED_NUMBER,
  sendPolicy,
  TAKES_INSURANCE,
  VALIDATED,
} from '../steps/insurance';
import { pressBrowserBack, waitForSlideEnd } from '../steps/navigation';
import {
  beginRequest,
  choosePatient,
  chooseVisitType,
  giveReason,
  providerAction,
  resumeRequest,
} from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { closeToast, newestToast } from '../steps/toasts';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';

test('a request that needs valid insurance leads to the form and goes on afterwards', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { require_validated_insurance: true },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: { ...POLICY, policy_number: REFUSED_NUMBER } });
  const page = await openPhone(practice, { as: ann });
  await choosePatient(page);
  await providerAction(page).click();
  await expect(newestToast(page)).toContainText('Valid insurance is required to proceed.');
  await correctNumber(page);
  await beginRequest(page);
  await giveReason(page);
  await expect(shownPage(page, 'VisitConfirmationPage').getByTestId('visitPrice')).toContainText('$25.00');
});

test('a visit at another practice needs the policy that this one requires', async ({ platform, openPhone }) => {
  const partner = await platform.makePractice({
    name: 'Birch Lane Clinic',
    preferences: { require_validated_insurance: true, tags: [{ label: 'Dermatology', priority: 1, display: true }] },
    people: { lee: { role: 'physician' } },
    visitTypes: { mole: { name: 'Mole Check' } },
  });
  const home = await platform.makePractice({
    preferences: { ...TAKES_INSURANCE, accessible_practices: [partner.handle] },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const { ann } = home.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: { no_insurance: true } });
  const page = await openPhone(home, { as: ann, link: 'ombrix://navigate?flow=practiceOrgs' });
  const search = shownPage(page, 'SelectPracticePage');
  await search.getByText('Dermatology', { exact: true }).click();
  await search.getByRole('group', { name: partner.name }).getByRole('button').click();
  const consent = shownPage(page, 'PracticeConfirmPage');
  await agreeToAll(consent);
  await consent.getByRole('button', { name: 'Continue' }).click();
  await chooseVisitType(page, 'Mole Check');
  await providerAction(page).click();
  await giveReason(page);

  await expect(newestToast(page)).toContainText('Valid insurance is required to proceed.');
  const insurance = shownPage(page, 'InsurancePage');
  await insurance.getByLabel('Insurance Company').fill('Cedar');
  await expect(insurance.getByRole('option')).toHaveText(['Cedar Care']);
  await givePolicy(page);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  await resumeRequest(page);
  await expect(shownPage(page, 'VisitConfirmationPage').getByTestId('visitPrice')).toContainText('$25.00');
});

test('a new child gets a policy of its own while a request for the guarantor is open', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: TAKES_INSURANCE,
    people: { ann: {}, kid: { guarantor: 'ann' }, doc: { role: 'physician' } },
  });
  const { ann, kid } = practice.people;
  const policies = { [ann.healthDocumentID]: POLICY, [kid.healthDocumentID]: { ...POLICY, policy_number: 'KID-1' } };
  for (const [id, insurance] of Object.entries(policies)) await platform.writeDocument(id, { insurance });
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: ann.fullName });

  await (await openMyAccount(page)).getByRole('button', { name: 'Add Dependent' }).click();
  const { birthday, save } = await describeChild(page, 'Theo');
  await birthday.fill(`03/09/${CHILD_BIRTH_YEAR}`);
  await save.click();
  await shownPage(page, 'AddInsuranceQuestionPage').getByRole('radio', { name: 'Yes' }).click();

  const form = shownPage(page, 'InsurancePage');
  await expect(form).toContainText("Enter Theo Sample's Insurance Information");
  await expect(form.getByLabel('Insurance Company')).toHaveValue('');
  await givePolicy(page, 'THEO-1');
  await expect(form).toBeHidden();

  const theo = (await practice.storedUsers()).find(({ first_name }) => first_name === 'Theo');
  const numbers: unknown[] = [];
  for (const id of [ann.healthDocumentID, kid.healthDocumentID, String(theo?.vault_health_doc_id)]) {
    const { document } = await platform.readDocument(id);
    numbers.push(JSON.stringify(document).match(/"policy_number":"([^"]*)"/)?.[1]);
  }
  expect(numbers).toEqual([GOOD_NUMBER, 'KID-1', 'THEO-1']);
});

for (const [way, goOn] of [
  ['Enter', (page) => page.keyboard.press('Enter')],
  ['"Continue"', sendPolicy],
] satisfies [string, (page: Page) => Promise<void>][]) {
  test(`an insurer that is typed in full and followed by ${way} is chosen`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ preferences: TAKES_INSURANCE, people: { ann: {} } });
    const { ann } = practice.people;
    await platform.writeDocument(ann.healthDocumentID, { insurance: { no_insurance: true } });
    const page = await openPhone(practice, { as: ann });
    const form = await openInsurance(page);
    await waitForSlideEnd(page);
    const insurer = form.getByRole('textbox', { name: 'Insurance Company' });
    await insurer.fill('cedar care ');
    await goOn(page);
    await expect(insurer).toHaveValue('Cedar Care');
    await fillPolicy(form);
    await sendPolicy(page);
    await expect(page.getByText('Successfully updated information!')).toBeVisible();
  });
}

test("a policy holder's new surname leads to the form, also from the page before and by the back button", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ preferences: TAKES_INSURANCE, people: { ann: {} } });
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: POLICY });
  const page = await openPhone(practice, { as: ann });
  const account = await openMyAccount(page);
  await textField(account, 'Last Name').fill('Rivers');
  const held = await holdRequest(page, 'current_user/*');
  await account.getByRole('button', { name: 'Update' }).click();
  const release = await held();
  await pressBrowserBack(page);
  await expect(account).toBeHidden();
  await release();
  const notice = page.getByRole('alertdialog');
  await expect(notice).toContainText("Please re-verify your insurance with the most recent changes to Ann's");
  await page.keyboard.press('Escape');

  const form = shownPage(page, 'InsurancePage');
  await expect(form.getByLabel('ID Number')).toHaveValue(GOOD_NUMBER);
  await form.getByRole('checkbox').check();
  await sendPolicy(page);
  await expect(page.getByText('Successfully updated information!')).toBeVisible();
  const lookup = (await practice.requests()).findLast(({ path }) => path.endsWith('/insurance_validations'));
  expect(lookup?.body.insurance).toMatchObject({ policy_holder_last_name: 'Rivers' });
});

test('a provider reads the policy of the patient, and changes nothing', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: TAKES_INSURANCE,
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { past: { state: 'completed', patient: 'ann' } },
  });
  const { ann, doc } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: POLICY });
  const stored = await platform.readDocument(ann.healthDocumentID);
  const page = await openPhone(practice, { as: doc });
  await tapVisit(visitRows(await openVisitHistory(page), 'Ann'));
  await shownPage(page, 'VisitSummaryPage').getByRole('button', { name: 'Insurance' }).click();

  const review = shownPage(page, 'ReviewInsuranceInformationPage');
  await expect(review).toContainText(ann.fullName);
  await expect(review.getByLabel('Insurance Company')).toHaveValue('Cedar Care');
  await expect(review.getByLabel('ID Number')).toHaveValue(GOOD_NUMBER);
  await review.getByRole('button', { name: 'Continue' }).click();
  await expect(shownPage(page, 'VisitSummaryPage')).toBeVisible();
  expect(await platform.readDocument(ann.healthDocumentID)).toEqual(stored);
  expect((await practice.requests()).filter(({ path }) => path.endsWith('/create_practice_terms'))).toEqual([]);
});

test('whatever fails is told, and what was typed can be sent again', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ preferences: TAKES_INSURANCE, people: { ann: {} } });
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: { no_insurance: true } });
  const page = await openPhone(practice, { as: ann });
  const said: string[] = [];
  page.on('console', (message) => said.push(message.text()));
  const form = await openInsurance(page);
  await chooseInsurer(form, 'Cedar Care');
  await fillPolicy(form);
  for (const route of ['PATCH /documents/*', 'POST /create_practice_terms', 'POST /insurance_validations']) {
    await practice.failNext(route, { times: 10 });
    await sendPolicy(page);
    await expect(newestToast(page), route).toContainText('Error while trying to');
    await closeToast(page);
    await expect(page.getByTestId('toast')).toHaveCount(0);
    await expect(form.getByLabel('ID Number')).toHaveValue(GOOD_NUMBER);
    await practice.clearFaults();
  }
  await form.getByLabel('ID Number').fill(REFUSED_NUMBER);
  await sendPolicy(page);
  await expect(newestToast(page)).toContainText('Insurance not verified (2 attempts remaining)');
  await form.getByLabel('ID Number').fill(GOOD_NUMBER);
  await sendPolicy(page);
  await expect(page.getByText('Successfully updated information!')).toBeVisible();
  expect((await platform.readDocument(ann.healthDocumentID)).document).toMatchObject({
    insurance: { policy_number: GOOD_NUMBER },
  });
  expect([...said, JSON.stringify(await practice.analytics())].join()).not.toContain(GOOD_NUMBER);
});

for (const [name, prepare] of [
  [
    'whose check failed',
    async ({ practice, page }) => {
      await practice.failNext('POST /insurance_validations', { times: 10 });
      await sendPolicy(page);
      await expect(newestToast(page)).toContainText('Error while trying to validate');
      await practice.clearFaults();
    },
  ],
  [
    'whose page was left while it was saved',
    async ({ practice, page }) => {
      await practice.failNext('PATCH /documents/*', { delay: 3000 });
      await sendPolicy(page);
      await page.getByRole('link', { name: 'Back' }).click();
      const isChecked = async () =>
        (await practice.requests()).some(({ path }) => path.endsWith('/insurance_validations'));
      await expect.poll(isChecked).toBe(true);
    },
  ],
] satisfies [string, (place: { practice: TestPractice; page: Page }) => Promise<void>][]) {
  test(`a policy ${name} is not taken for the one that was verified before`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST);
    const practice = await platform.makePractice({
      preferences: { ...TAKES_INSURANCE, require_validated_insurance: true },
      people: { ann: { extras: VALIDATED }, doc: { role: 'physician' } },
    });
    const { ann } = practice.people;
    await platform.writeDocument(ann.healthDocumentID, { insurance: POLICY });
    const page = await openPhone(practice, { as: ann });
    const form = await openInsurance(page);
    await form.getByLabel('ID Number').fill(REFUSED_NUMBER);
    await form.getByRole('checkbox').check();
    await prepare({ practice, page });

    await page.reload();
    await choosePatient(page);
    await providerAction(page).click();
    await expect(newestToast(page)).toContainText('Valid insurance is required to proceed.');
  });
}
