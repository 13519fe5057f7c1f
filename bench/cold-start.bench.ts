import { readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { expect, type Page } from '@playwright/test';
import { buildApp, buildPage, PHONE_WINDOW, slowDown, withPage } from './lib/page';
import { measureInTurns } from './lib/turns';
import { report } from './report';

/** One slowed start differs from the next by a quarter. */
const START_ROUNDS = 31;
const READY = { blank: '[data-testid=blank]', app: 'input[aria-label="Email Address"]' };

type Folders = Record<keyof typeof READY, string>;

declare const shownAt: Promise<number>;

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

async function measureColdStart(folders: Folders) {
  const typical = await withPage(folders.blank, (_, blank) =>
    withPage(folders.app, (page, app) =>
      measureInTurns(['blank', 'app'], START_ROUNDS, (side) => timeColdStart(page, { blank, app }[side].origin, side)),
    ),
  );
  const name = 'cold start to the sign-in form, against a blank app';
  report({ name, value: typical('app'), unit: 'ms', baseline: typical('blank'), atMost: 3 });
}

/** The scripts of a built page: those that it asks for at once, and all. */
function readScripts(folder: string) {
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  const names = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.js'));
  const read = (some: string[]) => Buffer.concat(some.map((name) => readFileSync(join(folder, name))));
  return { first: read(names.filter((name) => page.includes(basename(name)))), all: read(names) };
}

function reportSizes(folders: Folders): void {
  const { first, all } = readScripts(folders.app);
  const baseline = readScripts(folders.blank).all.length / 1000;
  report({ name: 'bundle', value: all.length / 1000, unit: 'kB', baseline });
  report({ name: 'bundle, compressed', value: gzipSync(all).length / 1000, unit: 'kB' });
  report({ name: 'bundle: what the sign-in form waits for', value: first.length / 1000, unit: 'kB', baseline });
}

async function main(): Promise<void> {
  const blank = await buildPage('bench/entries/blank.tsx', 'bench/entries/blank-metro.config.js');
  const app = await buildApp();
  await measureColdStart({ blank, app });
  reportSizes({ blank, app });
}

void main();
