/*
 * Takes a newly registered physician from signing in, through the personal form, into the waiting
 * room, and then checks the stored record, since the last page doesn't show that the specialty was
 * saved.
 */
import { expect, test } from '../harness/journey';
import { fillPersonalInfo } from '../steps/enrollment';
import { shownPage, signIn } from '../steps/sign-in';
import { storedUser } from './stored-user';

test('a new provider checks the own data and enters the practice', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician', stage: 'registered' } } });
  const page = await openPhone(practice);
  await signIn(page, practice.people.doc);

  const form = await fillPersonalInfo(page, 'Dana');
  await form.getByLabel('Specialty (optional)').fill('Dermatology');
  // The provider's form is sent with Update, where the patient's has Continue.
  await form.getByRole('button', { name: 'Update' }).click();
  await shownPage(page, 'OnboardCompletedPage').getByRole('button', { name: 'Enter my virtual practice!' }).click();

  await expect(shownPage(page, 'WaitingRoomPage')).toBeVisible();
  expect(await storedUser(practice, 'Dana')).toMatchObject({
    specialty: 'Dermatology',
    profile_valid_at: expect.any(String),
  });
});
