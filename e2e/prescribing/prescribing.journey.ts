import { expect, test } from '../harness/journey';
import { chooseOption } from '../steps/enrollment';
import { choosePharmacy } from '../steps/health-history';
import { waitForSlideEnd } from '../steps/navigation';
import { shownPage, signIn } from '../steps/sign-in';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';
import { addPrescription, chooseMedication, openPrescribing, prescribeTablets } from './clinic';

test('a medication is written, kept as a favourite and written again from that', async ({ platform, openPhone }) => {
  const { practice, phone, summary, form, readStored, readDocument } = await openPrescribing(platform, openPhone);
  await addPrescription(phone, 'Medication');
  await expect(form).toContainText(practice.people.ann.fullName);
  await chooseMedication(form, 'Ibuprofen', '600 mg');
  await chooseOption(form, 'Frequency', 'Twice a day');
  await form.getByLabel('Dose').fill('1');
  await form.getByLabel('Duration').fill('10');
  await expect(form.getByLabel('Dispense')).toHaveValue('20');
  await expect(form.getByLabel('Directions to patient')).toHaveValue('Use 1 Tablet twice a day.');
  await form.getByRole('checkbox', { name: 'Favorite medications' }).click();
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(summary).toContainText('Ibuprofen tablet 600 mg');

  await addPrescription(phone, 'Medication');
  await form.getByRole('button', { name: 'Favorite medications' }).click();
  await form.getByRole('option', { name: 'Ibuprofen tablet 600 mg' }).click();
  await expect(form.getByLabel('Dispense')).toHaveValue('20');
  await form.getByLabel('Dose').fill('0.5');
  await expect(form.getByLabel('Dispense')).toHaveValue('10');
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(summary).toContainText('Dispense 10, Refill 0');

  const [first, second] = await readStored();
  expect([first, second]).toMatchObject([
    { drug_name: 'Ibuprofen tablet', strength: '600 mg', quantity: 20, days_supply: 10 },
    { strength: '600 mg', quantity: 10, instructions: 'Use 0.5 Tablets twice a day.' },
  ]);
  expect(await readDocument()).toMatchObject({
    prescriptions: [
      { id: first?.id, dose: 1 },
      { id: second?.id, dose: 0.5 },
    ],
  });
});

test('a supply is written, with nothing written before', async ({ platform, openPhone }) => {
  const { phone, summary, form, readStored } = await openPrescribing(platform, openPhone);
  await addPrescription(phone, 'Supply');
  await form.getByLabel('Name').fill('Wrist splint');
  await chooseOption(form, 'Type', 'Supply');
  await form.getByLabel('Dispense').fill('1');
  await chooseOption(form, 'Unit', 'Each');
  await form.getByLabel('Directions to patient').fill('Wear it at night.');
  await form.getByRole('button', { name: 'Save' }).click();
  const complaint = 'does not contain any controlled substances';
  await expect(phone.getByTestId('toast').filter({ hasText: complaint })).toBeVisible();
  await form.getByRole('checkbox', { name: /controlled substances/ }).click();
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(summary).toContainText('Wrist splint');

  expect(await readStored()).toMatchObject([
    { drug_name: 'Wrist splint', is_dme: true, dispense_unit: 'Each(s)', instructions: 'Wear it at night.' },
  ]);
});

test('one is reopened and changed, another deleted', async ({ platform, openPhone }) => {
  const { phone, summary, form, readStored } = await openPrescribing(platform, openPhone);
  for (const strength of ['5 mg', '10 mg']) {
    await addPrescription(phone, 'Medication');
    await chooseMedication(form, 'Cetirizine', strength);
    await chooseOption(form, 'Frequency', 'Every day');
    await form.getByLabel('Dose').fill('1');
    await form.getByLabel('Duration').fill('7');
    await form.getByLabel('Directions to patient').fill('One at breakfast, as we said.');
    await form.getByRole('button', { name: 'Save' }).click();
    await expect(summary).toContainText(strength);
  }

  await summary.getByRole('button', { name: 'Edit: Cetirizine tablet 5 mg' }).click();
  await expect(form.getByLabel('Directions to patient')).toHaveValue('One at breakfast, as we said.');
  await chooseOption(form, 'Strength', '10 mg');
  await form.getByLabel('Dose').fill('2');
  await expect(form.getByLabel('Dispense')).toHaveValue('14');
  await expect(form.getByLabel('Directions to patient')).toHaveValue('Use 2 Tablets every day.');
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(summary).toContainText('Dispense 14');
  await waitForSlideEnd(phone);
  await summary.getByRole('button', { name: 'Edit: Cetirizine tablet 10 mg' }).last().click();
  await form.getByRole('button', { name: 'Delete' }).click();
  await phone.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await expect(summary).toBeVisible();
  expect(await readStored()).toMatchObject([
    { strength: '10 mg', quantity: 14, instructions: 'Use 2 Tablets every day.' },
  ]);
});

test('what is submitted goes to the changed pharmacy as it was shown, and opens read-only', async ({
  platform,
  openPhone,
}) => {
  const { phone, summary, form, openSummary, readStored } = await openPrescribing(platform, openPhone);
  await summary.getByRole('button', { name: 'Edit: Pharmacy' }).click();
  await choosePharmacy(phone, 'Nob Hill');
  await expect(summary).toContainText('Nob Hill Pharmacy');
  await addPrescription(phone, 'Medication');
  await chooseMedication(form, 'Amoxicillin capsule', '500 mg');
  await chooseOption(form, 'Frequency', 'As needed');
  await form.getByLabel('Dispense').fill('12');
  await form.getByRole('button', { name: 'Save' }).click();

  await summary.getByRole('button', { name: 'Submit all prescriptions' }).click();
  const question = phone.getByRole('alertdialog', { name: 'Submit All Prescriptions' });
  await expect(question).toContainText('Amoxicillin capsule 500 mg');
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(summary.getByRole('button', { name: 'Continue' })).toBeVisible();
  expect(await readStored()).toMatchObject([
    {
      status: 'eRxSent',
      drug_name: 'Amoxicillin capsule',
      strength: '500 mg',
      quantity: 12,
      instructions: 'Use as needed.',
      pharmacy: { name: 'NOB HILL PHARM 0077' },
    },
  ]);

  // Opened again, the visit remembers its pharmacy.
  await expect((await openSummary()).summary).toContainText('Nob Hill Pharmacy');

  await summary.getByRole('button', { name: 'Amoxicillin' }).click();
  await expect(form).toContainText('- Submitted on');
  await expect(form.getByLabel('Dispense')).toBeDisabled();
  await expect(form.getByRole('button', { name: 'Save' })).toHaveCount(0);
});

test('what was typed before the session expired comes back for no other prescription', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/401/);
  const { practice, phone, summary, form } = await openPrescribing(platform, openPhone);
  const { ann, doc } = practice.people;
  for (const drug of ['Ibuprofen', 'Cetirizine']) {
    await prescribeTablets(phone, drug, drug === 'Ibuprofen' ? '600 mg' : '5 mg');
    await expect(summary).toContainText(drug);
  }
  const edit = (drug: string) => summary.getByRole('button', { name: `Edit: ${drug}` }).click();
  await edit('Ibuprofen');
  await form.getByLabel('Dose').fill('3');
  const save = form.getByRole('button', { name: 'Save' });
  await expect(save).toBeEnabled();
  await platform.endSessions(doc);
  await save.click();
  await expect(phone.getByText('Your session has expired')).toBeVisible();

  await signIn(phone, doc);
  await tapVisit(visitRows(await openVisitHistory(phone), ann.fullName));
  await shownPage(phone, 'VisitSummaryPage').getByRole('button', { name: 'ePrescribe' }).click();
  await edit('Cetirizine');
  await expect(form.getByLabel('Directions to patient')).toHaveValue('Use 1 Tablet twice a day.');
  await waitForSlideEnd(phone);
  await expect(form.getByLabel('Dose')).toHaveValue('1');
});
