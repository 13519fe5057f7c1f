import { defineConfig } from '@playwright/test';
import { BROWSER_ARGS, findJourneyBrowser } from './scripts/lib/browser';

export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.journey.ts',
  fullyParallel: true,
  // Much of a journey is waiting for slides and timers.
  workers: '75%',
  forbidOnly: Boolean(process.env.CI),
  timeout: 90_000,
  expect: { timeout: 15_000 },
  use: {
    actionTimeout: 15_000,
    launchOptions: { executablePath: findJourneyBrowser(), args: BROWSER_ARGS },
  },
});
