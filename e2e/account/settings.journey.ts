import { expect, test } from '../harness/journey';
import { expectFailureTold, FAILED_REQUEST, loseAnswer, OUTCOME_UNKNOWN, UNREACHABLE } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { shownPage, signIn, signOut } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

test('a patient changes e-mail address and password, and signs in with them', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await chooseFromMenu(page, 'SettingsPage');
  const settings = shownPage(page, 'SettingsPage');
  const email = `new-${ann.email}`;
  const password = 'Another-2468!';

  await settings.getByTestId('email').fill(email);
  await settings.getByTestId('currentPasswordForEmail').fill('wrong-one');
  provokes(FAILED_REQUEST);
  await settings.getByRole('button', { name: 'Update Email' }).click();
  await expect(newestToast(page)).toContainText('Current password is invalid');
  await expect(settings.getByTestId('email')).toHaveValue(email);
  await settings.getByTestId('currentPasswordForEmail').fill(ann.password);
  await page.route('**/update_email', loseAnswer, { times: 1 });
  await settings.getByRole('button', { name: 'Update Email' }).click();
  await expectFailureTold(page, UNREACHABLE);
  await settings.getByRole('button', { name: 'Update Email' }).click();
  await expect(page.getByText('Email updated successfully')).toBeVisible();
  await expect(settings.getByTestId('currentPasswordForEmail')).toHaveCount(0);
  await expect(settings.getByLabel('Email Notification').and(page.getByRole('textbox'))).toHaveValue(email);

  await settings.getByTestId('newPassword').fill(password);
  await settings.getByTestId('confirmNewPassword').fill(password);
  await settings.getByTestId('currentPasswordForPassword').fill(ann.password);
  await page.route('**/update_password', loseAnswer, { times: 2 });
  await settings.getByRole('button', { name: 'Update Password' }).click();
  await expectFailureTold(page, OUTCOME_UNKNOWN);
  await settings.getByRole('button', { name: 'Update Password' }).click();
  await expect(page.getByText('Password updated successfully')).toBeVisible();
  await expect(settings.getByTestId('newPassword')).toHaveValue('');

  await signOut(page);
  await signIn(page, { email, password });
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  const told = JSON.stringify([await practice.analytics(), await practice.errorReports()]);
  expect(told).not.toContain(password);
  expect(told).not.toContain(ann.password);
});

test('a patient switches a channel, which goes back when the server refuses', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann });
  await chooseFromMenu(page, 'SettingsPage');
  const toggle = shownPage(page, 'SettingsPage').getByRole('switch', { name: 'Text (SMS) Notification' });
  const isStored = page.waitForResponse(/notification_channels/);
  await toggle.click();
  await isStored;
  await expect(toggle).toBeChecked();

  provokes(FAILED_REQUEST);
  await practice.failNext('PUT /notification_channels/*', { status: 500, body: { error: 'Please try later' } });
  await toggle.click();
  await expect(newestToast(page)).toContainText('Please try later');
  await expect(toggle).toBeChecked();
  await page.reload();
  await chooseFromMenu(page, 'SettingsPage');
  await expect(toggle).toBeChecked();
});

test('help is there during enrollment, afterwards, and without an account', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {}, rosa: { stage: 'registered' } } });
  for (const person of [practice.people.ann, practice.people.rosa]) {
    const page = await openPhone(practice, { as: person });
    await chooseFromMenu(page, 'HelpPage');
    await expect(shownPage(page, 'HelpPage').frameLocator('iframe').getByText('Submit Ticket')).toBeVisible();
  }
  const guest = await openPhone(practice, { link: 'ombrix://navigate?flow=notSupported&page=MobileNotSupportedPage' });
  await shownPage(guest, 'MobileNotSupportedPage').getByText('Need help?').click();
  await expect(shownPage(guest, 'HelpPage').frameLocator('iframe').getByText('Submit Ticket')).toBeVisible();
});
