import type { Page, Route } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import { expect, test } from '../harness/journey';
import { answerWithHTML, expectFailureTold, FAILED_REQUEST, spinners, UNREACHABLE } from '../steps/faults';
import { shownPage, signIn } from '../steps/sign-in';

const LATER_CODE = '**/contents-*.js';
const FAULTS = {
  'is cut off': (route) => route.abort(),
  'is an HTML page': answerWithHTML,
} satisfies Record<string, (route: Route) => Promise<void>>;

const cutOff = (phone: Page) => phone.route(LATER_CODE, FAULTS['is cut off']);
const holdBack = (phone: Page, until: Promise<void>) =>
  phone.route(LATER_CODE, (route) => until.then(() => route.continue()));

async function expectTold(page: Page): Promise<void> {
  await expectFailureTold(page, UNREACHABLE);
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
}

test.beforeEach(({ provokes }) => provokes(FAILED_REQUEST));

for (const [fault, play] of Object.entries(FAULTS)) {
  test(`a sign-in says so when the rest of the app ${fault}, and a second press gets in`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(/Unexpected token '<'/);
    const practice = await platform.makePractice({ people: { ann: {} } });
    const { ann } = practice.people;
    const page = await openPhone(practice, { prepare: (phone) => phone.route(LATER_CODE, play) });
    await signIn(page, ann);
    await expectTold(page);

    await page.unroute(LATER_CODE);
    await page.getByRole('button', { name: 'Sign In' }).click();
    await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
    await expect.poll(() => platform.countSubscribers(ann.channel)).toBe(1);
  });
}

test('a sign-in gives up on a download that hangs, and is made once in the end', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const arrival = createResolvable();
  const page = await openPhone(practice, {
    prepare: (phone) => phone.clock.install().then(() => holdBack(phone, arrival)),
  });
  await signIn(page, practice.people.ann);
  await expect(spinners(page)).toBeVisible();
  await page.clock.fastForward('01:00');
  await expectTold(page);

  arrival.resolve();
  await page.getByRole('button', { name: 'Sign In' }).click();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  expect((await practice.requests()).filter(({ path }) => path.endsWith('/sign_in.json'))).toHaveLength(1);
});

test('the way to the registration tells of a failed download, and waits for a late one', async ({
  platform,
  openPhone,
}) => {
  const page = await openPhone(await platform.makePractice(), { prepare: cutOff });
  const link = page.getByRole('button', { name: "I don't have an account" });
  await link.click();
  await expectTold(page);

  const arrival = createResolvable();
  await holdBack(page, arrival);
  await link.click();
  await expect(spinners(page)).toBeVisible();
  arrival.resolve();
  await expect(shownPage(page, 'RegistrationPage')).toBeVisible();
  await expect(spinners(page)).toHaveCount(0);
});

for (const start of ['a stored session', 'a link'] as const) {
  test(`a start with ${start} says so when the rest of the app does not come`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ people: { ann: {} } });
    const { ann } = practice.people;
    const options = start === 'a link' ? { link: 'ombrix://reset_password?resetPasswordToken=abc' } : { as: ann };
    const page = await openPhone(practice, { ...options, prepare: cutOff });
    await expectTold(page);

    await page.unroute(LATER_CODE);
    await signIn(page, ann);
    await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  });
}
