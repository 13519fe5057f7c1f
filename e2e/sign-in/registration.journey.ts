/*
 * Journeys through registration, by patients who come on their own and by people who were invited.
 * They cover the order in which the form reports its faults, refused and lost requests, and phones
 * on which somebody from another clinic is signed in. Most steps go through the shared sign-in
 * helpers, while the store, the outbox and the analytics show what really happened behind the
 * page. A recurring check is the number of stored users, since a repeated or interrupted attempt
 * must not leave a second account.
 */
import { STORED_KEYS } from '#/core/stored-keys';
import { expect, test } from '../harness/journey';
import { expectFailureTold, FAILED_REQUEST, loseAnswer, OUTCOME_UNKNOWN } from '../steps/faults';
import { completeRegistration, register, shownPage, signIn, signOut } from '../steps/sign-in';

/**
 * The blanks at both ends belong to the password. If one form trimmed them and another did not,
 * signing in on the second phone below would fail.
 */
const PASSWORD = ' blanks count too ';

test('a new patient accepts both terms, registers and reaches enrollment', async ({ platform, openPhone }) => {
  // custom_terms adds a second checkbox with the practice's own terms. always_geoblock makes the
  // journey end on VerifyLocationPage, where the practices without it lead to PersonalInfoPage.
  const practice = await platform.makePractice({
    name: 'Cedar Clinic',
    details: { custom_terms: true, always_geoblock: true },
  });
  const email = `new@${practice.handle}.example.test`;
  // The tag from the link and the time zone of the phone are not typed anywhere, yet both must
  // turn up in the stored user.
  const page = await openPhone(practice, { link: 'ombrix://launch?userTags=spring', timezoneId: 'America/Denver' });
  const form = shownPage(page, 'RegistrationPage');
  const send = () => form.getByRole('button', { name: 'Register' }).click();

  await page.getByRole('button', { name: "I don't have an account" }).click();
  await form.getByLabel('Email Address').fill(email);
  await form.getByLabel('Create Password').fill(PASSWORD);
  // The form has two faults at this point, different passwords and unaccepted terms. The terms are
  // reported first, and the passwords only once both boxes are ticked.
  await form.getByLabel('Confirm Password').fill('something else');
  await form.getByRole('checkbox', { name: 'I agree to the Ombrix' }).check();
  await send();
  await expect(page.getByRole('alert')).toHaveText('You must accept the Cedar Clinic terms of use.');

  await form.getByRole('checkbox').last().check();
  await send();
  await expect(page.getByRole('alert')).toHaveText("Passwords don't match.");
  await expect(form.getByLabel('Create Password')).toBeFocused();
  for (const caption of ['Create Password', 'Confirm Password'])
    await expect(form.getByLabel(caption)).toHaveAttribute('aria-invalid', 'true');
  expect(await practice.storedUsers()).toEqual([]);

  // Correcting one of the two fields must clear the mark on both, as the mismatch concerned them
  // together.
  await form.getByLabel('Confirm Password').fill(PASSWORD);
  await expect(form.locator('[aria-invalid=true]')).toHaveCount(0);
  // A double click could send the form twice. The stored list further down must hold exactly one
  // user all the same.
  await form.getByRole('button', { name: 'Register' }).dblclick();
  await expect(shownPage(page, 'VerifyLocationPage')).toBeVisible();
  await expect(page.getByTestId('back')).toHaveCount(0);
  expect(await practice.storedUsers()).toMatchObject([
    { email, role: 'patient', timezone: 'America/Denver', tags: ['spring'] },
  ]);

  // Another phone knows nothing of the registration, so signing in there proves that the account
  // and its password were stored as typed.
  const secondPhone = await openPhone(practice);
  await signIn(secondPhone, { email, password: PASSWORD });
  await expect(shownPage(secondPhone, 'VerifyLocationPage')).toBeVisible();
});

test('a refused registration says why, keeps the form and counts as failed', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice);
  const form = shownPage(page, 'RegistrationPage');
  provokes(/422.*invitation/);

  await register(page, { email: practice.people.ann.email, password: PASSWORD });
  await expect(page.getByRole('alert')).toContainText('This address has an account.');
  // The refusal concerns the address alone, so the passwords and the accepted terms stay for the
  // next attempt.
  await expect(form.getByLabel('Confirm Password')).toHaveValue(PASSWORD);
  await expect(form.getByRole('checkbox')).toBeChecked();
  // Searches the serialized events for the outcome, wherever it is nested. match gives null when
  // nothing is found, hence the empty list.
  const outcomes = async () => JSON.stringify(await practice.analytics()).match(/:register:(failed|succeeded)/g) ?? [];
  // The set folds repeated events into one. The poll passes once a failure has been recorded and
  // no success stands beside it.
  await expect.poll(async () => [...new Set(await outcomes())]).toEqual([':register:failed']);

  await form.getByRole('button', { name: 'I already have an account' }).click();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});

test('an account counts as opened though nobody heard of it', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice();
  const email = `new@${practice.handle}.example.test`;
  const page = await openPhone(practice);
  provokes(FAILED_REQUEST);
  // Here the account is opened but the answer gets lost. The next route cuts off one sign-in as
  // well, so that a sign-in cannot settle whether the account exists. Each handler serves one
  // request and then steps aside.
  await page.route('**/users/invitation*', loseAnswer, { times: 1 });
  await page.route('**/users/sign_in*', (route) => route.abort(), { times: 1 });

  await register(page, { email, password: PASSWORD });
  await expectFailureTold(page, OUTCOME_UNKNOWN);
  // Pressing Register again must lead into the existing account. An error about a taken address
  // would lock the patient out, and a second user would show in the stored list.
  await page.getByRole('button', { name: 'Register' }).click();
  await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
  expect(await practice.storedUsers()).toMatchObject([{ email }]);
});

test("nobody registers past a practice's terms that failed to load", async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({ name: 'Cedar Clinic', details: { custom_terms: true } });
  provokes(FAILED_REQUEST);
  // Set before the phone opens, as the practice may be loaded right at the start, and for a
  // hundred requests, so that repeated attempts fail too.
  await practice.failNext('GET /practices/search/*', { answer: 'drop', times: 100 });
  const page = await openPhone(practice);

  await register(page, { email: `new@${practice.handle}.example.test`, password: PASSWORD });
  await expect(page.getByRole('alert')).toContainText('An unknown error occurred');
  await practice.clearFaults();
  // The form was not reloaded in between. With the faults gone, the same press must now bring up
  // the terms that were missing and insist on them, still without storing a user.
  await page.getByRole('button', { name: 'Register' }).click();
  await expect(page.getByRole('alert')).toHaveText('You must accept the Cedar Clinic terms of use.');
  expect(await practice.storedUsers()).toEqual([]);
});

test('an invited provider chooses a password; the used link then leads to signing in', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician', stage: 'invited' } } });
  const { doc } = practice.people;
  const link = (await practice.outbox())[0]?.link;
  const page = await openPhone(practice, { link });

  await expect(page.getByLabel('Email Address')).toHaveValue(doc.email);
  // The invitation is bound to its address, so the field is filled in and cannot be changed.
  await expect(page.getByLabel('Email Address')).not.toBeEditable();
  await completeRegistration(page, PASSWORD);
  await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
  // The id is that of the invited person: registering completes the existing user and does not add
  // another.
  expect(await practice.storedUsers()).toMatchObject([{ id: doc.id, role: 'physician' }]);

  provokes(/422.*email_enroll/);
  // A new phone opens the link that has been used. It must lead to the sign-in page with the
  // address filled in, and a forgotten password can still be reset from there.
  const later = await openPhone(practice, { link });
  await expect(later.getByRole('alert')).toHaveText('Email has already been taken.');
  await expect(shownPage(later, 'LoginPage').getByLabel('Email Address')).toHaveValue(doc.email);
  await later.getByRole('button', { name: 'Forgot password?' }).click();
  await shownPage(later, 'ForgotPasswordPage').getByLabel('Email Address').fill(doc.email);
  await later.getByRole('button', { name: 'Send' }).click();
  await expect(later.getByText('Your Email Has Been Sent.')).toBeVisible();
});

test('somebody invited who has lost the link on the way reads how to get in', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { bo: { stage: 'invited' } } });
  const { email } = practice.people.bo;
  const page = await openPhone(practice, { link: (await practice.outbox())[0]?.link });
  await expect(shownPage(page, 'RegistrationPage')).toBeVisible();
  provokes(/422.*invitation/);

  // The reload stands for losing the link. The address is then typed by hand, as by any new
  // patient, and is refused because the invited account already holds it.
  await page.reload();
  await register(page, { email, password: PASSWORD });
  await expect(page.getByRole('alert')).toContainText('press “I already have an account”, then “Forgot password?”');
  await page.getByRole('button', { name: 'I already have an account' }).click();
  await page.getByRole('button', { name: 'Forgot password?' }).click();
  await shownPage(page, 'ForgotPasswordPage').getByLabel('Email Address').fill(email);
  await page.getByRole('button', { name: 'Send' }).click();
  await expect(page.getByText('Your Email Has Been Sent.')).toBeVisible();
  // The order shows that the reset works for an account whose owner never chose a password: first
  // the invitation, then the reset e-mail.
  expect((await practice.outbox()).map(({ kind }) => kind)).toEqual(['invitation', 'password_reset']);
});

// Each key completes the title of a test, and its value is added to the link. The first query
// names the registration page, so it opens over Ann's session; the other case gets there by
// signing out.
for (const [way, query] of Object.entries({
  'at once': 'flow=enrollment&page=RegistrationPage',
  'after a sign-out': '',
})) {
  test(`whoever follows a clinic's link on another clinic's patient's phone registers ${way} with theirs`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    const home = await platform.makePractice({ name: 'Ash Clinic', people: { ann: {} } });
    const cedar = await platform.makePractice({ name: 'Cedar Clinic', details: { custom_terms: true } });
    const { ann } = home.people;
    const link = `ombrix://launch?practice=${cedar.handle}&${query}`;
    const page = await openPhone(home, { as: ann, link });
    const form = shownPage(page, 'RegistrationPage');
    provokes(/422.*invitation/);

    if (!query) {
      await signOut(page);
      await page.getByRole('button', { name: "I don't have an account" }).click();
    }
    await expect(form.getByAltText('Cedar Clinic')).toBeVisible();
    // Ann's clinic has no terms of its own, so two boxes show that the form has taken over the
    // practice of the link.
    await expect(form.getByRole('checkbox')).toHaveCount(2);
    // Ann's address is known from the other clinic and is refused here too. The failed attempt
    // also fills in the passwords and the boxes, so that below only the address has to change.
    await form.getByLabel('Email Address').fill(ann.email);
    await completeRegistration(page, PASSWORD);
    await expect(page.getByRole('alert')).toContainText('has an account');
    // A refused registration takes nobody's session.
    if (query)
      expect(await page.evaluate((key) => localStorage.getItem(key), STORED_KEYS.sessionToken)).toBe(ann.token);

    const email = `new@${cedar.handle}.example.test`;
    await form.getByLabel('Email Address').fill(email);
    await form.getByRole('button', { name: 'Register' }).click();
    await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
    // The new patient must belong to the clinic of the link, although the phone was set to
    // another. The home clinic still has Ann as its one user.
    expect(await cedar.storedUsers()).toMatchObject([{ email, primary_practice_id: cedar.id }]);
    expect(await home.storedUsers()).toHaveLength(1);

    // In the practice that the phone is set to, the next start would ask them to open their records to it.
    await page.reload();
    await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
  });
}

test("an invitation opened on another clinic's patient's phone shows the right terms and ends in one session alone", async ({
  platform,
  openPhone,
}) => {
  const home = await platform.makePractice({ people: { ann: {} } });
  const cedar = await platform.makePractice({
    name: 'Cedar Clinic',
    details: { custom_terms: true },
    people: { bo: { stage: 'invited' } },
  });
  // The link comes from Cedar's outbox but opens on a phone where Ann of the other clinic is
  // signed in.
  const page = await openPhone(home, { as: home.people.ann, link: (await cedar.outbox())[0]?.link });

  await expect(shownPage(page, 'RegistrationPage').getByRole('checkbox').last()).toHaveAccessibleName(/Cedar Clinic/);
  await completeRegistration(page, PASSWORD);
  await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(cedar.people.bo.channel)).toBe(1);
  // Ann's session has to end when Bo's begins. A subscription left over from it would keep this
  // count at 1, and the phone would go on receiving her messages.
  await expect.poll(() => platform.countSubscribers(home.people.ann.channel)).toBe(0);
});
