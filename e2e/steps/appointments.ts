import type { Locator, Page } from '@playwright/test';
import { shownPage } from './sign-in';

export function patientHome(page: Page): Locator {
  return shownPage(page, 'UpcomingVisitPage');
}

/** The row of an upcoming visit, by any text in it. */
export function upcomingVisit(page: Page, text = ''): Locator {
  return patientHome(page)
    .getByTestId(/^rowClick/)
    .filter({ hasText: text });
}

/** `day` is written as "March 5, 2027", and must lie in the month that is shown. */
export async function pickDay(page: Page, day: string): Promise<void> {
  await shownPage(page, 'ScheduleVisitPage')
    .getByRole('button', { name: `${day}, Available` })
    .click();
}

/** `time` is a slot's caption, such as "9:30am EST". Goes on to the next page. */
export async function pickTime(page: Page, time: string): Promise<void> {
  const schedule = shownPage(page, 'ScheduleVisitPage');
  await schedule.getByRole('button', { name: time, exact: true }).click();
  await schedule.getByRole('button', { name: 'Continue' }).click();
}
