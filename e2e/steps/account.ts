import type { Locator, Page } from '@playwright/test';
import { chooseFromMenu } from './navigation';
import { shownPage } from './sign-in';

/** Staff have it in their side menu. */
export async function openAccountArea(page: Page): Promise<Locator> {
  await chooseFromMenu(page, 'MyAccountPage');
  return shownPage(page, 'MyAccountPage');
}

/** From the account area's list. */
export async function openAccountTab(page: Page, caption: string): Promise<Locator> {
  const area = shownPage(page, 'MyAccountPage');
  await area.getByRole('button', { name: caption }).click();
  return area;
}

export const goBack = (page: Page) => page.locator('[data-testid="back"]:not([aria-hidden="true"] *)').first().click();
