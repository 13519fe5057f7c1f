import type { PageName } from '#/component/route-names';
import type { PersonPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST, UNREACHABLE } from '../steps/faults';
import { shownPage, signIn } from '../steps/sign-in';

const SIGN_IN = 'POST /users/sign_in.json';
const REFUSED = /401.*sign_in/;

test('a wrong password is told and keeps the form; the right one, sent twice by keyboard, signs in once', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {}, doc: { role: 'physician' } } });
  const { ann } = practice.people;
  const page = await openPhone(practice);
  const password = page.getByLabel('Password');
  provokes(REFUSED);

  await signIn(page, { email: 'ann', password: 'anything' });
  await expect(page.getByRole('alert')).toContainText(/email/i);
  await signIn(page, { email: ann.email, password: 'not the password' });
  await expect(page.getByRole('alert')).toHaveText('Invalid email or password.');
  await expect(page.getByLabel('Email Address')).toHaveValue(ann.email);

  await practice.failNext(SIGN_IN, { delay: 1500 });
  await password.fill(ann.password);
  await password.press('Enter');
  await password.press('Enter');
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
  const attempts = (await practice.requests()).filter(({ path }) => path.endsWith('sign_in.json'));
  expect(attempts.map(({ status }) => status)).toEqual([401, 200]);
});

test('a locked account stays on the form and reads why, at each attempt', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({ people: { ann: { locked: true } } });
  const page = await openPhone(practice);
  const notice = page.getByRole('alert').filter({ hasText: 'your account has been temporarily locked' });
  provokes(REFUSED);

  await signIn(page, practice.people.ann);
  await expect(notice).toBeVisible();
  await expect(page.getByTestId('toast')).toHaveCount(0);

  await signIn(page, { email: 'nobody@example.test', password: 'anything' });
  await expect(page.getByRole('alert')).toHaveText('Invalid email or password.');
  await signIn(page, practice.people.ann);
  await expect(notice).toBeVisible();
  await expect(page.getByTestId('toast')).toHaveCount(0);
});

test('a sign-in that does not get through keeps what was typed and works at the next press', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {}, doc: { role: 'physician' } } });
  const { ann } = practice.people;
  const page = await openPhone(practice);
  const signInButton = page.getByRole('button', { name: 'Sign In' });
  provokes(FAILED_REQUEST);

  for (const [route, answer, reason] of [
    [SIGN_IN, 'drop', UNREACHABLE],
    [SIGN_IN, 'html', UNREACHABLE],
    ['GET /current_user', 'cut', UNREACHABLE],
  ] as const) {
    await practice.failNext(route, { answer });
    await signIn(page, ann);
    await expect(page.getByRole('alert')).toContainText(reason);
    await expect(signInButton).toHaveAttribute('aria-busy', 'false');
    await expect(page.getByLabel('Password')).toHaveValue(ann.password);
    await page.getByRole('button', { name: 'Close' }).click();
    await expect(page.getByRole('alert')).toHaveCount(0);
  }
  await signInButton.click();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

const FIRST_PAGES: [string, PersonPlan, PageName][] = [
  ['a patient who has only registered', { stage: 'registered' }, 'PersonalInfoPage'],
  ['a provider', { role: 'physician' }, 'WaitingRoomPage'],
  ['a new provider', { role: 'physician', stage: 'registered' }, 'PersonalInfoPage'],
  ['a scheduler', { role: 'scheduler' }, 'SchedulerPage'],
  ['an advocate', { role: 'advocate' }, 'AdvocateNewPatientPage'],
  ['a new advocate', { role: 'advocate', stage: 'registered' }, 'PersonalInfoPage'],
];

for (const [who, person, firstPage] of FIRST_PAGES) {
  test(`${who} lands on ${firstPage}, with no way back`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ people: { person } });
    const page = await openPhone(practice);
    await signIn(page, practice.people.person);
    await expect(shownPage(page, firstPage)).toBeVisible();
    await expect(page.getByTestId('back')).toHaveCount(0);
  });
}

test('a patient who is waiting for the provider returns to the visit', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { waiting: { state: 'submitted' } },
  });
  const page = await openPhone(practice);
  await signIn(page, practice.people.ann);
  await expect(page.getByTestId(/^sceneContainer\/Page\/visit\//)).toBeVisible();
});

const WITHOUT_PAGES: Record<string, PersonPlan> = {
  'an administrator': { role: 'admin' },
  'an analyzer': { role: 'analyzer' },
  'a sales user': { role: 'sales' },
};

for (const [who, person] of Object.entries(WITHOUT_PAGES)) {
  test(`${who} is sent to the desktop, also after a restart`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ people: { person } });
    const page = await openPhone(practice);
    await signIn(page, practice.people.person);
    await expect(page.getByRole('alert')).toContainText('Page not supported on mobile');

    await page.reload();
    await expect(page.getByRole('alert')).toContainText('Page not supported on mobile');
    await expect(shownPage(page, 'LoginPage')).toBeVisible();
  });
}

test("the help line calls the practice's own number, else the operator's", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ preferences: { support_phone_number: '503.555.0142' } });
  const page = await openPhone(practice);
  const number = page.getByRole('link', { name: '(503) 555-0142' });
  await expect(number).toBeVisible();
  await page.evaluate(() => {
    window.open = (address) => {
      document.title = String(address);
      return null;
    };
  });
  await number.click();
  await expect(page).toHaveTitle('tel:5035550142');

  await practice.setPreferences({ support_phone_number: null });
  await page.reload();
  await expect(page.getByText('Need Help? (800) 555-0100')).toBeVisible();
});
