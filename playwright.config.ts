import { defineConfig } from '@playwright/test';
import { BROWSER_ARGS, findJourneyBrowser } from './scripts/lib/browser';

/** The longest journeys begin first: one that begins last would hold up the end alone. */
const LONGEST = '**/{whole-road,guests}/*.journey.ts';

export default defineConfig({
  testDir: 'e2e',
  projects: [
    { name: 'longest', testMatch: LONGEST },
    { name: 'others', testMatch: '**/*.journey.ts', testIgnore: LONGEST },
  ],
  fullyParallel: true,
  // Much of a journey is waiting for slides and timers.
  workers: '75%',
  forbidOnly: Boolean(process.env.CI),
  // A busy machine can break a real call off. `npm test` names what passes only at the second try.
  retries: 1,
  // Only a failure lasts so long. On a busy machine everything takes several times as long as usual.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  use: {
    actionTimeout: 30_000,
    launchOptions: { executablePath: findJourneyBrowser(), args: BROWSER_ARGS },
  },
});
