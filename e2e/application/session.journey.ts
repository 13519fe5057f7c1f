import type { Page, Route } from '@playwright/test';
import { STORED_KEYS } from '#/core/stored-keys';
import { expect, test } from '../harness/journey';
import { answerWithHTML, FAILED_REQUEST } from '../steps/faults';
import { readInvitation } from '../steps/guests';
import { openMenu } from '../steps/navigation';
import { shownPage, signIn, signOut } from '../steps/sign-in';

const PEOPLE = { ann: {}, bo: {}, doc: { role: 'physician' } } as const;

/** All that the phone holds, less what says nothing of a person. */
async function findTraces(page: Page): Promise<string[]> {
  const { cookies, origins } = await page.context().storageState();
  const harmless: string[] = [
    STORED_KEYS.practiceOverride,
    STORED_KEYS.showFunFacts,
    '_ombrixDeviceID',
    'pusherTransportNonTLS',
  ];
  const entries = [...cookies, ...origins.flatMap(({ localStorage }) => localStorage)];
  return entries.map(({ name }) => name).filter((name) => !harmless.includes(name));
}

test('a session outlasts a restart; signing out leaves nothing for the next person', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: PEOPLE });
  const { ann, bo } = practice.people;
  const page = await openPhone(practice);
  const home = shownPage(page, 'ChoosePatientPage');

  await signIn(page, ann);
  await expect(home).toContainText(ann.fullName);
  await page.reload();
  await expect(home).toContainText(ann.fullName);
  const token = await page.evaluate((key) => localStorage.getItem(key), STORED_KEYS.sessionToken);
  const headers = { 'Secure-Authentication-Token': token ?? '' };
  const askServer = async () =>
    (await fetch(`${platform.origin}/api/v2/current_user/session_valid`, { headers })).status;
  expect(await askServer()).toBe(200);

  await signOut(page);
  await expect.poll(askServer).toBe(401);
  await expect.poll(() => findTraces(page)).toEqual([]);
  await expect.poll(() => platform.countSubscribers(ann.channel)).toBe(0);
  await expect(page.locator('body')).not.toContainText(ann.fullName);

  await signIn(page, bo);
  await expect(home).toContainText(bo.fullName);
  await openMenu(page);
  await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible();
  await expect(page.locator('body')).not.toContainText(ann.fullName);
});

test('a reload during the sign-in of the start signs nobody out', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: PEOPLE });
  const page = await openPhone(practice, { as: practice.people.ann });
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();

  const unanswered = page.waitForRequest(/current_user/);
  await page.route(/current_user/, () => {}, { times: 1 });
  await page.reload();
  await unanswered;
  await page.reload();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

test('signing out without a network holds, also once the network is back', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: PEOPLE });
  const page = await openPhone(practice);
  await signIn(page, practice.people.ann);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();

  provokes(/ERR_INTERNET_DISCONNECTED/);
  await page.context().setOffline(true);
  await signOut(page);
  await page.context().setOffline(false);
  await page.reload();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});

test('after a sign-out that the server never heard of, an invitation lets nobody in by the cookie', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    people: PEOPLE,
    preferences: { multiparty_visits_enabled: true },
    visits: { call: { state: 'active', patient: 'bo', provider: 'doc' } },
  });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  await page.context().setOffline(true);
  await signOut(page);
  await page.context().setOffline(false);

  await page.request.post(`/api/v3/visits/${practice.visits.call.id}/attendees`, {
    headers: { 'Secure-Authentication-Token': doc.token },
    data: { kind: 'email', target: ann.email },
  });
  const link = await readInvitation(practice);
  const asked = page.waitForResponse(/\/join$/);
  await page.evaluate((uri) => Reflect.get(globalThis, 'app').handleIntentURI(uri), link);
  expect((await asked).status()).toBe(422);
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});

test('a session that the server has ended starts on the sign-in page', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({ people: PEOPLE });
  const { ann } = practice.people;
  await platform.endSessions(ann);
  provokes(/401/);

  const page = await openPhone(practice, { as: ann });
  await signIn(page, ann);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

const TROUBLES = {
  'without a network': (route) => route.abort(),
  "behind a public network's welcome page": answerWithHTML,
  'during a fault of the server': (route) => route.fulfill({ status: 503, json: { error: 'Down for maintenance' } }),
} satisfies Record<string, (route: Route) => Promise<void>>;

for (const [trouble, play] of Object.entries(TROUBLES)) {
  test(`a start ${trouble} signs nobody out: the next press or start gets in`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    const practice = await platform.makePractice({ people: PEOPLE });
    const { ann } = practice.people;
    provokes(FAILED_REQUEST, /Unexpected token '<'/);
    const home = shownPage(await openPhone(practice, { as: ann }), 'ChoosePatientPage');
    const page = home.page();
    await expect(home).toBeVisible();
    const startInTrouble = async () => {
      await page.route('**/api/**', play);
      await page.reload();
      await expect(shownPage(page, 'LoginPage').getByText('You are still signed in.')).toBeVisible();
    };

    await startInTrouble();
    const tryAgain = page.getByRole('button', { name: 'Try Again' });
    await tryAgain.click();
    await expect(tryAgain).toHaveAttribute('aria-busy', 'false');
    await page.unroute('**/api/**');
    await tryAgain.click();
    await expect(home).toContainText(ann.fullName);

    await startInTrouble();
    await page.unroute('**/api/**');
    await page.reload();
    await expect(home).toContainText(ann.fullName);
  });
}
