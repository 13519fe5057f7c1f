import { expect, test } from '../harness/journey';
import { goBack, openAccountArea, openAccountTab } from '../steps/account';
import { pressBrowserBack } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';

const PATIENT_TABS = [
  ['Personal Info', 'First Name'],
  ['Insurance', 'Insurance Company'],
  ['Allergies', 'Medication Allergies'],
  ['Medications', 'Medications: no answer yet'],
  ['Conditions', 'Known conditions: no answer yet'],
  ['Procedures', 'Procedures: no answer yet'],
  ['Family History', 'Family history: no answer yet'],
  ['Questionnaire', 'Do you use tobacco?'],
  ['Pharmacy', 'Alder Pharmacy'],
  ['Payment Method', 'Card Number'],
  ['Settings', 'UPDATE EMAIL'],
] as const;

test('a patient opens each part of the account area, and Back leads to its list', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: {
      require_credit_card: 'always',
      eprescribe: true,
      accept_manual_insurance: true,
      require_health_record: ['allergies', 'medications', 'conditions', 'procedures', 'family_history', 'questions'],
    },
    people: { ann: {} },
  });
  const page = await openPhone(practice, {
    as: practice.people.ann,
    link: 'ombrix://navigate?flow=account&page=MyAccountPage&areaSubMode=insurance',
  });
  const area = shownPage(page, 'MyAccountPage');
  await expect(area.getByText('Insurance Company').first()).toBeVisible();
  await goBack(page);

  for (const [caption, content] of PATIENT_TABS) {
    await openAccountTab(page, caption);
    await expect(area.getByText(content).first(), caption).toBeVisible();
    await goBack(page);
  }
  await expect(area.getByRole('button', { name: 'Settings' })).toBeVisible();

  await openAccountTab(page, 'Personal Info');
  await area.getByLabel('Middle Name').first().fill('Lee');
  await area.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText('Personal Info updated.')).toBeVisible();
  expect((await practice.storedUsers())[0]?.middle_name).toBe('Lee');
});

test("an owner changes the practice's details, and can change them back", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  await openAccountArea(page);
  await openAccountTab(page, 'Practice');
  await expect(page.getByTestId('fax')).toBeVisible();
  // The menu leads back to the list.
  await openAccountArea(page);
  const area = await openAccountTab(page, 'Practice');
  const fax = area.getByTestId('fax');
  const former = await fax.inputValue();
  const sent = async () =>
    (await practice.requests()).filter(({ method, path }) => method === 'PUT' && /\/practices\/\d+$/.test(path)).length;

  for (const [index, number] of ['503-555-0199', former].entries()) {
    await fax.fill(number);
    await area.getByRole('button', { name: 'Update' }).click();
    await expect(page.getByText('Successfully updated information!').first()).toBeVisible();
    await expect.poll(sent).toBe(index + 1);
  }
  await pressBrowserBack(page);
  await expect(area.getByRole('button', { name: 'Personal Info' })).toBeVisible();
});

test('a provider adds, switches off and removes channels, and clears events', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  await openAccountArea(page);
  const area = await openAccountTab(page, 'Notifications');
  const save = async () => {
    const button = area.getByRole('button', { name: 'Save Changes' });
    await button.click();
    await expect(button).toBeEnabled();
  };
  const channels = area.getByTestId('channel-email');
  const reopen = async () => {
    await page.reload();
    await openAccountArea(page);
    await openAccountTab(page, 'Notifications');
  };

  await area.getByRole('button', { name: 'Add Notification' }).click();
  await page.getByRole('button', { name: 'Via Email' }).click();
  await channels.last().getByRole('textbox').fill('desk@example.test');
  await channels.last().getByRole('switch').click();
  await area.getByRole('checkbox', { name: 'A patient cancels their visit' }).click();
  await save();
  await expect
    .poll(async () => (await practice.storedUsers())[0]?.preferences)
    .toMatchObject({ physician_notification_blacklist: ['visit_canceled_by_patient'] });

  await reopen();
  await expect(channels).toHaveCount(2);
  await expect(area.getByRole('checkbox', { name: 'A patient cancels their visit' })).not.toBeChecked();
  await channels.last().getByRole('switch').click();
  await page.getByRole('button', { name: 'Disable' }).click();
  await save();

  await reopen();
  await expect(channels.last().getByRole('switch')).not.toBeChecked();
  await channels.last().getByRole('switch').click();
  await expect(channels.last().getByRole('switch')).toBeChecked();
  await channels.last().getByRole('switch').click();
  await page.getByRole('button', { name: 'Remove' }).click();
  await expect(channels).toHaveCount(1);
  await save();
  await reopen();
  await expect(channels).toHaveCount(1);
});
