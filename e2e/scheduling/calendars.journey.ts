import { expect, test } from '../harness/journey';
import { chooseFromMenu } from '../steps/navigation';
import { openScheduling, pickFreeTime, pickUser } from '../steps/scheduling';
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
