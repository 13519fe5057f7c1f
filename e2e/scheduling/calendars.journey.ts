import type { Page } from '@playwright/test';
import type { VisitPlan } from '../../practice/test-switches/plans';
import { inNewYork, NEW_YORK, NEXT_YEAR } from '../appointments/new-york';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { appointment, openScheduling, pickFreeTime, pickUser } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';

const people = {
  ann: {},
  ivy: { role: 'physician', first_name: 'Ivy', last_name: 'North' },
  max: { role: 'physician', first_name: 'Max', last_name: 'South' },
  sam: { role: 'scheduler' },
} as const;

/** Noon of the day after tomorrow, on the clock of this computer and its browser. */
function noonSoon(): Date {
  const noon = new Date();
  noon.setDate(noon.getDate() + 2);
  noon.setHours(12, 0, 0, 0);
  return noon;
}

test('a scheduler finds a visit in the month, week and day views, moves it to another provider and cancels it', async ({
  platform,
  openPhone,
}) => {
  const noon = noonSoon();
  const practice = await platform.makePractice({
    details: { allow_scheduling_provider_search: true },
    people,
    visits: { booked: { state: 'scheduled', provider: 'ivy', scheduled_at: noon.toISOString() } },
  });
  const { ann, ivy, max, sam } = practice.people;
  const page = await openPhone(practice, { as: sam });
  const scheduling = await openScheduling(page);
  await scheduling.getByTestId('calendarView').click();
  await pickUser(scheduling, 'Provider Filter', 'Ivy', ivy.fullName);

  await scheduling.getByRole('button', { name: 'Month' }).click();
  const day = noon.toLocaleDateString('en-US', { month: 'long', day: 'numeric', year: 'numeric' });
  const cell = scheduling.getByRole('button', { name: `${day}, 12:00pm` });
  if (noon.getMonth() !== new Date().getMonth()) await scheduling.getByTestId('calendarNext').click();
  await cell.click();
  await expect(scheduling.getByTestId('calendarRange')).toHaveText(day);
  await scheduling.getByRole('button', { name: 'Week' }).click();
  await scheduling.getByTestId('calendarEvent').click();
  await expect(scheduling.getByTestId('calendarRange')).toHaveText(day);
  await scheduling.getByTestId('calendarEvent').filter({ hasText: ann.fullName }).click();

  const sideBar = page.getByTestId('sideBar');
  await expect(sideBar).toContainText(ivy.fullName);
  await sideBar.getByRole('button', { name: 'Edit' }).click();
  await pickUser(sideBar, 'Provider', 'Max', max.fullName);
  await pickFreeTime(sideBar);
  await sideBar.getByRole('button', { name: 'Schedule Visit' }).click();
  await expect(page.getByText('Visit has been successfully updated.')).toBeVisible();
  await expect(sideBar).toContainText(max.fullName);
  expect(await practice.storedVisits()).toMatchObject([{ state: 'scheduled', preferred_physician_id: max.id }]);

  await sideBar.getByRole('button', { name: 'Cancel Appointment' }).click();
  await page.getByRole('alertdialog', { name: 'Cancel Appointment' }).getByRole('button', { name: 'Yes' }).click();
  await expect(sideBar).toBeHidden();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'canceled' }]);
});

test("a provider sees the own week of availability, and only the owner a colleague's", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people });
  const { ivy, max } = practice.people;
  const open = async (person: typeof ivy) => {
    const page = await openPhone(practice, { as: person });
    await chooseFromMenu(page, 'MyAccountPage');
    const account = shownPage(page, 'MyAccountPage');
    await account.getByTestId('availabilitySection').click();
    return account;
  };

  const colleagues = await open(max);
  await expect(colleagues.getByTestId('scheduleBlock')).toHaveCount(7);
  await expect(colleagues.getByRole('textbox', { name: 'Provider Filter' })).toBeDisabled();

  const owners = await open(ivy);
  await expect(owners.getByRole('textbox', { name: 'Provider Filter' })).toHaveValue(ivy.fullName);
  await pickUser(owners, 'Provider Filter', 'Max', max.fullName);
  await expect(owners.getByTestId('scheduleBlock').first()).toContainText('8:00am');
});

test("a lost connection costs few requests, also with 200 appointments loaded, colleagues' patients waiting and a failure", async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST, /subscribed: Error/);
  const start = noonSoon().getTime();
  const plan = (length: number, entry: (n: number) => [string, VisitPlan]) =>
    Object.fromEntries(Array.from({ length }, (_, n) => entry(n)));
  const booked = (n: number): VisitPlan => ({
    state: 'scheduled',
    scheduled_at: new Date(start + n * 60_000).toISOString(),
  });
  const practice = await platform.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' }, max: { role: 'physician' } },
    visits: {
      ...plan(200, (n) => [`v${n}`, booked(n)]),
      ...plan(20, (n) => [`colleagues${n}`, { ...booked(n - 20), patient: 'bob', provider: 'max' }]),
    },
  });
  const { doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);
  await expect(appointment(page, 'Bob')).toHaveCount(20);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const waiting = Object.entries(practice.visits).filter(([key]) => key.startsWith('colleagues'));
  await Promise.all(waiting.map(([, visit]) => platform.moveVisit(visit, 'submitted')));
  await expect(appointment(page, 'Bob')).toHaveCount(0);
  await scheduling.getByTestId('calendarView').click();
  await scheduling.getByRole('button', { name: 'Month' }).click();
  await expect(scheduling.getByText('198 more')).toBeVisible();
  /** How many requests there were once no further one comes. */
  const countRequests = async () => {
    let count = 0;
    const hasGrown = async () => count < (count = (await practice.requests()).length);
    await expect.poll(hasGrown, { intervals: [1000] }).toBe(false);
    return count;
  };

  for (const fault of [undefined, 'drop'] as const) {
    if (fault) await practice.failNext('GET /visits', { answer: fault });
    const before = await countRequests();
    const reload = page.waitForResponse(/scheduling\/visits\?/);
    await platform.dropConnections(doc);
    await reload;
    expect((await countRequests()) - before).toBeLessThanOrEqual(10);
  }
});

/** The Sunday after March 8 of next year, at that time of the UTC day. */
function sundayAt(hour: number): Date {
  const time = new Date(Date.UTC(NEXT_YEAR, 2, 8, hour));
  time.setUTCDate(8 + ((7 - time.getUTCDay()) % 7));
  return time;
}

for (const [zone, now] of [
  // Sunday there, and Saturday in New York.
  ['Pacific/Auckland', new Date(sundayAt(0).getTime() - 4 * 3_600_000)],
  // Saturday there, and Sunday in New York.
  ['Pacific/Honolulu', sundayAt(6)],
] as const)
  test(`a provider from New York finds the next visit in ${zone}`, async ({ platform, openPhone }) => {
    const inTwoHours = new Date(now.getTime() + 2 * 3_600_000).toISOString();
    const practice = await platform.makePractice({
      people: { ann: {}, doc: { role: 'physician', timezone: NEW_YORK } },
      visits: { next: { state: 'scheduled', scheduled_at: inTwoHours } },
    });
    const { ann, doc } = practice.people;
    const prepare = (page: Page) => page.clock.setSystemTime(now);
    const page = await openPhone(practice, { as: doc, timezoneId: zone, prepare });
    const scheduling = await openScheduling(page);
    await expect(appointment(page, ann.fullName)).toHaveCount(1);
    await scheduling.getByTestId('calendarView').click();
    await expect(scheduling.getByTestId('calendarEvent')).toHaveCount(1);
  });

test('each hour stands once beside the calendar on the day when clocks go forward', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician', timezone: NEW_YORK } } });
  const page = await openPhone(practice, { as: practice.people.doc, ...inNewYork(sundayAt(16).toISOString()) });
  const scheduling = await openScheduling(page);
  await scheduling.getByTestId('calendarView').click();
  await expect(scheduling.getByTestId('timeGrid').getByText(/^\d+am$/)).toHaveText(
    Array.from({ length: 11 }, (_, hour) => `${hour + 1}am`),
  );
});
