import type { Locator, Route } from '@playwright/test';
import { inNewYork, NEW_YORK, NEXT_YEAR } from '../appointments/new-york';
import { expect, test } from '../harness/journey';
import { textField } from '../steps/enrollment';
import { expectFailureTold, FAILED_REQUEST, loseAnswer, OUTCOME_UNKNOWN, refuseOnceLeft } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { agreeAndSubmit } from '../steps/request-visit';
import { appointment, fillBooking, openScheduling, pickFreeTime, pickUser, soonAt } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';

const people = { ann: { dob: '1990-04-17' }, doc: { role: 'physician' } } as const;

test('a provider finds a patient by the birthday and books; the patient is asked at home to confirm', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);
  await expect(scheduling).toContainText('There are no scheduled visits.');

  await fillBooking(scheduling, ann, doc, '4/17/1990');
  await scheduling.getByRole('button', { name: 'Schedule Visit' }).dblclick();

  await expect(page.getByText('Visit successfully scheduled.')).toBeVisible();
  await expect(appointment(page, ann.fullName)).toHaveCount(1);
  const home = await openPhone(practice, { as: ann });
  await expect(home.getByRole('alertdialog').or(home.getByRole('dialog'))).toContainText('you must confirm this visit');
  expect(await practice.storedVisits()).toMatchObject([{ state: 'scheduled', needs_patient_confirmation: true }]);
});

test('what a patient books meanwhile joins the open list of a scheduler', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ...people, sam: { role: 'scheduler' } },
    visits: { request: { state: 'unscheduled' } },
  });
  const { ann, sam } = practice.people;
  const page = await openPhone(practice, { as: sam });
  await expect(await openScheduling(page)).toContainText('There are no scheduled visits.');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  const patients = await openPhone(practice, { as: ann });
  const schedule = shownPage(patients, 'ScheduleVisitPage');
  await pickFreeTime(schedule);
  await schedule.getByRole('button', { name: 'Continue' }).click();
  await agreeAndSubmit(patients);
  await expect(appointment(page, ann.fullName)).toBeVisible();
});

test("what is booked with a colleague meanwhile joins a provider's open list", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ...people, colleague: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  await expect(await openScheduling(page)).toContainText('There are no scheduled visits.');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await practice.addVisit({ state: 'scheduled', provider: 'colleague', scheduled_at: soonAt(12).toISOString() });
  await expect(appointment(page, practice.people.ann.fullName)).toBeVisible();
});

test('a time beyond the next clock change is booked as it is shown', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician', timezone: NEW_YORK } },
  });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: doc, ...inNewYork(`${NEXT_YEAR}-03-05T15:00Z`) });
  const scheduling = await openScheduling(page);

  await pickUser(scheduling, 'Patient', ann.fullName, ann.fullName);
  await scheduling.getByRole('option', { name: 'General Visit' }).click();
  await pickUser(scheduling, 'Provider', doc.fullName, doc.fullName);
  await scheduling.getByRole('button', { name: `March 20, ${NEXT_YEAR}, Available` }).click();
  await scheduling.getByRole('button', { name: '9:30am EDT' }).click();
  await scheduling.getByRole('button', { name: 'Schedule Visit' }).click();
  await expect(page.getByText('Visit successfully scheduled.')).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ scheduled_at: `${NEXT_YEAR}-03-20T13:30:00.000Z` }]);
});

async function createEve(practice: { handle: string }, scheduling: Locator): Promise<void> {
  await scheduling.getByRole('button', { name: 'Create Patient' }).click();
  await textField(scheduling, 'First Name').fill('Eve');
  await textField(scheduling, 'Last Name').fill('Moss');
  await textField(scheduling, 'Date of Birth').fill('02/01/1990');
  await textField(scheduling, 'Email').fill(`eve@${practice.handle}.example.test`);
  await scheduling.getByRole('button', { name: 'Create Patient' }).click();
}

test('a patient is created in place and booked; a time taken meanwhile is refused and not offered again', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/status of 422/);
  const practice = await platform.makePractice({ people });
  const { doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);

  await scheduling.getByRole('textbox', { name: 'Patient' }).fill('Eve');
  await expect(scheduling).toContainText('No Patient Found');
  await createEve(practice, scheduling);
  await expect(page.getByText('Patient successfully created.')).toBeVisible();

  await scheduling.getByRole('option', { name: 'General Visit' }).click();
  await pickUser(scheduling, 'Provider', doc.fullName, doc.fullName);
  const taken = await pickFreeTime(scheduling);
  const isQuicker = async (route: Route) => {
    const { date, time } = route.request().postDataJSON();
    const scheduled_at = new Date(`${date}T${time.replace(' ', '')}`).toISOString();
    await practice.addVisit({ state: 'scheduled', patient: 'ann', scheduled_at });
    await route.continue();
  };
  await page.route('**/make_appointment.json', isQuicker, { times: 1 });
  const book = scheduling.getByRole('button', { name: 'Schedule Visit' });
  await book.click();
  await expect(page.getByText('That time is no longer available.')).toBeVisible();
  await expect(scheduling.getByRole('textbox', { name: 'Patient' })).toHaveValue('Eve Moss');

  await scheduling.getByTestId('editAppointmentTime').click();
  await expect(scheduling.getByTestId(/^timeSlot/).first()).toBeVisible();
  await expect(scheduling.getByRole('button', { name: taken, exact: true })).toHaveCount(0);
  await scheduling
    .getByTestId(/^timeSlot/)
    .first()
    .click();
  await book.click();
  await expect(appointment(page, 'Eve Moss')).toHaveCount(1);
  const created = (await practice.storedUsers()).find(({ first_name }) => first_name === 'Eve');
  expect((await practice.storedVisits()).map(({ patient_id }) => patient_id)).toContain(created?.id);
});

test('answers that are lost make neither a second patient nor a second appointment', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people });
  const { doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);
  const search = scheduling.getByRole('textbox', { name: 'Patient' });

  await search.fill('Eve');
  await expect(scheduling).toContainText('No Patient Found');
  // Neither the answer comes nor the search that would tell.
  await page.route('**/new_patient', async (route) => {
    await page.route('**/patients/search', (lost) => lost.abort(), { times: 1 });
    await loseAnswer(route);
  });
  await createEve(practice, scheduling);
  await expectFailureTold(page, OUTCOME_UNKNOWN);
  await scheduling.getByRole('button', { name: 'Cancel' }).click();
  await expect(scheduling).toContainText('Eve Moss');
  await expect(scheduling).not.toContainText('No Patient Found');
  await createEve(practice, scheduling);
  await expect(page.getByText('Patient successfully created.')).toBeVisible();

  await scheduling.getByRole('option', { name: 'General Visit' }).click();
  await pickUser(scheduling, 'Provider', doc.fullName, doc.fullName);
  await pickFreeTime(scheduling);
  await page.route('**/make_appointment.json', loseAnswer);
  await scheduling.getByRole('button', { name: 'Schedule Visit' }).click();
  await expect(page.getByText('Visit successfully scheduled.')).toBeVisible();
  await expect(appointment(page, 'Eve Moss')).toHaveCount(1);
  expect(await practice.storedVisits()).toHaveLength(1);
  expect((await practice.storedUsers()).filter(({ first_name }) => first_name === 'Eve')).toHaveLength(1);
});

test('a booking of which nobody knew is told once the connection is back, and the next one stands beside it', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST, /WebSocket connection/);
  const practice = await platform.makePractice({ people });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);
  const patient = scheduling.getByRole('textbox', { name: 'Patient' });
  const book = async () => {
    await fillBooking(scheduling, ann, doc);
    await scheduling.getByRole('button', { name: 'Schedule Visit' }).click();
  };

  const dieAfterwards = async (route: Route) => {
    await route.fetch();
    await page.context().setOffline(true);
    await route.abort();
  };
  await page.route('**/make_appointment.json', dieAfterwards, { times: 1 });
  await book();
  await expectFailureTold(page, OUTCOME_UNKNOWN);
  await expect(patient).toHaveValue(ann.fullName);

  await page.context().setOffline(false);
  await expect(page.getByText(new RegExp(`${ann.fullName}, .*: Visit successfully scheduled.`))).toBeVisible();
  await expect(page.getByTestId('toast').filter({ hasText: OUTCOME_UNKNOWN })).toHaveCount(0);
  await expect(patient).toHaveValue('');
  await expect(appointment(page, ann.fullName)).toHaveCount(1);

  await book();
  await expect(appointment(page, ann.fullName)).toHaveCount(2);
  expect(await practice.storedVisits()).toMatchObject([{ state: 'scheduled' }, { state: 'scheduled' }]);
});

test('a failed booking is told until that patient is booked, also while one of the same name is', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    people: { ...people, namesake: { first_name: 'Ann', dob: '1991-05-18' } },
  });
  const { ann, namesake, doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const notice = page.getByRole('alert').filter({ hasText: `${ann.fullName}, ` });
  const book = async (birthday: string) => {
    const scheduling = await openScheduling(page);
    await fillBooking(scheduling, ann, doc, birthday);
    await scheduling.getByRole('button', { name: 'Schedule Visit' }).click();
  };

  await refuseOnceLeft(page, 'SchedulerPage', 'make_appointment.json');
  await book('4/17/1990');
  await chooseFromMenu(page, 'WaitingRoomPage');
  await expect(notice).toContainText('Not now.');
  for (const [birthday, person, count] of [
    ['5/18/1991', namesake, 1],
    ['4/17/1990', ann, 0],
  ] as const) {
    await book(birthday);
    await expect(page.getByText('Visit successfully scheduled.')).toBeVisible();
    expect((await practice.storedVisits()).at(-1)?.patient_id).toBe(person.id);
    await expect(notice).toHaveCount(count);
    await chooseFromMenu(page, 'WaitingRoomPage');
  }
});

test('a look at the calendar leaves a half-filled booking as it is', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people });
  const { ann, doc } = practice.people;
  const scheduling = await openScheduling(await openPhone(practice, { as: doc }));
  await pickUser(scheduling, 'Patient', ann.fullName, ann.fullName);
  await scheduling.getByRole('option', { name: 'General Visit' }).click();
  await scheduling.getByTestId('calendarView').click();
  await expect(scheduling.getByTestId('timeGrid')).toBeVisible();
  await scheduling.getByTestId('listView').click();
  await expect(scheduling.getByRole('textbox', { name: 'Patient' })).toHaveValue(ann.fullName);
  await pickUser(scheduling, 'Provider', doc.fullName, doc.fullName);
});

test('an answer that comes 10 s late is told wherever the person is by then, and the form waits for it', async ({
  platform,
  openPhone,
}) => {
  test.slow();
  const practice = await platform.makePractice({ people });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);
  await fillBooking(scheduling, ann, doc);
  await practice.failNext('POST /make_appointment.json', { delay: 10_000 });
  const book = scheduling.getByRole('button', { name: 'Schedule Visit' });
  await book.click();
  await chooseFromMenu(page, 'WaitingRoomPage');
  await openScheduling(page);
  await expect(book).toBeDisabled();
  await expect(page.getByText('Visit successfully scheduled.')).toBeVisible({ timeout: 20_000 });
  await expect(appointment(page, ann.fullName)).toHaveCount(1);
  await expect(book).toBeEnabled();
});
