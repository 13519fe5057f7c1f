import type { Page } from '@playwright/test';
import { buildPage, withPage } from './lib/page';
import { report } from './report';

const LAST_ROW = 'rowClick1999';
const TIME_LIMIT = 90_000;

/** Scrolls down a screen at a time, each time until a row fills the bottom edge, and counts the rows on the way. */
async function scrollThrough([lastRow, timeLimit]: readonly [string, number]) {
  const list = document.querySelector('[data-testid=dataSourceList]');
  if (!list) throw new Error('There is no list');
  const start = performance.now();
  let mostMounted = 0;

  for (;;) {
    await new Promise(requestAnimationFrame);
    mostMounted = Math.max(mostMounted, list.querySelectorAll('[data-testid^=rowClick]').length);
    const row = document.elementFromPoint(innerWidth / 2, innerHeight - 10)?.closest('[data-testid^=rowClick]');
    const time = performance.now() - start;
    if (row?.getAttribute('data-testid') === lastRow) return { mostMounted, time };
    if (time > timeLimit) throw new Error('The last row was never reached');
    if (row) list.scrollTop += list.clientHeight;
  }
}

async function measure(page: Page) {
  for (const [rows, address] of [
    ['patient rows', '/'],
    ['one-line rows', '/?low'],
  ] as const) {
    await page.goto(address);
    await page.getByTestId('rowClick0').waitFor();
    const { mostMounted, time } = await page.evaluate(scrollThrough, [LAST_ROW, TIME_LIMIT] as const);
    report({ name: `most mounted of 2,000 ${rows}`, value: mostMounted, atMost: 400 });
    report({ name: `scrolling through 2,000 ${rows}`, value: time / 1000, unit: 's' });
  }
}

void buildPage('bench/entries/list.tsx').then((folder) => withPage(folder, measure));
