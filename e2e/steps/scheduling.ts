import { expect, type Locator, type Page } from '@playwright/test';
import { chooseFromMenu } from './navigation';
import { shownPage } from './sign-in';
import { visitRows } from './waiting-room';

/** By the side menu, from any of the staff's pages. */
export async function openScheduling(page: Page): Promise<Locator> {
  await chooseFromMenu(page, 'SchedulerPage');
  return shownPage(page, 'SchedulerPage');
}

export function appointment(page: Page, patientName: string): Locator {
  return visitRows(shownPage(page, 'SchedulerPage').getByTestId('dataSourceList'), patientName);
}

/** The day after tomorrow, on the clock of this computer and its browser. */
export function soonAt(hour: number): Date {
  const time = new Date();
  time.setDate(time.getDate() + 2);
  time.setHours(hour, 0, 0, 0);
  return time;
}

/** As a colleague does it, of which nobody is told. */
export async function moveAppointment(page: Page, colleague: { token: string }, visit: { id: number }, time: Date) {
  const [date, hour] = [time.toISOString().slice(0, 10), time.toISOString().slice(11, 16)];
  const answer = await page.request.post(`/api/v2/visits/${visit.id}/update_scheduled_visit_date`, {
    headers: { 'Secure-Authentication-Token': colleague.token },
    data: { date, time: `${hour} +00:00` },
  });
  expect(answer.ok(), 'The hour is free').toBe(true);
}

/** In a picker, types the text and takes the row that shows the name. */
export async function pickUser(place: Locator, caption: string, text: string, fullName: string): Promise<void> {
  await place.getByRole('textbox', { name: caption }).fill(text);
  const rows = place.locator('[data-testid^="rowClick"]:not([data-testid="dataSourceList"] *)');
  const wanted = rows.filter({ hasText: fullName }).filter({ hasText: new RegExp(text, 'i') });
  await expect(wanted).toBeVisible();
  // The rows of the first, unfiltered list would move away from under the click.
  await expect(rows.filter({ hasNotText: new RegExp(text, 'i') })).toHaveCount(0);
  await wanted.click();
  await expect(place.getByRole('textbox', { name: caption })).toHaveValue(fullName);
}

/** Everything that an appointment needs, the patient found by any text that tells them from the others. */
export async function fillBooking(
  scheduling: Locator,
  patient: { fullName: string },
  provider: { fullName: string },
  text = patient.fullName,
): Promise<void> {
  await pickUser(scheduling, 'Patient', text, patient.fullName);
  await scheduling.getByRole('option', { name: 'General Visit' }).click();
  await pickUser(scheduling, 'Provider', provider.fullName, provider.fullName);
  await pickFreeTime(scheduling);
}

/** Takes the second free day's first time, once the fields before them are filled. Gives the time's caption. */
export async function pickFreeTime(place: Locator): Promise<string> {
  const days = place.getByRole('button', { name: /, Available$/ });
  await expect(days.first()).toBeVisible();
  // On a month's last day nothing more may follow.
  if ((await days.count()) < 2) await place.getByTestId('calendarNextMonth').click();
  await days.nth(1).click();
  const slot = place.getByTestId(/^timeSlot/).first();
  const caption = (await slot.textContent()) ?? '';
  await slot.click();
  return caption;
}
