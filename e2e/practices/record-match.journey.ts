import { expect, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

const startAt = (flow: string) => `ombrix://navigate?flow=${flow}&page=MFARequestCodePage`;

test('a patient confirms a record match by a call, with a wrong code first', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/token\/authenticate/);
  const recordMatch = { sms: '5035550171', voice: '5035550172', email: 'annabel@records.test' };
  const practice = await platform.makePractice({ people: { ann: { recordMatch }, doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.ann, link: startAt('enrollment') });
  const toast = (hasText: string) => page.getByTestId('toast').filter({ hasText });

  const request = shownPage(page, 'MFARequestCodePage');
  await expect(request.getByRole('radio', { name: 'Send me a text (xxx-xxx-0171)' })).toBeChecked();
  await expect(request.getByRole('radio', { name: 'Send me an email (a•••••l@records.test)' })).toBeVisible();
  await expect(request.getByRole('link', { name: '(503) 555-0110' })).toBeVisible();
  await request.getByRole('radio', { name: 'Call me (xxx-xxx-0172)' }).check();
  await request.getByRole('button', { name: 'Send Code' }).dblclick();
  await expect(toast('Authentication code sent successfully!')).toBeVisible();

  const confirmation = shownPage(page, 'MFAConfirmCodePage');
  const field = confirmation.getByLabel('Enter Code');
  const verify = confirmation.getByRole('button', { name: 'Verify' });
  await expect(confirmation.getByText('We just sent a code to phone number xxx-xxx-0172.')).toBeVisible();
  await verify.click();
  await expect(toast('Authentication code cannot be empty.')).toBeVisible();
  await field.fill('Wrong1');
  await verify.click();
  await expect(toast('Invalid (Note: codes are case sensitive)')).toBeVisible();
  await expect(field).toHaveValue('Wrong1');

  await confirmation.getByRole('link', { name: 'Resend' }).click();
  await expect(toast('Security code resent successfully!')).toBeVisible();
  const sent = await practice.outbox();
  expect(sent.map(({ to }) => to)).toEqual([recordMatch.voice, recordMatch.voice]);

  await field.fill(sent[1]?.code ?? '');
  await practice.failNext('POST /token/authenticate', { status: 503, body: { errors: ['Back in a minute.'] } });
  await verify.click();
  await expect(toast('Back in a minute')).toBeVisible();
  await field.press('Enter');
  await expect(confirmation).toBeHidden();
  expect((await practice.storedUsers())[0]?.extras.pending_integration_id).toBeNull();
});

test("a guarantor confirms a dependent's record, which has only an e-mail address", async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/get_integration_match_data/);
  const practice = await platform.makePractice({
    people: {
      ann: {},
      kid: { guarantor: 'ann', recordMatch: { email: 'parent@records.test' } },
      doc: { role: 'physician' },
    },
  });
  await practice.failNext('GET /get_integration_match_data', { status: 404 });
  const page = await openPhone(practice, { as: practice.people.ann, link: startAt('addDependent') });

  const request = shownPage(page, 'MFARequestCodePage');
  await expect(newestToast(page)).toContainText('Unable to find matching user');
  await request.getByRole('button', { name: 'Try Again' }).click();
  await expect(request.getByRole('radio')).toBeChecked();
  await request.getByRole('button', { name: 'Send Code' }).click();

  const confirmation = shownPage(page, 'MFAConfirmCodePage');
  await expect(confirmation.getByText('We just sent a code by email to p••••t@records.test.')).toBeVisible();
  await confirmation.getByLabel('Enter Code').fill((await practice.outbox())[0]?.code ?? '');
  await confirmation.getByRole('button', { name: 'Verify' }).click();
  await expect(confirmation).toBeHidden();
  const kid = (await practice.storedUsers()).find(({ id }) => id === practice.people.kid.id);
  expect(kid?.extras.pending_integration_id).toBeNull();
});
