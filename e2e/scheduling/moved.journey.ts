/*
 * Journeys about appointments that change while somebody has them on the screen. Each test builds
 * a practice, opens one or two phones, and moves, cancels or adds a visit either through the
 * screens or directly through the platform helpers. It then checks what the open page shows and,
 * where the outcome could differ, what is stored. Several tests wait until the page has subscribed
 * to the practice's channel before they change something behind its back. Locators such as event
 * and row are looked up anew at each expectation, so one variable follows an appointment from hour
 * to hour.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { upcomingVisit } from '../steps/appointments';
import { FAILED_REQUEST, holdRequest } from '../steps/faults';
import { comeToFront } from '../steps/navigation';
import { appointment, moveAppointment, openScheduling, pickUser, soonAt } from '../steps/scheduling';
import { answer } from '../steps/video-visit';
import { tapVisit } from '../steps/waiting-room';

/**
 * The keys are the names by which visits refer to people: provider 'ivy' in the plan below means
 * the entry of that key. Tests that need more patients spread this object and add to it.
 */
const people = {
  ann: {},
  ivy: { role: 'physician', first_name: 'Ivy', last_name: 'North' },
  max: { role: 'physician', first_name: 'Max', last_name: 'South' },
  sam: { role: 'scheduler' },
  kim: { role: 'scheduler' },
} as const;

/**
 * One visit at noon with Ivy is the common starting point. Expectations such as 12:00pm, and the
 * moves to 15 or 16 o'clock, all count from it.
 */
const plan = {
  details: { allow_scheduling_provider_search: true },
  people,
  visits: { booked: { state: 'scheduled', provider: 'ivy', scheduled_at: soonAt(12).toISOString() } },
} as const;

const sideBarOf = (page: Page) => page.getByTestId('sideBar');

/** In an open form of the appointment, whose times are unfolded. */
async function saveTime(page: Page, hour: string): Promise<void> {
  // The hour goes into the test id as text, so '4' looks for "timeSlot4:00 PM". Only full hours
  // after noon can be chosen this way.
  await sideBarOf(page).getByTestId(`timeSlot${hour}:00 PM`).click();
  await sideBarOf(page).getByRole('button', { name: 'Schedule Visit' }).click();
  await expect(page.getByText('Visit has been successfully updated.')).toBeVisible();
}

/** The calendar on the week of the booked appointment. Gives the appointments in it. */
async function openCalendar(page: Page, text: string, provider: { fullName: string }) {
  const calendar = await openScheduling(page);
  await calendar.getByTestId('calendarView').click();
  await pickUser(calendar, 'Provider Filter', text, provider.fullName);
  // getDay() counts from Sunday as 0. A booking on Sunday (0) or Monday (1) therefore turns the
  // calendar one page on, while one on Tuesday (2) or later is expected on the page that opens
  // first.
  if (soonAt(12).getDay() < 2) await calendar.getByTestId('calendarNext').click();
  const event = calendar.getByTestId('calendarEvent');
  // Waiting for the single event here makes sure that the calendar has loaded. Otherwise a later
  // check that the event is gone could pass on a calendar that was still empty.
  await expect(event).toHaveText('12:00pm');
  return { calendar, event };
}

test('what a colleague moves stands where it is, and an open form does not undo it', async ({
  platform,
  openPhone,
}) => {
  // Triples the time limit, since two phones go through three steps that build on one another.
  test.slow();
  const practice = await platform.makePractice(plan);
  const { ann, ivy, max, sam, kim } = practice.people;
  const [sams, kims] = await Promise.all([openPhone(practice, { as: sam }), openPhone(practice, { as: kim })]);
  const { calendar, event } = await openCalendar(sams, 'Ivy', ivy);

  await test.step('to another provider and hour', async () => {
    await openScheduling(kims);
    await tapVisit(appointment(kims, ann.fullName));
    await sideBarOf(kims).getByRole('button', { name: 'Edit' }).click();
    await pickUser(sideBarOf(kims), 'Provider', 'Max', max.fullName);
    // The button's name holds the date in long form, such as "March 5, 2030, Available", so the
    // date has to be formatted in the same way to find it.
    const day = soonAt(12).toLocaleDateString('en-US', { month: 'long', day: 'numeric', year: 'numeric' });
    await sideBarOf(kims)
      .getByRole('button', { name: `${day}, Available` })
      .click();
    await saveTime(kims, '4');
    // Sam's calendar is still filtered by Ivy, so the visit has to vanish from it without any
    // action of Sam's. Under Max's filter it then turns up at the new hour.
    await expect(event).toHaveCount(0);
    await pickUser(calendar, 'Provider Filter', 'Max', max.fullName);
    await expect(event).toHaveText('4:00pm');
  });

  await test.step('to another hour alone, which nobody is told', async () => {
    await event.click();
    await event.click();
    await expect(sideBarOf(sams)).toContainText('4:00pm');
    await sideBarOf(sams).getByRole('button', { name: 'Edit' }).click();
    // Sam's form must have loaded its values before Kim moves the visit. Only then does it hold
    // the outdated hour that the rest of this step depends on.
    await expect(sideBarOf(sams).getByRole('textbox', { name: 'Provider' })).toHaveValue(max.fullName);

    // Kim's side bar is still open from the step before, so she can edit again without looking the
    // appointment up.
    await sideBarOf(kims).getByRole('button', { name: 'Edit' }).click();
    await sideBarOf(kims).getByTestId('editAppointmentTime').click();
    await saveTime(kims, '3');
    // Sam saves a form that was opened at 4 PM, after Kim has moved the visit to 3 PM. The save
    // must be answered with a notice and leave 15:00 in the store; had it gone through, the visit
    // would be back at 16:00.
    await sideBarOf(sams).getByRole('button', { name: 'Schedule Visit' }).click();
    await expect(sams.getByText(/moved meanwhile, to .* 3:00 PM/)).toBeVisible();
    expect(await practice.storedVisits()).toMatchObject([{ scheduled_at: soonAt(15).toISOString() }]);
    await expect(event).toContainText('3:00pm');
  });

  await test.step('a cancellation closes the open form, and says so', async () => {
    await sideBarOf(kims).getByRole('button', { name: 'Cancel Appointment' }).click();
    await kims.getByRole('alertdialog', { name: 'Cancel Appointment' }).getByRole('button', { name: 'Yes' }).click();
    await expect(sams.getByText('canceled by somebody else')).toBeVisible();
    await expect(sideBarOf(sams)).toBeHidden();
    await expect(event).toHaveCount(0);
    // Checked last, when the news of the cancellation has already reached Sam's phone. Kim
    // canceled it herself, so her own page must not blame somebody else.
    await expect(kims.getByText('canceled by somebody else')).toHaveCount(0);
  });
});

test('whoever moves an appointment twice and cancels it reads of nobody else, though the answers take long', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice(plan);
  const page = await openPhone(practice, { as: practice.people.sam });
  await openScheduling(page);
  await tapVisit(appointment(page, practice.people.ann.fullName));
  const moveTo = async (hour: string) => {
    await sideBarOf(page).getByRole('button', { name: 'Edit' }).click();
    await sideBarOf(page).getByTestId('editAppointmentTime').click();
    await saveTime(page, hour);
    // The first toast may still stand.
    await expect(sideBarOf(page).getByRole('button', { name: 'Edit' })).toBeVisible();
  };
  await moveTo('3');
  // Registered after the first move, so that only the second move and the cancellation are slowed
  // down. The request is carried out at once and just its answer is held back for four seconds, so
  // the page can learn of its own change before it gets the reply.
  await page.route(/appointments\/\d+$|transition\/cancel$/, async (route) => {
    const response = await route.fetch();
    // The app looks after a move whether it has lasted.
    await page.waitForTimeout(4000);
    await route.fulfill({ response });
  });
  await moveTo('4');
  await expect(page.getByText('moved meanwhile')).toHaveCount(0);
  await sideBarOf(page).getByRole('button', { name: 'Cancel Appointment' }).click();
  // The wait has to begin before the click that sends the request, or a quick answer could be
  // missed. It is awaited afterwards, so that the last checks run once the delayed answer has come
  // in.
  const isAnswered = page.waitForResponse(/transition\/cancel$/);
  await answer(page, 'cancel this appointment', 'Yes');
  await isAnswered;
  await expect(sideBarOf(page)).toBeHidden();
  await expect(page.getByText('by somebody else')).toHaveCount(0);
});

test('an appointment that the patient has given up and booked anew stands at its new hour', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice(plan);
  const { ann, ivy, sam } = practice.people;
  const { booked } = practice.visits;
  const page = await openPhone(practice, { as: sam });
  const { event } = await openCalendar(page, 'Ivy', ivy);
  // The page has to be listening before the visit changes, as a message sent earlier might never
  // reach it.
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await platform.moveVisit(booked, 'unscheduled', ann);
  await expect(event).toHaveCount(0);
  // The hour changes while the visit is unscheduled and absent from the calendar. When it is
  // scheduled again, the page must show 3 PM and not the noon it knew before.
  await moveAppointment(page, ann, booked, soonAt(15));
  await platform.moveVisit(booked, 'scheduled', ann);
  await expect(event).toHaveText('3:00pm');
});

test("what is booked meanwhile joins a colleague's open calendar", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ ...plan, people: { ...people, bo: {} } });
  const page = await openPhone(practice, { as: practice.people.max });
  const { event } = await openCalendar(page, 'Ivy', practice.people.ivy);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  // The spread keeps the state and Ivy as provider, which the calendar is filtered by; only the
  // patient and the hour differ from the first visit.
  await practice.addVisit({ ...plan.visits.booked, patient: 'bo', scheduled_at: soonAt(15).toISOString() });
  // A list of texts demands exactly as many events in exactly this order, so the new visit must
  // join the old one and not replace it.
  await expect(event).toHaveText(['12:00pm', '3:00pm']);
});

test('a moved appointment takes its new place in the list', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    ...plan,
    people: { ...people, bo: {} },
    visits: { ...plan.visits, later: { ...plan.visits.booked, patient: 'bo', scheduled_at: soonAt(14).toISOString() } },
  });
  const { ann, bo, sam } = practice.people;
  const page = await openPhone(practice, { as: sam });
  await openScheduling(page);
  const rows = appointment(page, '');
  // Order is what counts here: Ann at 12 comes before Bo at 14. Moving her to 16 has to swap the
  // two rows, as the last line expects.
  await expect(rows).toContainText([ann.fullName, bo.fullName]);
  await tapVisit(appointment(page, ann.fullName));
  await sideBarOf(page).getByRole('button', { name: 'Edit' }).click();
  await sideBarOf(page).getByTestId('editAppointmentTime').click();
  await saveTime(page, '4');
  await expect(rows).toContainText([bo.fullName, ann.fullName]);
});

test('an appointment that a colleague has moved is listed with its new hour, as soon as the list changes', async ({
  platform,
  openPhone,
}) => {
  // Builds a visit from the booked one with another patient and hour. The key under visits and the
  // patient's key are the same, so practice.visits.ann is Ann's visit.
  const at = (patient: string, hour: number) =>
    ({ ...plan.visits.booked, patient, scheduled_at: soonAt(hour).toISOString() }) as const;
  const practice = await platform.makePractice({
    ...plan,
    people: { ...people, bo: {}, cy: {} },
    visits: { ann: at('ann', 9), bo: at('bo', 10), cy: at('cy', 12) },
  });
  const page = await openPhone(practice, { as: practice.people.sam });
  await openScheduling(page);
  const rows = appointment(page, '');
  await expect(rows).toContainText(['9:00 AM', '10:00 AM', '12:00 PM']);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await moveAppointment(page, practice.people.kim, practice.visits.ann, soonAt(15));
  // No expectation stands between Kim's move and this cancellation, so the test does not ask
  // whether the move alone refreshes the list. Once Bo's row goes, Ann must stand with 3 PM behind
  // Cy at 12, though she was first at 9.
  await platform.moveVisit(practice.visits.bo, 'canceled');
  await expect(rows).toHaveText([/Cy.*12:00 PM/, /Ann.*3:00 PM/]);
});

test('a patient who comes back to the app after hours reads the new time, though the network wakes up later', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice(plan);
  const { ann, kim } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await expect(upcomingVisit(page, '12:00pm')).toBeVisible();
  await moveAppointment(page, kim, practice.visits.booked, soonAt(15));
  // Planted before the app comes to the front, so that its request for the visits meets a dropped
  // connection. The new hour has to appear in spite of that failure.
  await practice.failNext('GET /visits_for_patient', { answer: 'drop' });
  await comeToFront(page);
  await expect(upcomingVisit(page, '3:00pm')).toBeVisible();
});

test('who opens an appointment at the moment in which it is canceled reads so', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(plan);
  const page = await openPhone(practice, { as: practice.people.sam });
  await openScheduling(page);
  const { booked } = practice.visits;
  // Holding the request opens a gap between the tap and the answer. The cancellation falls into
  // that gap: held() is awaited after the tap, and release() lets the request go on once the visit
  // is canceled.
  const held = await holdRequest(page, `visits/${booked.id}*`);
  await tapVisit(appointment(page, practice.people.ann.fullName));
  const release = await held();
  await platform.moveVisit(booked, 'canceled', practice.people.kim);
  await release();
  await expect(page.getByText('canceled by somebody else')).toBeVisible();
  await expect(sideBarOf(page)).toBeHidden();
});

test('an appointment that was moved meanwhile is canceled only by whoever has read where it is', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice(plan);
  const { ann, sam, kim } = practice.people;
  const page = await openPhone(practice, { as: sam });
  await openScheduling(page);
  const row = appointment(page, ann.fullName);
  await expect(row).toContainText('12:00 PM');
  const states = async () => (await practice.storedVisits()).map(({ state }) => state);

  await test.step('from its row', async () => {
    // The move comes just before the click, and the question that follows is still expected to
    // name 12:00 pm, the hour that Sam has read.
    await moveAppointment(page, kim, practice.visits.booked, soonAt(15));
    await row.getByRole('button', { name: 'Cancel' }).click();
    // [^]* also matches line breaks, which a dot would not, so the name with the hour and the
    // question itself may stand in separate lines.
    await answer(page, new RegExp(`${ann.fullName}, .* 12:00 pm[^]*cancel this appointment`), 'Yes');
    // Yes to the outdated hour does not cancel yet; a second question names the new one. Answering
    // No must leave the visit scheduled and the row at 3:00 PM.
    await answer(page, /moved meanwhile, to .* 3:00 pm/, 'No');
    await expect(row).toContainText('3:00 PM');
    expect(await states()).toEqual(['scheduled']);
  });

  await test.step('from the side bar', async () => {
    await tapVisit(row);
    await expect(sideBarOf(page)).toContainText('3:00pm');
    await moveAppointment(page, kim, practice.visits.booked, soonAt(16));
    await sideBarOf(page).getByRole('button', { name: 'Cancel Appointment' }).click();
    await answer(page, new RegExp(`${ann.fullName}, .* 3:00 pm`), 'Yes');
    await answer(page, /moved meanwhile, to .* 4:00 pm/, 'No');
    await expect(sideBarOf(page)).toContainText('4:00pm');
    expect(await states()).toEqual(['scheduled']);

    // The side bar now shows 4:00pm and nobody has moved the visit since, so a single Yes is
    // enough to cancel it.
    await sideBarOf(page).getByRole('button', { name: 'Cancel Appointment' }).click();
    await answer(page, / 4:00 pm/, 'Yes');
    await expect(row).toHaveCount(0);
    expect(await states()).toEqual(['canceled']);
  });
});
