import { expect, type Locator, type Page, type Route } from '@playwright/test';
import type { PageName } from '#/component/route-names';
import { createResolvable } from '#/core/utils/promises';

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

type Release = () => Promise<void>;

/** Wait for it, or what comes next may slip through. Then ask it for what was held, which settles once that is there. */
type Hold = () => Promise<Release>;

async function holdNext(page: Page, url: string | RegExp, take: (route: Route) => Promise<Release>): Promise<Hold> {
  const held = createResolvable<Release>();
  let isHeld = false;
  // Without `times`: when the last such route has expired, Playwright lets go whatever the others still hold.
  await page.route(url, async (route) => {
    if (isHeld) return route.fallback();
    isHeld = true;
    held.resolve(await take(route));
  });
  return () => held;
}

/** Keeps the next request to that path from the server, until it is let go. */
export function holdRequest(page: Page, path: string): Promise<Hold> {
  return holdNext(page, `**/${path}`, async (route) => () => route.continue());
}

/** Keeps the next such answer, once the server has given it, from the phone, until it is handed on. */
export function holdAnswer(page: Page, url: RegExp): Promise<Hold> {
  return holdNext(page, url, async (route) => {
    const response = await route.fetch();
    return () => route.fulfill({ response });
  });
}

/** Refuses what the named page sends there next, but only once the person has gone on to another one. */
export async function refuseOnceLeft(page: Page, name: PageName, path: string): Promise<void> {
  let isOver = false;
  await page.route(`**/${path}`, async (route) => {
    if (isOver || route.request().method() !== 'POST') return route.fallback();
    isOver = true;
    await expect(page.locator(`[data-testid^="sceneContainer/"][data-testid$="/${name}"]`)).toHaveCount(0);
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
