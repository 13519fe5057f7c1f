import type { Page } from '@playwright/test';
import { buildPage, withPage } from './lib/page';
import { median, report } from './report';

const ROUNDS = 12;
const WARM_UP_ROUNDS = 2;
const KEYS = { bare: 'headache', text1: 'headache', phone1: '55501001', date1: '12252020' };

declare const formatted: Set<string>;
declare const keystrokes: number[];

/** From the key going down until the changed text has been laid out. */
function timeKeystrokes() {
  let start = 0;
  Object.assign(globalThis, { keystrokes: [] });
  addEventListener('keydown', () => (start = performance.now()), true);
  addEventListener('input', () => {
    document.body.getBoundingClientRect();
    keystrokes.push(performance.now() - start);
  });
}

/** The median keystroke, and how many other fields were drawn meanwhile. */
async function typeInto(page: Page, name: string, keys: string) {
  await page.getByTestId(name).fill('');
  // The field before has yet to lose its focus mark, and this one's caption to shrink.
  await page.waitForTimeout(400);
  await page.evaluate(() => {
    keystrokes.length = 0;
    formatted.clear();
  });
  await page.keyboard.type(keys, { delay: 20 });
  const { times, drawn } = await page.evaluate(() => ({ times: keystrokes, drawn: [...formatted] }));
  if (times.length !== keys.length) throw new Error(`${name} took ${times.length} of ${keys.length} keys`);
  return { time: median(times), others: drawn.filter((other) => other !== name).length };
}

async function measure(page: Page) {
  await page.goto('/');
  await page.evaluate(timeKeystrokes);
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 });

  const times = new Map(Object.keys(KEYS).map((name): [string, number[]] => [name, []]));
  let othersDrawn = 0;
  // In turns, so that a busy moment of the machine slows all alike.
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const [name, keys] of Object.entries(KEYS)) {
      const { time, others } = await typeInto(page, name, keys);
      if (round >= WARM_UP_ROUNDS) times.get(name)?.push(time);
      othersDrawn += others;
    }
  }

  const typical = (name: string) => median(times.get(name) ?? []);
  for (const kind of ['text', 'phone', 'date']) {
    const name = `keystroke in a ${kind} field, against a bare input`;
    report({ name, value: typical(`${kind}1`), unit: 'ms', baseline: typical('bare'), atMost: 3 });
  }
  report({ name: 'other fields drawn while typing', value: othersDrawn, atMost: 0 });
}

void buildPage('bench/entries/keystroke.tsx').then((folder) => withPage(folder, measure));
