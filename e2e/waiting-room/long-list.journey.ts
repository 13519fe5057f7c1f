import type { TestSwitches } from '../../practice/test-switches/client';
import type { VisitPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { openMenu } from '../steps/navigation';
import { scrollToVisit, visitRows, waitingRoom } from '../steps/waiting-room';

const nameOf = (number: number) => `Patient ${String(number).padStart(3, '0')}`;
const range = (start: number, end: number) => Array.from({ length: end - start }, (_, index) => start + index);

const makeRoom = (platform: TestSwitches, size: number) =>
  platform.makePractice({
    people: {
      doc: { role: 'physician' },
      ...Object.fromEntries(
        range(0, size).map((n) => [`p${n}`, { first_name: 'Patient', last_name: nameOf(n).slice(-3) }]),
      ),
    },
    visits: Object.fromEntries(
      range(0, size).map((n): [string, VisitPlan] => [`v${n}`, { state: 'submitted', patient: `p${n}` }]),
    ),
  });

test('200 visits come in pages of 20 and stay right under a burst of changes', async ({ platform, openPhone }) => {
  const numbers = range(0, 200);
  const practice = await makeRoom(platform, numbers.length);
  const visits = Object.values(practice.visits);
  const page = await openPhone(practice, { as: practice.people.doc });
  const room = waitingRoom(page);
  /** Beyond the first, which is asked for again once the app hears of changes. */
  const pagesAsked = async () =>
    (await practice.requests())
      .filter(({ path }) => path === '/api/v2/visits')
      .map(({ query }) => Number(query.offset))
      .filter((page) => page !== 1);

  await expect(visitRows(room).first()).toContainText(nameOf(0));
  expect(await pagesAsked()).toEqual([]);
  await scrollToVisit(room, visitRows(room, nameOf(199)));
  expect(await pagesAsked()).toEqual(range(2, 11));

  // A fresh list holds the first page alone: all of it goes, and visits that were never loaded move up.
  await page.reload();
  await expect(visitRows(room).first()).toContainText(nameOf(0));
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const goes = (n: number) => n < 20 || (n < 120 && n % 3 === 2);
  await Promise.all(
    visits.filter((_, n) => goes(n)).map((visit, n) => platform.moveVisit(visit, n % 2 ? 'canceled' : 'completed')),
  );
  await Promise.all(visits.slice(21, 22).map((visit) => platform.moveVisit(visit, 'active')));
  await expect(visitRows(room).first()).toContainText(new RegExp(`${nameOf(21)}.*In Visit`));

  const seen = new Set<string>();
  await expect(async () => {
    for (const text of await visitRows(room).allTextContents()) seen.add(text.match(/Patient \d{3}/)?.[0] ?? text);
    await room.getByTestId('dataSourceList').evaluate((view) => view.scrollBy(0, view.clientHeight));
    expect(seen).toContain(nameOf(199));
  }).toPass({ intervals: [50], timeout: 45_000 });
  expect([...seen].sort()).toEqual(numbers.filter((n) => !goes(n)).map(nameOf));
});

test('visits that come and go leave the provider where they are in a list of 150', async ({ platform, openPhone }) => {
  const practice = await makeRoom(platform, 150);
  const page = await openPhone(practice, { as: practice.people.doc });
  const room = waitingRoom(page);
  await expect(visitRows(room).first()).toContainText(nameOf(0));
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const row = visitRows(room, nameOf(55));
  await scrollToVisit(room, row);
  await row.scrollIntoViewIfNeeded();

  for (const number of [3, 7]) {
    const reload = page.waitForResponse(/\/visits\?/);
    await platform.moveVisit({ id: 0, ...practice.visits[`v${number}`] }, 'canceled');
    await reload;
  }
  await expect(room.getByTestId('rowClick53')).toContainText(nameOf(55));
  await expect(row).toBeInViewport();
});

test('a visit that arrives while the list is still loading is not missed', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' } },
    visits: { first: { state: 'submitted', patient: 'ann' } },
  });
  const page = await openPhone(practice, { as: practice.people.doc, link: 'ombrix://navigate?flow=visitHistory' });
  await expect(page.getByText('There are no past visits.')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  await page.route(
    /\/visits\?/,
    async (route) => {
      const response = await route.fetch();
      const isStored = page.waitForResponse(/memberships/);
      await practice.addVisit({ state: 'submitted', patient: 'bob' });
      await isStored;
      await route.fulfill({ response });
    },
    { times: 1 },
  );
  await openMenu(page);
  await page.getByRole('button', { name: 'Waiting Room' }).click();
  await expect(visitRows(waitingRoom(page))).toHaveText([/Ann Sample/, /Bob Sample/]);
});

test('a list that fails to load is not shown as empty, and loads once the server is back', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { waiting: { state: 'submitted' } },
  });
  provokes(/status of 500/, /subscribed: Error/);
  await practice.failNext('GET /visits', { times: 99 });
  const room = waitingRoom(await openPhone(practice, { as: practice.people.doc }));
  await expect(room.getByRole('alert')).toContainText('told to fail');
  await expect(room).not.toContainText('no patients');

  await practice.clearFaults();
  await expect(visitRows(room)).toHaveText([/Ann Sample/]);
  await expect(room.getByRole('alert')).toBeHidden();
});

test('a refused list is asked for again at a press', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { waiting: { state: 'submitted' } },
  });
  provokes(/status of 403/);
  await practice.failNext('GET /visits', { status: 403, times: 99 });
  const room = waitingRoom(await openPhone(practice, { as: practice.people.doc }));
  await expect(room.getByRole('alert')).toContainText('told to fail');
  await practice.clearFaults();
  await room.getByRole('button', { name: 'Try Again' }).click();
  await expect(visitRows(room)).toHaveText([/Ann Sample/]);
});

test('a patient who comes in shows by itself, whatever answers get lost', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people: { ann: {}, bob: {}, doc: { role: 'physician' } } });
  const room = waitingRoom(await openPhone(practice, { as: practice.people.doc }));
  await expect(room).toContainText('There are no patients in your waiting room.');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  await practice.failNext('GET /visits', { answer: 'drop', times: 2 });
  await practice.addVisit({ state: 'submitted', patient: 'ann' });
  await expect(visitRows(room)).toHaveText([/Ann Sample/]);
  await practice.failNext('GET /visits', { answer: 'drop' });
  await practice.addVisit({ state: 'submitted', patient: 'bob' });
  await expect(visitRows(room)).toHaveText([/Ann Sample/, /Bob Sample/]);
  await expect(room.getByRole('alert')).toBeHidden();
});
