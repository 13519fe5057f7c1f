import type { Page } from '@playwright/test';
import type { Content, Stage } from './entries/components';
import type { WatchedStore } from './entries/watched-store';
import { timeNotice, watchCommits } from './lib/notices';
import { buildPage, slowDown, withPage } from './lib/page';
import { measureInTurns } from './lib/turns';
import { report } from './report';

const SIDES = ['plain', 'styled'] as const;
const ROUNDS = 31;
const MOUNTS = 50;

declare const stage: Stage;
declare const store: WatchedStore;
declare const commitTimes: number[];
declare const pendingTimers: Set<unknown>;

/** Answers the time until the content has been laid out. */
function show(page: Page, content: Content): Promise<number> {
  return page.evaluate(async (content) => {
    const before = commitTimes.length;
    const start = performance.now();
    stage.show(content);
    while (commitTimes.length === before) await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    return (commitTimes.at(-1) ?? Number.NaN) - start;
  }, content);
}

async function whileShown<Result>(page: Page, content: Content, use: (mountTime: number) => Promise<Result>) {
  const result = await use(await show(page, content));
  await show(page, 'nothing');
  return result;
}

async function measureTimes(page: Page) {
  let round = 0;
  const redraw = () =>
    timeNotice(page, {
      ui: { forceFullUpdateCounter: ++round },
      data: { session: { selectedState: `State ${round}` } },
    });
  const mount = await measureInTurns(SIDES, ROUNDS, (side) => whileShown(page, side, async (time) => time));
  const full = await measureInTurns(SIDES, ROUNDS, (side) => whileShown(page, side, async () => (await redraw()).time));
  for (const [name, typical, atMost] of [
    ['mounting 1,000 styled components, against plain ones', mount, 2],
    ['a full redraw of them, against plain ones', full, 1.5],
  ] as const) {
    report({ name, value: typical('styled'), unit: 'ms', baseline: typical('plain'), atMost });
  }
  const { commits } = await whileShown(page, 'styled', redraw);
  report({ name: 'commits for a full redraw', value: commits, atMost: 1 });
}

function watchTimers() {
  const { setTimeout: start, clearTimeout: stop } = window;
  Object.assign(globalThis, {
    pendingTimers: new Set(),
    setTimeout(operation: () => void, milliseconds: number) {
      const timer = start(() => {
        pendingTimers.delete(timer);
        operation();
      }, milliseconds);
      pendingTimers.add(timer);
      return timer;
    },
    clearTimeout(timer: number) {
      pendingTimers.delete(timer);
      stop(timer);
    },
  });
}

async function countLeftovers(page: Page) {
  const count = () =>
    page.evaluate(() => ({
      subscribers: store.subscriberCount,
      timers: pendingTimers.size,
      'registry entries': stage.countRegistryEntries(),
    }));
  await page.evaluate(watchTimers);
  for (let mount = 0; mount < MOUNTS; mount += 1) {
    const held = await whileShown(page, 'waiting', count);
    if (Math.min(...Object.values(held)) < 1000) throw new Error(`The count misses some: ${JSON.stringify(held)}`);
  }
  for (const [kind, value] of Object.entries(await count())) {
    report({ name: `${kind} left after ${MOUNTS} mounts`, value, atMost: 0 });
  }
}

async function measure(page: Page) {
  await watchCommits(page);
  await page.goto('/');
  await page.waitForFunction(() => 'stage' in globalThis);
  await slowDown(page);
  await measureTimes(page);
  await countLeftovers(page);
}

void buildPage('bench/entries/components.tsx').then((folder) => withPage(folder, measure));
