import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { expect, type Page } from '@playwright/test';
import { scrollToVisit, visitRows, waitingRoom } from '../e2e/steps/waiting-room';
import type { RunningPracticePlatform } from '../practice/platform';
import { TestSwitches } from '../practice/test-switches/client';
import type { VisitPlan } from '../practice/test-switches/plans';
import { timeNotice, watchCommits } from './lib/notices';
import { buildPage, PHONE_WINDOW, slowDown, withPage } from './lib/page';
import { measureInTurns } from './lib/turns';
import { report } from './report';

const ROUNDS = 15;
const ROWS = 100;
const READY = { blank: '[data-testid=blank]', app: 'input[aria-label="Email Address"]' };

declare const shownAt: Promise<number>;
declare function countComponents(): number;

/** Notes when the element has been painted and the page is free to take a key. */
function watchFor(selector: string) {
  const shownAt = new Promise((resolve) => {
    const observer = new MutationObserver(() => {
      if (!document.querySelector(selector)) return;
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now())));
    });
    observer.observe(document, { childList: true, subtree: true });
  });
  Object.assign(globalThis, { shownAt });
}

/** In a context of its own, so that nothing is stored, cached or compiled yet. */
async function timeColdStart(other: Page, origin: string, side: keyof typeof READY): Promise<number> {
  const page = await other.context().browser()?.newPage({ viewport: PHONE_WINDOW });
  if (!page) throw new Error('There is no browser');
  await page.addInitScript(watchFor, READY[side]);
  await slowDown(page);
  await page.goto(origin, { waitUntil: 'commit' });
  const time = await page.evaluate(() => shownAt);
  if (side === 'app') {
    await page.locator(READY.app).pressSequentially('ann');
    await expect(page.locator(READY.app)).toHaveValue('ann');
  }
  await page.close();
  return time;
}

async function measureColdStart(folders: Record<keyof typeof READY, string>) {
  const typical = await withPage(folders.blank, (_, blank) =>
    withPage(folders.app, (page, app) =>
      measureInTurns(['blank', 'app'], ROUNDS, (side) => timeColdStart(page, { blank, app }[side].origin, side)),
    ),
  );
  const name = 'cold start to the sign-in form, against a blank app';
  report({ name, value: typical('app'), unit: 'ms', baseline: typical('blank'), atMost: 3 });

  const [app, blank] = [readFileSync(join(folders.app, 'app.js')), readFileSync(join(folders.blank, 'app.js'))];
  report({ name: 'bundle', value: app.length / 1000, unit: 'kB', baseline: blank.length / 1000 });
  report({ name: 'bundle, compressed', value: gzipSync(app).length / 1000, unit: 'kB' });
}

async function measureWaitingRoom(page: Page, { origin }: RunningPracticePlatform) {
  const names = Array.from({ length: ROWS }, (_, index) => `No${index + 1}`);
  const practice = await new TestSwitches(origin).makePractice({
    people: { doc: { role: 'physician' }, ...Object.fromEntries(names.map((name) => [name, { last_name: name }])) },
    visits: Object.fromEntries(names.map((name): [string, VisitPlan] => [name, { state: 'submitted', patient: name }])),
  });
  await watchCommits(page);
  await page.goto(`/?practiceHandle=${practice.handle}&sessionToken=${practice.people.doc.token}`);
  const room = waitingRoom(page);
  await scrollToVisit(room, visitRows(room, `No${ROWS}`));

  await slowDown(page);
  const typical = await measureInTurns(['notice'], ROUNDS, async () => (await timeNotice(page)).time);
  const name = `waiting room of ${ROWS}`;
  report({ name: `${name}: mounted rows`, value: await visitRows(room).count() });
  report({ name: `${name}: mounted components`, value: await page.evaluate(() => countComponents()) });
  report({ name: `${name}: one store notice`, value: typical('notice'), unit: 'ms' });
}

async function main(): Promise<void> {
  const blank = await buildPage('bench/entries/blank.tsx', 'bench/entries/blank-metro.config.js');
  await measureColdStart({ blank, app: await buildPage('src/index.ts') });
  await withPage(await buildPage('bench/entries/waiting-room.tsx'), measureWaitingRoom);
}

void main();
