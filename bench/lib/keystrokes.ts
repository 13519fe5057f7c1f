import type { Page } from '@playwright/test';

declare const keystrokes: number[];

/** Notes how long each key takes, from going down until the changed text has been laid out. */
export async function watchKeystrokes(page: Page): Promise<void> {
  await page.evaluate(() => {
    let start = 0;
    Object.assign(globalThis, { keystrokes: [] });
    addEventListener('keydown', () => (start = performance.now()), true);
    addEventListener('input', () => {
      document.body.getBoundingClientRect();
      keystrokes.push(performance.now() - start);
    });
  });
}
