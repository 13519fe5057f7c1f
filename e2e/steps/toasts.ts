import type { Locator, Page } from '@playwright/test';

/** The one before it may still be fading out. */
export const newestToast = (page: Page): Locator => page.getByTestId('toast').last();
