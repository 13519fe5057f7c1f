import type { Page } from '@playwright/test';
import type { StorePatch } from '#/store/data-store';
import type { WatchedStore } from '../entries/watched-store';

declare const store: WatchedStore;
/** When each commit had been laid out. */
declare const commitTimes: number[];

/** Call it before the page loads: React looks for its developer tools once, and a release build tells nobody else. */
export async function watchCommits(page: Page): Promise<void> {
  await page.addInitScript(() => {
    Object.assign(globalThis, {
      commitTimes: [],
      __REACT_DEVTOOLS_GLOBAL_HOOK__: {
        supportsFiber: true,
        inject() {},
        onCommitFiberRoot() {
          document.body.getBoundingClientRect();
          commitTimes.push(performance.now());
        },
      },
    });
  });
}

/**
 * Changes a page's `WatchedStore`. The time runs from the notice until the components have been told and the first
 * commit, if there is one, has been laid out.
 */
export function timeNotice(page: Page, change: StorePatch): Promise<{ time: number; commits: number }> {
  return page.evaluate(async (change) => {
    await store.multiDispatchUpdate(change);
    const toldAt = performance.now();
    // All commits have followed by then.
    await new Promise((resolve) => setTimeout(resolve, 300));
    const commits = commitTimes.filter((time) => time > store.lastNoticeTime);
    return { time: Math.max(toldAt, commits[0] ?? 0) - store.lastNoticeTime, commits: commits.length };
  }, change);
}
