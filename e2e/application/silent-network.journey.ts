import type { Page } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import { expect, test } from '../harness/journey';
import { shownPage, signIn } from '../steps/sign-in';

const people = { ann: {}, bo: {} } as const;
/** A request waits for its answer five times as long. */
const SOON = { timeout: 12_000 };

const offer = (page: Page) => shownPage(page, 'LoginPage').getByText('You are still signed in.');
const home = (page: Page) => shownPage(page, 'ChoosePatientPage');
const tryAgain = (page: Page) => page.getByRole('button', { name: 'Try Again' }).click();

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
  await expect(page.getByText('The server could not be reached')).toBeVisible(SOON);
  silence.isOver = true;
  // The second press does not mean that the person has gone on without the session.
  await page.getByRole('button', { name: 'Try Again' }).dblclick();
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

test('somebody without an account can follow their link again', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people });
  const silence = playSilence();
  const link = 'ombrix://reset_password?resetPasswordToken=abc';
  const page = await openPhone(practice, { link, prepare: silence.prepare });
  await expect(page.getByText('The server could not be reached')).toBeVisible(SOON);
  silence.isOver = true;
  await tryAgain(page);
  await expect(shownPage(page, 'SetNewPasswordPage')).toBeVisible();
});
