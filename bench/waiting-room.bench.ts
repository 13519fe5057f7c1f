import { expect, type Page } from '@playwright/test';
import type { StorePatch } from '#/store/data-store';
import { scrollToVisit, visitRows, waitingRoom } from '../e2e/steps/waiting-room';
import type { RunningPracticePlatform } from '../practice/platform';
import { TestSwitches } from '../practice/test-switches/client';
import type { VisitPlan } from '../practice/test-switches/plans';
import { timeNotice, watchCommits } from './lib/notices';
import { buildPage, slowDown, withPage } from './lib/page';
import { measureInTurns } from './lib/turns';
import { median, report } from './report';

const ROUNDS = 15;
const FULL_ROOM = 100;
const SMALL_ROOM = 10;
const SETTLING_MS = 2000;

declare const drawings: (string | undefined)[];
declare function countComponents(): number;

/**
 * The drawings since the last call, each by the key of the row around it. Now and then a row is among them because it
 * keeps its waiting time moving, hence the medians.
 */
const takeDrawings = (page: Page) => page.evaluate(() => drawings.splice(0));

/** Opens the waiting room of a provider with that many patients, and scrolls to the last. */
async function openWaitingRoom(page: Page, origin: string, patients: number) {
  const names = Array.from({ length: patients }, (_, index) => `No${index + 1}`);
  const practice = await new TestSwitches(origin).makePractice({
    people: {
      doc: { role: 'physician' },
      late: { last_name: 'Late' },
      ...Object.fromEntries(names.map((name) => [name, { last_name: name }])),
    },
    visits: Object.fromEntries(names.map((name): [string, VisitPlan] => [name, { state: 'submitted', patient: name }])),
  });
  await page.goto(`/?practiceHandle=${practice.handle}&sessionToken=${practice.people.doc.token}`);
  const room = waitingRoom(page);
  await scrollToVisit(room, visitRows(room, `No${patients}`));
  await page.waitForTimeout(SETTLING_MS);
  return { practice, room };
}

async function measureNotices(page: Page, { origin }: RunningPracticePlatform) {
  const { practice, room } = await openWaitingRoom(page, origin, FULL_ROOM);
  const { id } = Object.values(practice.people).at(-1) ?? {};
  const changes = {
    nothing: (round: number): StorePatch => ({ data: { session: { selectedState: `State ${round}` } } }),
    name: (round: number): StorePatch => ({ data: { users: [{ id, full_name: `Name ${round}` }] } }),
    everything: (round: number): StorePatch => ({ ui: { forceFullUpdateCounter: round } }),
  };
  const places: Record<keyof typeof changes, number[]> = { nothing: [], name: [], everything: [] };
  let round = 0;

  await slowDown(page);
  const typical = await measureInTurns(['nothing', 'name', 'everything'], ROUNDS, async (change) => {
    await takeDrawings(page);
    const { time } = await timeNotice(page, changes[change](++round));
    places[change].push(new Set(await takeDrawings(page)).size);
    return time;
  });
  await expect(visitRows(room, 'Name ')).toHaveCount(1);

  const name = `waiting room of ${FULL_ROOM}`;
  const baseline = typical('everything');
  report({ name: `${name}: mounted rows`, value: await visitRows(room).count() });
  report({ name: `${name}: mounted components`, value: await page.evaluate(() => countComponents()) });
  report({ name: `${name}: drawn when nothing shown changes`, value: median(places.nothing), atMost: 0 });
  report({ name: `${name}: places drawn for a name`, value: median(places.name), atMost: 1 });
  report({
    name: `${name}: that notice, against all`,
    value: typical('nothing'),
    unit: 'ms',
    baseline,
    atMost: 0.08,
  });
  report({
    name: `${name}: a new name, against all`,
    value: typical('name'),
    unit: 'ms',
    baseline,
    atMost: 0.2,
  });
}

async function countDrawingsOfArrival(page: Page, { origin }: RunningPracticePlatform) {
  const { practice, room } = await openWaitingRoom(page, origin, SMALL_ROOM);
  await takeDrawings(page);
  await practice.addVisit({ state: 'submitted', patient: 'late' });
  await expect(visitRows(room, 'Late')).toBeVisible();
  await page.waitForTimeout(SETTLING_MS);
  const { length } = await takeDrawings(page);
  const baseline = await page.evaluate(() => countComponents());
  const name = `drawings for one more in ${SMALL_ROOM}, against components`;
  report({ name, value: length, baseline, atMost: 1 });
}

async function main(): Promise<void> {
  const folder = await buildPage('bench/entries/waiting-room.tsx');
  // Each on a phone of its own, which would else keep to the practice of the one before.
  for (const measure of [measureNotices, countDrawingsOfArrival]) {
    await withPage(folder, async (page, platform) => {
      await watchCommits(page);
      await measure(page, platform);
    });
  }
}

void main();
