import type { Page } from '@playwright/test';
import type { Side } from './entries/chart';
import { watchKeystrokes } from './lib/keystrokes';
import { buildPage, slowDown, withPage } from './lib/page';
import { measureInTurns } from './lib/turns';
import { median, report } from './report';

const ROUNDS = 15;
const KEYS = 'headache';
const FIELDS: Record<Side, string> = { lone: 'Lone note', chart: 'Note 4' };

declare const stage: { show(side: Side): void; drawnFields: Set<string> };
declare const keystrokes: number[];
declare const vault: { write(): Promise<number>; countReads(): number };

async function measure(page: Page) {
  await page.goto('/');
  await page.waitForFunction(() => 'stage' in globalThis);
  await watchKeystrokes(page);
  await slowDown(page);

  let requests = 0;
  let isTyping = false;
  page.on('request', () => {
    // A chart that is opened, or entered after a while, looks for what others have written.
    if (isTyping) requests += 1;
  });
  let othersDrawn = 0;
  const typical = await measureInTurns<Side>(['lone', 'chart'], ROUNDS, async (side) => {
    await page.evaluate((side) => stage.show(side), side);
    const field = page.getByLabel(FIELDS[side], { exact: true });
    await field.press('Control+End');
    // The field before has yet to lose its focus mark.
    await page.waitForTimeout(400);
    await page.evaluate(() => {
      keystrokes.length = 0;
      stage.drawnFields.clear();
    });
    isTyping = true;
    await page.keyboard.type(KEYS, { delay: 20 });
    isTyping = false;
    const { times, drawn } = await page.evaluate(() => ({ times: keystrokes, drawn: [...stage.drawnFields] }));
    if (times.length !== KEYS.length || !drawn.includes(FIELDS[side])) throw new Error('Some keys went unseen');
    othersDrawn += drawn.length - 1;
    return median(times);
  });

  const name = 'keystroke in a chart of ten notes, against a lone field';
  report({ name, value: typical('chart'), unit: 'ms', baseline: typical('lone'), atMost: 1.5 });
  report({ name: 'other notes drawn while typing', value: othersDrawn, atMost: 0 });
  report({ name: 'requests sent while typing', value: requests, atMost: 0 });
}

async function measureWrite(page: Page) {
  await page.clock.install();
  await page.goto('/');
  await page.waitForFunction(() => 'vault' in globalThis);
  const time = await page.evaluate(() => vault.write());
  // Long after the app has looked whether another device has undone it.
  await page.clock.runFor(300_000);
  const reads = await page.evaluate(() => vault.countReads());
  report({ name: 'a write into a chart of 30 notes of 3,000 characters', value: time, unit: 'ms' });
  report({ name: 'reads for that write', value: reads, atMost: 3 });
}

async function run() {
  await withPage(await buildPage('bench/entries/chart.tsx'), measure);
  await withPage(await buildPage('bench/entries/vault.ts'), measureWrite);
}

void run();
