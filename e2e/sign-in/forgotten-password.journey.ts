/*
 * Walks through resetting a password in the browser and through the ways in which asking for the
 * e-mail can fail. The first journey requests the e-mail, takes the link from the practice's
 * outbox, sets a password and signs in, then tries the same link again. The second plants one
 * failure at a time before pressing Send and compares the messages shown.
 */
import { addressOf, expect, test } from '../harness/journey';
import { UNREACHABLE } from '../steps/faults';
import { shownPage, signIn } from '../steps/sign-in';

const NEW_PASSWORD = 'a brand-new password';

test('somebody locked out sets a new password by the link in the e-mail, and signs in with it', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: { locked: true }, doc: { role: 'physician' } } });
  const { email } = practice.people.ann;
  const page = await openPhone(practice);

  await page.getByRole('button', { name: 'Forgot password?' }).click();
  await shownPage(page, 'ForgotPasswordPage').getByLabel('Email Address').fill(email);
  await page.getByRole('button', { name: 'Send' }).click();
  await expect(page.getByText('Your Email Has Been Sent.')).toBeVisible();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();

  const messages = await practice.outbox();
  expect(messages).toMatchObject([{ kind: 'password_reset', to: email }]);
  const setPassword = async (password: string, confirmation: string) => {
    // Labels match by part and without regard to case, so without exact this one would also find
    // "Re-enter New Password".
    await page.getByLabel('Enter New Password', { exact: true }).fill(password);
    await page.getByLabel('Re-enter New Password').fill(confirmation);
    await page.getByRole('button', { name: 'Update Password' }).click();
  };
  provokes(/422.*password/);
  await page.goto(addressOf(messages[0]?.link ?? ''));
  // A mismatch must not use up the link: the next attempt on the same page succeeds with it.
  await setPassword(NEW_PASSWORD, 'a slip of the finger');
  await expect(page.getByRole('alert')).toContainText("doesn't match");
  await setPassword(NEW_PASSWORD, NEW_PASSWORD);
  await expect(page.getByRole('status')).toContainText('Password updated successfully');

  await signIn(page, { email, password: NEW_PASSWORD });
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();

  // The link has done its work by now, so even two matching passwords are refused.
  await page.goto(addressOf(messages[0]?.link ?? ''));
  await setPassword('yet another password', 'yet another password');
  await expect(page.getByRole('alert')).toContainText('token is invalid');
});

test('only a missing or refused address is "not found"; a lost connection is not', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice);
  const form = shownPage(page, 'ForgotPasswordPage');
  const send = () => form.getByRole('button', { name: 'Send' }).click();
  provokes(/Failed to load resource.*password/);

  await page.getByRole('button', { name: 'Forgot password?' }).click();
  // Nothing has been typed into the form yet, which is the case of the missing address.
  await send();
  await expect(page.getByRole('alert')).toHaveText('Email not found.');

  await form.getByLabel('Email Address').fill(practice.people.ann.email);
  await practice.failNext('POST /users/password.json', { answer: 'drop' });
  await send();
  await expect(page.getByRole('alert')).toContainText(UNREACHABLE);

  // The address is the same valid one as before. The refusal alone, by its status 422, leads to
  // "Email not found.", while the dropped connection above read differently.
  await practice.failNext('POST /users/password.json', { status: 422 });
  await send();
  await expect(page.getByRole('alert')).toHaveText('Email not found.');

  await send();
  await expect(page.getByText('Your Email Has Been Sent.')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
  // Four presses of Send leave one message: the empty, the dropped and the refused attempt sent
  // nothing.
  expect(await practice.outbox()).toHaveLength(1);
});
