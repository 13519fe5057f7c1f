import { expect, type Locator, type Page, type Route } from '@playwright/test';

/** What the browser's console says of a request that failed. */
export const FAILED_REQUEST = /Failed to load resource/;
export const UNREACHABLE = 'The server could not be reached';
export const OUTCOME_UNKNOWN = "it isn't known yet whether this was done";

export function answerWithHTML(route: Route): Promise<void> {
  return route.fulfill({ contentType: 'text/html', body: '<h1>Welcome to our Wi-Fi</h1>' });
}

/** The request takes effect, but the app never hears of it. */
export function loseAnswer(route: Route): Promise<void> {
  return route.fetch().then(() => route.abort());
}

/** The connection breaks while the server is still at work, and the request takes effect some seconds later. */
export async function finishLate(route: Route): Promise<void> {
  const request = route.request();
  const { request: line } = request.frame().page();
  await route.abort();
  setTimeout(() => void line.fetch(request).catch(() => {}), 4000);
}

/** Keeps the next request to that path from the server. Settles once it is on its way, with what lets it go on. */
export function holdRequest(page: Page, path: string): Promise<() => Promise<void>> {
  return new Promise((resolve) => {
    void page.route(`**/${path}`, (route) => resolve(() => route.continue()), { times: 1 });
  });
}

/** Refuses what is sent there next, but only once the person has gone on to another page. */
export async function refuseOnceLeft(page: Page, path: string): Promise<void> {
  let isOver = false;
  await page.route(`**/${path}`, async (route) => {
    if (isOver || route.request().method() !== 'POST') return route.fallback();
    isOver = true;
    const scene = page.locator('[data-testid^="sceneContainer/"]:not([aria-hidden="true"] *)');
    await expect(page.getByTestId((await scene.getAttribute('data-testid')) ?? '')).toHaveCount(0);
    return route.fulfill({ status: 422, json: { error: 'Not now.' } });
  });
}

/** A button's own is hidden from screen readers, and so has no role. */
export function spinners(page: Page): Locator {
  return page.getByRole('progressbar').or(page.getByTestId('button-spinner'));
}

/** The person reads what happened, and nothing goes on waiting. */
export async function expectFailureTold(page: Page, text: string): Promise<void> {
  // The one before it may still be fading out.
  await expect(page.getByTestId('toast').filter({ hasText: text })).toBeVisible();
  await expect(spinners(page)).toHaveCount(0);
}
