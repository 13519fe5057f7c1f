import { expect, type Page } from '@playwright/test';
import type { WatchedStore } from './entries/watched-store';
import { buildPage, withPage } from './lib/page';
import { report } from './report';

declare const store: WatchedStore;

const TRIPS = 50;
/** The first trips fill caches, and the browser goes on compiling what is used often. That is no leak. */
const WARM_UP_TRIPS = 25;

async function pressAndArrive(page: Page, testID: string, destination: string): Promise<void> {
  await page.getByTestId(testID).click();
  await expect(page.getByTestId(/^sceneContainer/)).toHaveCount(2);
  await page.waitForFunction(() => document.querySelectorAll('[data-testid^="sceneContainer"]').length === 1);
  await expect(page.getByTestId(`sceneContainer/Page/debug/${destination}`)).toBeVisible();
}

async function travel(page: Page, trips: number) {
  for (let trip = 0; trip < trips; trip++) {
    await pressAndArrive(page, 'button-next', 'SettingsPage');
    await pressAndArrive(page, 'back', 'HelpPage');
  }
  await expect(page.getByTestId('headerBar')).toHaveCount(1);
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  return { heap: usedSize / 2 ** 20, subscribers: await page.evaluate(() => store.subscriberCount) };
}

async function main(): Promise<void> {
  await withPage(await buildPage('bench/entries/navigation.tsx'), async (page) => {
    await page.goto('/');
    const before = await travel(page, WARM_UP_TRIPS);
    const after = await travel(page, TRIPS);
    report({
      name: `store subscribers after ${TRIPS} trips`,
      value: after.subscribers,
      baseline: before.subscribers,
      atMost: 1,
    });
    report({
      name: `collected heap after ${TRIPS} trips`,
      value: after.heap,
      unit: 'MB',
      baseline: before.heap,
      atMost: 1.1,
    });
  });
}

void main();
