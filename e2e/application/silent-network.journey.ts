import type { Page } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST, UNREACHABLE } from '../steps/faults';
import { shownPage, signIn, signOut } from '../steps/sign-in';

const people = { ann: {}, bo: {} } as const;
/** A request waits for its answer five times as long. */
const SOON = { timeout: 12_000 };

const offer = (page: Page) => shownPage(page, 'LoginPage').getByText('You are still signed in.');
const home = (page: Page) => shownPage(page, 'ChoosePatientPage');
const tryAgainButton = (page: Page) => page.getByRole('button', { name: 'Try Again' });
const tryAgain = (page: Page) => tryAgainButton(page).click();

/** The button can be pressed again long before the request has given up. */
async function expectPressOver(page: Page): Promise<void> {
  await expect(tryAgainButton(page)).toHaveAttribute('aria-busy', 'true');
  await expect(tryAgainButton(page)).toHaveAttribute('aria-busy', 'false', SOON);
}

/** A network that answers nothing until it is back, and what was asked before then only once `lateAnswers` resolves. */
function playSilence() {
  const silence = {
    isOver: false,
    lateAnswers: createResolvable(),
    prepare: (page: Page) =>
      page.route('**/api/**', async (route) => {
        if (!silence.isOver) await silence.lateAnswers;
        await route.continue();
      }),
  };
  return silence;
}

test('a start without an answer soon offers another try, and so does each try', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people });
  const { ann } = practice.people;
  const silence = playSilence();
  const page = await openPhone(practice, { as: ann, prepare: silence.prepare });
  await expect(offer(page)).toBeVisible(SOON);
  await tryAgain(page);
  await expect(page.getByText(UNREACHABLE)).toBeVisible(SOON);
  silence.isOver = true;
  // The second press does not mean that the person has gone on without the session.
  await tryAgainButton(page).dblclick();
  await expect(home(page)).toContainText(ann.fullName);
});

test('a late answer leads on from the sign-in page, and nothing is asked twice', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people });
  const { ann } = practice.people;
  const { lateAnswers, prepare } = playSilence();
  const page = await openPhone(practice, { as: ann, prepare });
  await expect(offer(page)).toBeVisible(SOON);
  lateAnswers.resolve();
  await expect(home(page)).toContainText(ann.fullName);
  const asked = (await practice.requests()).filter(({ path }) => /practices\/search|sign_in/.test(path));
  expect(asked).toHaveLength(2);
});

test('a late answer takes nobody away from what they have begun', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people });
  const { ann, bo } = practice.people;
  const { lateAnswers, prepare } = playSilence();
  const page = await openPhone(practice, { as: ann, prepare });
  await expect(offer(page)).toBeVisible(SOON);
  await page.getByLabel('Email Address').fill(bo.email);
  const answered = page.waitForResponse(/practices\/search/);
  lateAnswers.resolve();
  await answered;
  await signIn(page, bo);
  await expect(home(page)).toContainText(bo.fullName);
});

const HELP_LINK = 'ombrix://navigate?flow=account&page=HelpPage';
const tapLink = (page: Page) =>
  page.evaluate((uri) => void Reflect.get(globalThis, 'app').handleIntentURI(uri), HELP_LINK);

for (const [way, ask] of Object.entries({ 'another try': tryAgain, 'another tap on it': tapLink })) {
  test(`a link that was opened without an answer is followed after ${way}`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ people });
    const silence = playSilence();
    const page = await openPhone(practice, { as: practice.people.ann, link: HELP_LINK, prepare: silence.prepare });
    await expect(offer(page)).toBeVisible(SOON);
    // Both in vain, and at once: neither must keep the button from coming back.
    await tryAgain(page);
    await tapLink(page);
    await expectPressOver(page);
    silence.isOver = true;
    await ask(page);
    await expect(shownPage(page, 'HelpPage')).toBeVisible();
  });
}

test('somebody without an account can try their link as often as it takes', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people });
  const silence = playSilence();
  const link = 'ombrix://reset_password?resetPasswordToken=abc';
  const page = await openPhone(practice, { link, prepare: silence.prepare });
  await expect(page.getByText(UNREACHABLE)).toBeVisible(SOON);
  await tryAgain(page);
  await expectPressOver(page);
  silence.isOver = true;
  await tryAgain(page);
  await expect(shownPage(page, 'SetNewPasswordPage')).toBeVisible();
});

test('so can an invited guest, on the page that tells of a first failure', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people });
  const link = 'ombrix://navigate?flow=attendee&membership_id=1&visit_id=1&token=abc&email=Z3VzQGV4YW1wbGUudGVzdA==';
  const prepare = async (page: Page) => {
    await page.route('**/join', () => {}, { times: 1 });
    await page.route('**/join', (route) => route.abort(), { times: 1 });
  };
  const page = await openPhone(practice, { link, prepare });
  await expect(shownPage(page, 'AttendeeErrorPage')).toBeVisible();
  await tryAgain(page);
  await expectPressOver(page);
  await expect(page.getByText(UNREACHABLE)).toBeVisible();
  await tryAgain(page);
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});

test('so can the guest of a quick visit that alone stays without an answer', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people });
  const link = 'ombrix://launch?quickVisitID=unknown';
  const prepare = (page: Page) => page.route('**/get_quick_initial*', () => {}, { times: 2 });
  const page = await openPhone(practice, { link, prepare });
  await expect(page.getByText(UNREACHABLE)).toBeVisible(SOON);
  const asked = page.waitForRequest(/get_quick_initial/);
  await tryAgain(page);
  await asked;
  await expect(tryAgainButton(page)).toHaveAttribute('aria-busy', 'false', SOON);
  await tryAgain(page);
  await expect(page.getByText('Visit not found')).toBeVisible();
});

test('a link that has let somebody in is offered no more, least of all after their sign-out', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people });
  const { ann } = practice.people;
  const lateAnswer = createResolvable();
  const prepare = async (page: Page) => {
    await page.clock.install();
    await page.route('**/sign_in.json', () => {});
    await page.route('**/sign_in.json', (route) => lateAnswer.then(() => route.continue()), { times: 1 });
  };
  const page = await openPhone(practice, { link: `ombrix://auth?secureAuthenticationToken=${ann.token}`, prepare });
  await expect(tryAgainButton(page)).toBeVisible(SOON);
  await Promise.all([page.waitForRequest(/sign_in/), tryAgain(page)]);
  lateAnswer.resolve();
  await expect(home(page)).toContainText(ann.fullName);
  await signOut(page);
  await page.clock.runFor(SOON.timeout);
  await expect(tryAgainButton(page)).toHaveCount(0);
});
