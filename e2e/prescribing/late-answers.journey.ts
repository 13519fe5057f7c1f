import type { Page, Request } from '@playwright/test';
import type { TestPractice } from '../../practice/test-switches/client';
import { expect, test } from '../harness/journey';
import { chooseOption } from '../steps/enrollment';
import { answerWithHTML, FAILED_REQUEST, loseAnswer, OUTCOME_UNKNOWN, refuseOnceLeft } from '../steps/faults';
import { shownPage } from '../steps/sign-in';
import { closeToast } from '../steps/toasts';
import { openPrescribing, prescribeTablets } from './clinic';

test.beforeEach(({ provokes }) => provokes(FAILED_REQUEST));

async function openQuestion(phone: Page) {
  await phone.getByRole('button', { name: 'Submit all prescriptions' }).click();
  return phone.getByRole('alertdialog', { name: 'Submit All Prescriptions' });
}

const slowDown = (practice: TestPractice, route: string) => practice.failNext(route, { delay: 4000 });
const goBack = (phone: Page) => phone.getByRole('link', { name: 'Back' }).click();

for (const [name, fault] of [
  ['is lost', loseAnswer],
  ['is a page', (route) => route.fetch().then(() => answerWithHTML(route))],
  ['comes after Back', undefined],
] satisfies [string, typeof loseAnswer | undefined][]) {
  test(`the changed dose is the one that is confirmed and goes out, when its answer ${name}`, async ({
    platform,
    openPhone,
  }) => {
    const { practice, phone, summary, form, readStored } = await openPrescribing(platform, openPhone);
    await prescribeTablets(phone, 'Lisinopril', '5 mg');
    await expect(summary).toContainText('Dispense 60');
    await summary.getByRole('button', { name: /Edit: Lisinopril/ }).click();
    await chooseOption(form, 'Strength', '20 mg');
    await form.getByLabel('Dose').fill('2');
    if (fault) await phone.route('**/save_prescription', fault);
    else await slowDown(practice, 'POST /save_prescription');
    const isSent = phone.waitForRequest(/save_prescription/);
    await form.getByRole('button', { name: 'Save' }).click();
    await isSent;
    if (!fault) await goBack(phone);

    const question = await openQuestion(phone);
    await expect(question).toContainText('Lisinopril tablet 20 mg');
    await expect(question).toContainText('Dispense 120');
    await question.getByRole('button', { name: 'Yes' }).click();
    await expect(summary.getByRole('button', { name: 'Continue' })).toBeVisible();
    expect(await readStored()).toMatchObject([{ strength: '20 mg', quantity: 120, status: 'eRxSent' }]);
  });
}

test('what is still being written or deleted is neither written again nor sent', async ({ platform, openPhone }) => {
  const { practice, phone, summary, form, readStored } = await openPrescribing(platform, openPhone);
  const expectBusy = async () => {
    await expect(summary.getByRole('progressbar')).toBeVisible();
    await expect(summary.getByTestId('addPrescription')).toBeDisabled();
    await expect(summary.getByTestId('submitAllPrescription')).toBeDisabled();
  };
  await slowDown(practice, 'POST /prescriptions');
  await prescribeTablets(phone, 'Lisinopril', '5 mg');
  await goBack(phone);
  await expectBusy();
  await expect(summary).toContainText('Lisinopril tablet 5 mg');

  await prescribeTablets(phone, 'Cetirizine', '10 mg');
  await summary.getByRole('button', { name: /Edit: Lisinopril/ }).click();
  await slowDown(practice, 'POST /delete_prescription');
  await form.getByRole('button', { name: 'Delete' }).click();
  await phone.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await goBack(phone);
  await expectBusy();
  await (await openQuestion(phone)).getByRole('button', { name: 'Yes' }).click();
  await expect(summary.getByRole('button', { name: 'Continue' })).toBeVisible();
  expect(await readStored()).toMatchObject([{ drug_name: 'Cetirizine tablet', status: 'eRxSent' }]);
});

test('a drug that was not saved is named until that drug is saved', async ({ platform, openPhone }) => {
  const { phone, summary } = await openPrescribing(platform, openPhone);
  const notice = phone.getByRole('alert').filter({ hasText: 'Lisinopril tablet: ' });
  await refuseOnceLeft(phone, 'EditPrescriptionPage', 'prescriptions');
  await prescribeTablets(phone, 'Lisinopril', '5 mg');
  await goBack(phone);
  await expect(notice).toContainText('Not now.');
  await prescribeTablets(phone, 'Cetirizine', '10 mg');
  await expect(summary).toContainText('Cetirizine tablet 10 mg');
  await expect(notice).toBeVisible();
  await prescribeTablets(phone, 'Lisinopril', '10 mg');
  await expect(summary).toContainText('Lisinopril tablet 10 mg');
  await expect(notice).toHaveCount(0);
});

test('what was not kept of a prescription is read on the next pages, until it is closed', async ({
  platform,
  openPhone,
}) => {
  const { practice, phone, summary } = await openPrescribing(platform, openPhone);
  await practice.failNext('PATCH /documents/*', { status: 422, body: { error: 'Too many notes' } });
  await prescribeTablets(phone, 'Lisinopril', '5 mg');
  await expect(summary).toContainText('Dispense 60');
  const loss = phone.getByRole('alert').filter({ hasText: 'its frequency and dose were not' });
  await expect(loss).toBeVisible();
  await goBack(phone);
  await expect(shownPage(phone, 'VisitSummaryPage')).toBeVisible();
  await expect(loss).toBeVisible();
  await closeToast(phone);
  await expect(loss).toBeHidden();
});

test('whoever leaves the form after a lost answer and comes back corrects that one, and prescribes no second', async ({
  platform,
  openPhone,
}) => {
  const { phone, summary, readStored } = await openPrescribing(platform, openPhone);
  const requests = /\/prescriptions(\?|$)/;
  const sent: Request[] = [];
  await phone.route(requests, (route) => {
    if (route.request().method() === 'POST') sent.push(route.request());
    return route.abort();
  });
  await prescribeTablets(phone, 'Lisinopril', '5 mg');
  await expect(phone.getByText(OUTCOME_UNKNOWN)).toBeVisible();
  await goBack(phone);
  await phone.unroute(requests);
  await summary.getByRole('button', { name: 'Try Again' }).click();
  await expect(summary.getByTestId('addPrescription')).toBeEnabled();
  // Only now the server is done.
  for (const request of sent) await phone.request.fetch(request);

  await prescribeTablets(phone, 'Lisinopril', '10 mg');
  await expect(summary).toContainText('Lisinopril tablet 10 mg');
  expect(await readStored()).toMatchObject([{ strength: '10 mg' }]);
});

test('a dose that was changed on a second phone is shown before it goes out', async ({ platform, openPhone }) => {
  const { phone, summary, openSummary, readStored } = await openPrescribing(platform, openPhone);
  await prescribeTablets(phone, 'Lisinopril', '5 mg');
  await expect(summary).toContainText('Dispense 60');
  const second = await openSummary();
  const changeDose = async (dose: string, amount: string) => {
    await second.summary.getByRole('button', { name: /Edit: Lisinopril/ }).click();
    await second.form.getByLabel('Dose').fill(dose);
    await second.form.getByRole('button', { name: 'Save' }).click();
    await expect(second.summary).toContainText(`Dispense ${amount}`);
  };
  await changeDose('2', '120');
  const question = await openQuestion(phone);
  await expect(question).toContainText('Dispense 120');
  await expect(question).toContainText('Use 2 Tablets twice a day.');
  await changeDose('3', '180');
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(question).toContainText('changed on another device');
  await expect(question).toContainText('Dispense 180');
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(summary.getByRole('button', { name: 'Continue' })).toBeVisible();
  expect(await readStored()).toMatchObject([{ quantity: 180, status: 'eRxSent' }]);
});

test('a form that is open when a second phone sends the prescription shows what was sent', async ({
  platform,
  openPhone,
}) => {
  const { phone, summary, form, openSummary, readStored } = await openPrescribing(platform, openPhone);
  await prescribeTablets(phone, 'Lisinopril', '5 mg');
  const second = await openSummary();
  await summary.getByRole('button', { name: /Edit: Lisinopril/ }).click();
  await form.getByLabel('Dose').fill('4');
  await expect(form.getByLabel('Dispense')).toHaveValue('240');
  await (await openQuestion(second.phone)).getByRole('button', { name: 'Yes' }).click();
  await expect(second.summary.getByRole('button', { name: 'Continue' })).toBeVisible();

  await form.getByRole('button', { name: 'Save' }).click();
  await expect(phone.getByRole('alert')).toContainText('already been sent');
  await expect(form.getByLabel('Dispense')).toHaveValue('60');
  await expect(form.getByLabel('Directions to patient')).toHaveValue('Use 1 Tablet twice a day.');
  await expect(form.getByLabel('Refills')).toBeDisabled();
  expect(await readStored()).toMatchObject([{ quantity: 60, status: 'eRxSent' }]);
});
