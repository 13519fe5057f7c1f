import type { Page } from '@playwright/test';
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

/** Changes a page's `WatchedStore`. The time runs from the notice until its first commit has been laid out. */
export function timeNotice(page: Page): Promise<{ time: number; commits: number }> {
  return page.evaluate(async () => {
    await store.dispatch(store.actions.updateSessionSelectedState(String(store.lastNoticeTime)));
    const before = commitTimes.filter((time) => time < store.lastNoticeTime).length;
    while (commitTimes.length === before) await new Promise(requestAnimationFrame);
    // Further commits would follow by now.
    await new Promise((resolve) => setTimeout(resolve, 100));
    return { time: (commitTimes[before] ?? Number.NaN) - store.lastNoticeTime, commits: commitTimes.length - before };
  });
}
