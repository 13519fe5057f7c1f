import { expect, type Locator, type Page } from '@playwright/test';
import { openMenu } from './navigation';
import { shownPage } from './sign-in';

/** The rows of the waiting room or the visit history, by any text in them. */
export function visitRows(list: Locator, text = ''): Locator {
  return list.getByTestId(/^rowClick/).filter({ hasText: text });
}

export function waitingRoom(page: Page): Locator {
  return shownPage(page, 'WaitingRoomPage');
}

/** Taps the row itself, not one of its actions. */
export async function tapVisit(row: Locator): Promise<void> {
  await row.getByRole('button').first().click();
}

/** Gives the visit's page. */
export async function openWaitingVisit(page: Page, patientName: string): Promise<Locator> {
  await tapVisit(visitRows(waitingRoom(page), patientName));
  const info = shownPage(page, 'VisitInfoPage');
  await expect(info).toContainText(patientName);
  return info;
}

/** By the side menu. Gives the list. */
export async function openVisitHistory(page: Page): Promise<Locator> {
  await openMenu(page);
  await page.getByTestId('sideMenuItem-VisitHistoryPage').click();
  const history = shownPage(page, 'VisitHistoryPage');
  await expect(history).toBeVisible();
  return history;
}

/** Scrolls to the list's end until the row is there. */
export async function scrollToVisit(list: Locator, row: Locator): Promise<void> {
  await expect(async () => {
    await list.getByTestId('dataSourceList').evaluate((view) => view.scrollBy(0, view.clientHeight));
    await expect(row).toBeVisible({ timeout: 100 });
  }).toPass({ intervals: [0], timeout: 45_000 });
}
