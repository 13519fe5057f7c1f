import type { TestSwitches } from '../../practice/test-switches/client';
import type { VisitPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import { patientHome, pickDay, pickTime, upcomingVisit } from '../steps/appointments';
import { openMenu } from '../steps/navigation';
import { agreeAndSubmit, beginRequest, continueFromDetails, giveReason } from '../steps/request-visit';
import { moveAppointment } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';
import { answer } from '../steps/video-visit';
import { inNewYork, NEW_YORK, NEXT_YEAR } from './new-york';

const JUNE_10 = inNewYork(`${NEXT_YEAR}-06-10T12:00Z`);

function makePractice<Key extends string = never>(
  platform: TestSwitches,
  visits?: Record<Key, VisitPlan>,
  providerZone = NEW_YORK,
) {
  return platform.makePractice({
    people: {
      ann: { timezone: NEW_YORK },
      kid: { guarantor: 'ann' },
      doc: { role: 'physician', timezone: providerZone },
    },
    visits,
  });
}

test('a patient books a time for her child, finds it at home, moves it and cancels it', async ({
  platform,
  openPhone,
}) => {
  const practice = await makePractice(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann, ...JUNE_10 });
  const stored = () => practice.storedVisits();

  await beginRequest(page, { patient: kid.fullName, action: 'Schedule' });
  await giveReason(page);
  await pickDay(page, `June 15, ${NEXT_YEAR}`);
  await pickTime(page, '9:30am EDT');
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('June 15th at 9:30 am');
  await agreeAndSubmit(page);

  const row = upcomingVisit(page, kid.fullName);
  await expect(row).toContainText(`Jun 15, ${NEXT_YEAR} at 9:30am`);
  expect(await stored()).toMatchObject([
    { state: 'scheduled', patient_id: kid.id, scheduled_at: `${NEXT_YEAR}-06-15T13:30:00.000Z` },
  ]);

  await row.getByRole('button', { name: 'Edit' }).click();
  await continueFromDetails(page);
  await page.getByTestId('scheduleVisitEdit').click();
  await pickDay(page, `June 17, ${NEXT_YEAR}`);
  await pickTime(page, '7:45pm EDT');
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('June 17th at 7:45 pm');
  expect(await stored()).toMatchObject([{ scheduled_at: `${NEXT_YEAR}-06-15T13:30:00.000Z` }]);
  await agreeAndSubmit(page);

  await expect(row).toContainText(`Jun 17, ${NEXT_YEAR} at 7:45pm`);
  expect(await stored()).toMatchObject([{ state: 'scheduled', scheduled_at: `${NEXT_YEAR}-06-17T23:45:00.000Z` }]);

  await row.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await expect(patientHome(page).getByText('You have no scheduled appointments.')).toBeVisible();
  expect(await stored()).toMatchObject([{ state: 'canceled' }]);
});

const fallBack = 1 + ((7 - new Date(`${NEXT_YEAR}-11-01`).getUTCDay()) % 7);
const springForward = 8 + ((7 - new Date(`${NEXT_YEAR}-03-01`).getUTCDay()) % 7);

// Tokyo's working day is New York's night, when the clocks change.
for (const { month, number, day, slot, utc } of [
  { month: 'November', number: '11', day: fallBack, slot: '1:30am EDT', utc: '05:30' },
  { month: 'November', number: '11', day: fallBack, slot: '1:30am EST', utc: '06:30' },
  { month: 'March', number: '03', day: springForward, slot: '3:00am EDT', utc: '07:00' },
]) {
  test(`with a provider in Tokyo, ${slot} on the night of ${month}'s clock change is the time booked`, async ({
    platform,
    openPhone,
  }) => {
    const practice = await makePractice(platform, { draft: { state: 'unscheduled' } }, 'Asia/Tokyo');
    const firstOfMonth = inNewYork(`${NEXT_YEAR}-${number}-01T05:05Z`);
    const page = await openPhone(practice, { as: practice.people.ann, ...firstOfMonth });

    await pickDay(page, `${month} ${day}, ${NEXT_YEAR}`);
    await pickTime(page, slot);
    await agreeAndSubmit(page);

    await expect(upcomingVisit(page)).toContainText(`${day}, ${NEXT_YEAR} at ${slot.split(' ')[0]}`);
    const scheduled_at = `${NEXT_YEAR}-${number}-${String(day).padStart(2, '0')}T${utc}:00.000Z`;
    expect(await practice.storedVisits()).toMatchObject([{ state: 'scheduled', scheduled_at }]);
  });
}

test('when the free times fail to load, or the chosen one is gone, the patient reads why and goes on', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/status of (500|422)/);
  const practice = await makePractice(platform, { draft: { state: 'unscheduled' } });
  await practice.failNext('GET /appointment_times', { status: 500, body: { error: 'The calendar is closed' } });
  const page = await openPhone(practice, { as: practice.people.ann, ...JUNE_10 });
  const schedule = shownPage(page, 'ScheduleVisitPage');

  await expect(page.getByText('The calendar is closed')).toBeVisible();
  await schedule.getByRole('button', { name: 'Try Again' }).click();
  await pickDay(page, `June 15, ${NEXT_YEAR}`);
  await schedule.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByText(/Time.*required/i)).toBeVisible();

  await practice.addVisit({ state: 'scheduled', scheduled_at: `${NEXT_YEAR}-06-15T13:30Z` });
  await pickTime(page, '9:30am EDT');
  await expect(page.getByText('That time is no longer available.')).toBeVisible();

  await schedule.getByRole('combobox', { name: 'Time' }).click();
  await pickTime(page, '10:00am EDT');
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('June 15th at 10:00 am');
});

test('a patient confirms the time that the practice proposed', async ({ platform, openPhone }) => {
  const scheduled_at = `${NEXT_YEAR}-06-15T13:30:00.000Z`;
  const practice = await makePractice(platform, {
    proposed: { state: 'scheduled', scheduled_at, needs_patient_confirmation: true },
  });
  const page = await openPhone(practice, { as: practice.people.ann, ...JUNE_10 });

  const prompt = page.getByRole('alertdialog').or(page.getByRole('dialog'));
  await expect(prompt).toContainText(`has a visit on June 15th, ${NEXT_YEAR} at 9:30 am`);
  await prompt.getByRole('button', { name: 'Confirm' }).click();
  await giveReason(page);
  const schedule = shownPage(page, 'ScheduleVisitPage');
  await expect(schedule.getByRole('textbox', { name: 'Time' })).toHaveValue('9:30am');
  await schedule.getByRole('button', { name: 'Continue' }).click();
  await agreeAndSubmit(page);

  await expect(upcomingVisit(page).getByRole('button', { name: 'Edit' })).toBeVisible();
  await expect(prompt).toBeHidden();
  expect(await practice.storedVisits()).toMatchObject([{ scheduled_at, needs_patient_confirmation: false }]);
});

test('a patient who only confirms leaves the appointment where the practice has moved it', async ({
  platform,
  openPhone,
}) => {
  const practice = await makePractice(platform, {
    proposed: {
      state: 'scheduled',
      scheduled_at: `${NEXT_YEAR}-06-15T13:30:00.000Z`,
      needs_patient_confirmation: true,
    },
  });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: ann, ...JUNE_10 });
  const moveTo = (hour: number) =>
    moveAppointment(page, doc, practice.visits.proposed, new Date(Date.UTC(NEXT_YEAR, 5, 16, hour, 30)));
  await answer(page, 'you must confirm', 'Confirm');
  await giveReason(page);
  await shownPage(page, 'ScheduleVisitPage').getByRole('button', { name: 'Continue' }).click();
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('June 15th at 9:30 am');

  // The phone hears of it once its connection is back.
  await moveTo(14);
  await platform.dropConnections(ann);
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('June 16th at 10:30 am');
  await moveTo(15);
  await agreeAndSubmit(page);
  await answer(page, /moved meanwhile, to .*June 16th at 11:30 am/, 'Yes');
  await expect(upcomingVisit(page)).toContainText('11:30am');
  expect(await practice.storedVisits()).toMatchObject([
    { scheduled_at: `${NEXT_YEAR}-06-16T15:30:00.000Z`, needs_patient_confirmation: false },
  ]);
});

test('a change of time that was never confirmed reaches neither that visit nor the next', async ({
  platform,
  openPhone,
}) => {
  const scheduled_at = `${NEXT_YEAR}-06-15T13:30:00.000Z`;
  const practice = await makePractice(platform, { booked: { state: 'scheduled', scheduled_at } });
  const page = await openPhone(practice, { as: practice.people.ann, ...JUNE_10 });
  const confirmation = shownPage(page, 'VisitConfirmationPage');
  const openConfirmation = async () => {
    await upcomingVisit(page).getByRole('button', { name: 'Edit' }).click();
    await continueFromDetails(page);
    await expect(confirmation).toContainText('June 15th at 9:30 am');
  };
  const pickAnotherTimeAndLeave = async () => {
    await page.getByTestId('scheduleVisitEdit').click();
    await pickDay(page, `June 17, ${NEXT_YEAR}`);
    await pickTime(page, '8:00am EDT');
    await expect(confirmation).toContainText('June 17th');
    await openMenu(page);
    await page.getByText('Upcoming Visits').click();
  };

  await openConfirmation();
  await pickAnotherTimeAndLeave();
  await openConfirmation();
  await pickAnotherTimeAndLeave();

  await patientHome(page).getByRole('button', { name: 'Request Visit' }).click();
  await beginRequest(page);
  await giveReason(page);
  await expect(confirmation.getByRole('button', { name: 'Request Visit' })).toBeVisible();
  await expect(confirmation).not.toContainText('June');
  expect(await practice.storedVisits()).toMatchObject([{ scheduled_at }, { state: 'unsubmitted', scheduled_at: null }]);
});

test("an external schedule offers what is left of today, and is told the appointment's id", async ({
  platform,
  openPhone,
}) => {
  const appointments = [
    { appointmentid: 1, date: `06/10/${NEXT_YEAR}`, starttime: '06:00' },
    { appointmentid: 2, date: `06/10/${NEXT_YEAR}`, starttime: '13:00' },
    { appointmentid: 3, date: `06/11/${NEXT_YEAR}`, starttime: '10:00' },
  ];
  const practice = await platform.makePractice({
    people: {
      ann: { timezone: NEW_YORK },
      doc: {
        role: 'physician',
        timezone: NEW_YORK,
        extras: { integration_schedulability: { offset: -5, appointments } },
      },
    },
    visits: { booked: { state: 'scheduled', scheduled_at: `${NEXT_YEAR}-06-15T13:30:00.000Z` } },
  });
  const page = await openPhone(practice, { as: practice.people.ann, ...JUNE_10 });
  await upcomingVisit(page).getByRole('button', { name: 'Edit' }).click();
  await continueFromDetails(page);
  await page.getByTestId('scheduleVisitEdit').click();

  await pickDay(page, `June 10, ${NEXT_YEAR}`);
  await expect(page.getByTestId(/^timeSlot/)).toHaveText(['2:00pm EDT']);
  await expect(page.getByRole('button', { name: /Available$/ })).toHaveCount(2);
  await pickTime(page, '2:00pm EDT');
  await agreeAndSubmit(page);
  await expect(upcomingVisit(page)).toContainText(`Jun 10, ${NEXT_YEAR} at 2:00pm`);
  const moves = (await practice.requests()).filter(({ path }) => path.endsWith('/update_scheduled_visit_date'));
  expect(moves).toMatchObject([{ body: { external_appointment_id: 2 } }]);
});
