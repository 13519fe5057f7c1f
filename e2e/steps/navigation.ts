import type { FrameLocator, Page } from '@playwright/test';

/** The phone's back button. Not Playwright's `goBack`, which waits for a load that never comes. */
export const pressBrowserBack = (page: Page) => page.evaluate(() => history.back());

export async function chooseFromMenu(app: Page | FrameLocator, name: string): Promise<void> {
  await app.getByTestId('openSideMenu').last().click();
  await app.getByTestId(`sideMenuItem-${name}`).click();
}
