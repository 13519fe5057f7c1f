import { expect, type FrameLocator, type Page } from '@playwright/test';

/** The phone's back button. Not Playwright's `goBack`, which waits for a load that never comes. */
export const pressBrowserBack = (page: Page) => page.evaluate(() => history.back());

/** In any language, and never by the header bar that slides out. */
export const openMenu = (app: Page | FrameLocator) =>
  app.locator('[data-testid="openSideMenu"]:not([aria-hidden="true"] *)').click();

export async function chooseFromMenu(app: Page | FrameLocator, name: string): Promise<void> {
  await openMenu(app);
  await app.getByTestId(`sideMenuItem-${name}`).click();
}

/**
 * A click aimed at a sliding page may miss. Playwright sees that, unless it hit a frame of rich text, and scrolls before it
 * tries again. On a busy machine that scroll may come after the press has begun, and ends it.
 */
export async function waitForSlideEnd(page: Page): Promise<void> {
  await expect(page.locator('[data-testid^="sceneContainer/"]')).toHaveCount(1);
}

/** As after a while in the background. */
export function comeToFront(page: Page): Promise<unknown> {
  return page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
}
