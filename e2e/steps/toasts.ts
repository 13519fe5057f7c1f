import { expect, type Locator, type Page } from '@playwright/test';

/** The one before it may still be fading out. */
export const newestToast = (page: Page): Locator => page.getByTestId('toast').last();

/** Waits until it is the only one. */
export async function closeToast(page: Page): Promise<void> {
  const button = page.getByTestId('buttonCloseToast');
  await expect(button).toHaveCount(1);
  await button.click();
}
