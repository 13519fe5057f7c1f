/*
 * Breaks single requests on their way and checks that the app recovers or tells the person why it
 * could not. A fault is chosen by name from one table, which holds both how it is played and the
 * text to be read, and it strikes once, so the next request to the same path gets through. The
 * tests cover registration, sign-in, a start with a session, the start of a visit and its end with
 * the survey. Several also compare what the platform has stored.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page, Route } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { answerWithHTML, expectFailureTold, FAILED_REQUEST, loseAnswer, UNREACHABLE } from '../steps/faults';
import { register, shownPage, signIn } from '../steps/sign-in';
import { answer, endCall, videoPage } from '../steps/video-visit';
import { openWaitingVisit } from '../steps/waiting-room';
import { stageVisit } from '../video-visit/visit-setting';

const PASSWORD = 'a long password';
/**
 * Sent as the body of the failed answer and expected on the screen, so the app has to pass on the
 * service's own words.
 */
const REFUSAL = 'The service is down.';
/**
 * Long enough for the second click of a double click to fall while the first request is still
 * under way.
 */
const LATENESS_MS = 1500;

/** How the outside fails, and what the person reads of it. */
const FAULTS = {
  'an error': { reads: REFUSAL, play: (route) => route.fulfill({ status: 500, json: { errors: [REFUSAL] } }) },
  'an HTML page': { reads: UNREACHABLE, play: answerWithHTML },
  'a lost answer': { reads: UNREACHABLE, play: loseAnswer },
} satisfies Record<string, { reads: string; play: (route: Route) => Promise<void> }>;

/**
 * The table keeps its exact keys, so a misspelled fault does not compile.
 */
type Fault = keyof typeof FAULTS;

/**
 * Compares the end of the path only, so host and query do not matter. It must be awaited before
 * the action that sends the request, or the request could slip past.
 */
function failOnce(page: Page, path: string, fault: Fault) {
  return page.route((url) => url.pathname.endsWith(path), FAULTS[fault].play, { times: 1 });
}

const expectTold = (page: Page, fault: Fault) => expectFailureTold(page, FAULTS[fault].reads);

test.beforeEach(({ provokes }) => provokes(FAILED_REQUEST));

for (const [path, fault] of [
  ['/users/invitation.json', 'a lost answer'],
  ['/current_user', 'an HTML page'],
  ['/practices/bulk_show', 'an error'],
] as const) {
  test(`a registration leads into its account although ${path} met ${fault}`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice();
    // Set while the phone is being prepared, so the fault is in place before the app's first
    // request.
    const page = await openPhone(practice, { prepare: (phone) => failOnce(phone, path, fault) });
    await register(page, { email: `rosa@${practice.handle}.example.test`, password: PASSWORD });
    await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
    // Exactly one: the account must neither be missing nor have been made twice by a repeated
    // request.
    expect(await practice.storedUsers()).toHaveLength(1);
  });
}

test('a sign-in that broke off leaves no session on the phone', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice);
  await failOnce(page, '/practices/bulk_show', 'an error');
  await signIn(page, practice.people.ann);
  await expectTold(page, 'an error');

  // A session left behind would show after a restart, when the app would open past the login page.
  await page.reload();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});

test('a start that could not take up the session says why', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const { ann } = practice.people;
  const page = await openPhone(practice, {
    as: ann,
    // The phone starts with her session, so the fault has to be waiting before the page loads. It
    // is then used up, and the same account can sign in by hand below.
    prepare: (phone) => failOnce(phone, '/users/sign_in.json', 'an HTML page'),
  });
  await expectTold(page, 'an HTML page');

  await signIn(page, ann);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

test("a provider whose start lost its answer enters the patient's call all the same", async ({
  platform,
  openPhone,
}) => {
  const { open, storedVisit } = await stageVisit(platform, 'submitted');
  const page = await open(openPhone, 'doc');
  const info = await openWaitingVisit(page, 'Ann Archer');
  // Each of the two transitions loses one answer, so starting the visit meets a fault twice.
  for (const step of ['confirm', 'initiate']) await failOnce(page, `/transition/${step}`, 'a lost answer');
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await expect(videoPage(page)).toContainText('Waiting for Ann Archer');
  // Read from the platform, since the screen alone would not show that the visit had moved on from
  // submitted.
  expect(await storedVisit()).toMatchObject({ state: 'pending' });
});

test('the survey is saved, late but once, although the hanging up failed', async ({ platform, openPhone }) => {
  const { practice, open, storedVisit } = await stageVisit(platform, 'active');
  const page = await open(openPhone, 'ann');
  await failOnce(page, '/transition/end', 'an error');
  await endCall(page);
  await expectTold(page, 'an error');
  await answer(page, 'the visit is still open', 'No');

  const survey = shownPage(page, 'VisitSurveyPage');
  await expect(survey).toBeVisible();
  // Gives five stars to every question. The survey was awaited above because this list is taken at
  // once, without waiting.
  for (const stars of await survey.getByRole('radio', { name: '5/5' }).all()) await stars.click();
  // Holds the request back and then lets it through, which leaves time for a second click to send
  // another.
  await page.route('**/rate', (route) => sleep(LATENESS_MS).then(() => route.continue()));
  await survey.getByRole('button', { name: 'Done' }).dblclick({ delay: 100 });
  await expect(survey).toBeHidden();
  expect(await storedVisit()).toMatchObject({ state: 'completed', extras: { visit_survey: expect.any(Array) } });
  // Counted only after the survey has closed, from the requests that reached the platform: the
  // double click must have sent one rating.
  expect((await practice.requests()).filter(({ path }) => path.endsWith('/rate'))).toHaveLength(1);
});
