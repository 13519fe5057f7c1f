import type { Page } from '@playwright/test';

const MARK = 'storageIsFilled';

/**
 * What the app finds on the device when it first starts there. Playwright's `storageState` would open a page for it,
 * which takes a third as much of the processor as the start of the app.
 */
export async function fillStorage(page: Page, origin: string, entries: Record<string, string>): Promise<void> {
  await page.addInitScript(
    ([home, mark, stored]) => {
      // Blank pages and frames of rich text have no storage.
      if (window.origin !== home || sessionStorage.getItem(mark)) return;
      sessionStorage.setItem(mark, 'true');
      for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
    },
    [origin, MARK, entries] as const,
  );
}
