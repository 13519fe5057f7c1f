import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { openMenu } from '../steps/navigation';
import { closeToast, newestToast } from '../steps/toasts';
import { chooseTemplate, openChart, openSummary } from './clinic';

test('a provider charts, leaves at once, finds all of it again and signs', async ({ platform, openPhone }) => {
  const { phone, summary, readDocument } = await openSummary(platform, openPhone);
  let chart = await openChart(phone);
  await expect(chart.getByLabel('Chief Complaint')).toHaveValue('Cough');
  await chart.getByLabel('Chief Complaint').fill('Cough at night');
  await chooseTemplate(chart, 0, 'Cold');
  await expect(chart.getByLabel('History')).toHaveValue('Runny nose.');
  await chart.getByLabel('History').press('End');
  await chart.getByLabel('History').pressSequentially(' For 3 days');
  await phone.getByTestId('back').click();

  await expect(summary).toBeVisible();
  await expect
    .poll(readDocument)
    .toMatchObject({ reason: { response: 'Cough at night' }, chart: [{ value: 'Runny nose. For 3 days' }] });
  chart = await openChart(phone);
  await expect(chart.getByLabel('Chief Complaint')).toHaveValue('Cough at night');
  await expect(chart.getByLabel('History')).toHaveValue('Runny nose. For 3 days');

  await chart.getByRole('button', { name: 'Sign Notes' }).click();
  await phone.getByRole('alertdialog', { name: 'Sign Notes' }).getByRole('button', { name: 'Yes' }).click();
  await expect(summary.getByRole('button', { name: 'Chart' })).toContainText('Completed');
});

test('a form template takes only the own signature, and its note can be changed and deleted', async ({
  platform,
  openPhone,
}) => {
  const { phone, readDocument } = await openSummary(platform, openPhone);
  const chart = await openChart(phone);
  const note = chart.getByLabel('Procedure note');
  const form = chart.getByTestId('chartTemplate');
  await chooseTemplate(chart, 1, 'Procedure');
  await form.getByRole('radio', { name: 'Given' }).click();
  await form.getByLabel('Signature').fill('<b>Maya</b>');
  await expect(form.frameLocator('iframe').getByText('Signed: <b>Maya</b>')).toBeVisible();
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(newestToast(phone)).toContainText('Signature must exactly match your name: "Maya Okafor"');

  await form.getByLabel('Signature').fill('maya okafor');
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(note).toHaveValue(/^Consent: Given\. Remarks: \(not fulfilled\)\. Signed by maya okafor\n/);

  await chart.getByRole('button', { name: 'Edit' }).click();
  await expect(form.getByRole('radio', { name: 'Given' })).toBeChecked();
  await form.getByLabel('Remarks').fill('Left arm');
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(note).toHaveValue(/Remarks: Left arm/);

  await chart.getByRole('button', { name: 'Edit' }).click();
  await phone.getByTestId('back').click();
  await expect(note).toBeVisible();
  await chart.getByRole('button', { name: 'Edit' }).click();
  await form.getByRole('button', { name: 'Delete' }).click();
  await phone.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await expect(note).toHaveValue('');
  expect(await readDocument()).toMatchObject({ chart: [] });
});

test('a trigger sends the words just typed, after a warning, and no key', async ({ platform, openPhone }) => {
  const { practice, phone } = await openSummary(platform, openPhone);
  const chart = await openChart(phone);
  await chart.getByLabel('History').fill('Since May');
  await chart.getByRole('button', { name: 'Send to records' }).click();
  const warning = phone.getByRole('alertdialog');
  await expect(warning).toContainText('submit PHI to a destination (records.test)');
  await warning.getByRole('button', { name: 'Continue' }).click();
  await expect(phone.getByText('Info has been sent to records.test.')).toBeVisible();

  const received = (await practice.requests()).filter(({ path }) => path === '/records-system');
  expect(received).toMatchObject([
    { body: { patient: practice.people.ann.fullName, notes: [{ label: 'History', value: 'Since May' }] } },
  ]);
  expect(received[0]?.body).not.toHaveProperty('stolen');
  expect(received[0]?.headers).not.toHaveProperty('practice-id');
});

test('a vault out of reach is told of, and gets the notes later, whichever page is shown', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const { practice, phone, summary, readDocument } = await openSummary(platform, openPhone);
  const chart = await openChart(phone);
  await practice.failNext('PATCH /documents/*', { times: 100 });
  await chart.getByLabel('History').fill('Since May');
  await expect(chart.getByRole('alert')).toContainText('Your notes are not saved yet', { timeout: 15_000 });
  await chart.getByLabel('History').fill('Since May, worse');
  await phone.getByTestId('back').click();
  await expect(summary).toBeVisible();
  await expect(newestToast(phone)).toContainText('Your notes are not saved yet');
  await closeToast(phone);

  await openMenu(phone);
  await phone.getByRole('button', { name: 'Logout' }).click();
  const question = phone.getByRole('alertdialog', { name: 'Logout' });
  await expect(question).toContainText('Some of what you wrote is not saved yet');
  await question.getByRole('button', { name: 'No' }).click();
  await practice.clearFaults();
  await expect.poll(readDocument, { timeout: 45_000 }).toMatchObject({ chart: [{ value: 'Since May, worse' }] });
});
