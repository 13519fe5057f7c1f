import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { patientHome, upcomingVisit } from '../steps/appointments';
import { FAILED_REQUEST, loseAnswer } from '../steps/faults';
import { agreeAndSubmit } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';

const people = { ann: {}, doc: { role: 'physician' } } as const;
const promptOf = (page: Page) => page.getByRole('alertdialog').or(page.getByRole('dialog'));

test('a visit that is starting is offered before one to confirm, and neither again once dismissed', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people,
    visits: { proposed: { state: 'scheduled', needs_patient_confirmation: true }, due: { state: 'impending' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  const prompt = promptOf(page);

  await expect(prompt).toContainText(`You can now join your visit with ${practice.people.doc.fullName}`);
  await prompt.getByRole('button', { name: 'Dismiss' }).click();
  await expect(prompt).toContainText('you must confirm this visit');
  await prompt.getByRole('button', { name: 'Dismiss' }).click();
  await expect(prompt).toBeHidden();

  await patientHome(page).getByRole('button', { name: 'Request Visit' }).click();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(upcomingVisit(page)).toContainText(['Start', 'Confirm']);
  await expect(prompt).toBeHidden();
  await upcomingVisit(page, 'Start').getByText(practice.people.ann.fullName).click();
  await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'scheduled' }, { state: 'submitted' }]);
});

test('a patient joins from the prompt', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people, visits: { due: { state: 'impending' } } });
  const page = await openPhone(practice, { as: practice.people.ann });

  await promptOf(page).getByRole('button', { name: 'Start' }).click();
  await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'submitted' }]);
});

test('visits whose answer is lost show by themselves later', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people, visits: { booked: { state: 'scheduled' } } });
  await practice.failNext('GET /visits_for_patient', { answer: 'drop', times: 3 });
  const page = await openPhone(practice, { as: practice.people.ann });
  await expect(patientHome(page).getByText('Your visits could not be loaded.')).toBeVisible();
  await expect(upcomingVisit(page)).toBeVisible();
  await expect(patientHome(page).getByText('Your visits could not be loaded.')).toBeHidden();
  await expect(page.getByTestId('toast')).toBeHidden();
});

test('visits that may not be loaded are not taken for none', async ({ platform, openPhone, provokes }) => {
  provokes(/status of 403/);
  const practice = await platform.makePractice({ people, visits: { booked: { state: 'scheduled' } } });
  await practice.failNext('GET /visits_for_patient', { status: 403, body: { error: 'Out of order' }, times: 99 });
  const page = await openPhone(practice, { as: practice.people.ann });

  await expect(page.getByText('Out of order')).toBeVisible();
  await expect(patientHome(page).getByText('Your visits could not be loaded.')).toBeVisible();
  await practice.clearFaults();
  await patientHome(page).getByRole('button', { name: 'Try Again' }).click();
  await expect(upcomingVisit(page)).toBeVisible();
  await expect(page.getByText('Out of order')).toBeHidden();
});

test('a patient comes home where the platform keeps its waiting list to the staff', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/status of 403/);
  const openHome = async (visits?: { booked: { state: 'scheduled' } }) => {
    const practice = await platform.makePractice({ people, visits });
    await practice.failNext('GET /visits', { status: 403, body: { error: 'Staff only' }, times: 99 });
    return openPhone(practice, { as: practice.people.ann });
  };
  const page = await openHome({ booked: { state: 'scheduled' } });
  await expect(upcomingVisit(page)).toBeVisible();
  await expect(page.getByText(/could not be loaded|Staff only/)).toBeHidden();
  await expect(shownPage(await openHome(), 'ChoosePatientPage')).toBeVisible();
});

test('a refused cancellation is told and keeps the visit, and one without an answer counts', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people, visits: { booked: { state: 'scheduled' } } });
  const page = await openPhone(practice, { as: practice.people.ann });
  const cancel = async () => {
    await upcomingVisit(page).getByRole('button', { name: 'Cancel' }).click();
    await promptOf(page).getByRole('button', { name: 'Yes' }).click();
  };

  await practice.failNext('POST /cancel_visit', { status: 500, body: { error: 'Not just now' } });
  await cancel();
  await expect(page.getByText('Not just now')).toBeVisible();
  await expect(upcomingVisit(page)).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'scheduled' }]);

  await page.route(/\/cancel_visit$/, loseAnswer, { times: 1 });
  await cancel();
  await expect(patientHome(page).getByText('You have no scheduled appointments.')).toBeVisible();
  await expect(page.getByText('Not just now')).toBeHidden();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'canceled' }]);
});

test('a half-done request is resumed at its time, and Back leads to its questions', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people, visits: { draft: { state: 'unscheduled', reason: 'Rash' } } });
  const page = await openPhone(practice, { as: practice.people.ann });

  await expect(shownPage(page, 'ScheduleVisitPage')).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(shownPage(page, 'VisitDetailsPage').getByRole('textbox').first()).toHaveValue('Rash');
});

test('a link tells of the visit that is starting, and Join Later puts the notice away', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people, visits: { waiting: { state: 'submitted' } } });
  const { ann, doc } = practice.people;
  const link = 'ombrix://navigate?flow=requestVisit&page=JoinAppointmentPage';
  const page = await openPhone(practice, { as: ann, link });
  const notice = shownPage(page, 'JoinAppointmentPage');

  await expect(notice).toContainText(`${ann.fullName}'s VISIT IS STARTING`);
  await expect(notice).toContainText(doc.fullName);
  await notice.getByRole('button', { name: 'Join Later' }).click();
  await expect(notice).toBeHidden();
});

test('Join Now leads through the summary into the visit, which has a time already', async ({ platform, openPhone }) => {
  const waiting = { state: 'submitted', scheduled_at: new Date().toISOString() } as const;
  const practice = await platform.makePractice({ people, visits: { waiting } });
  const link = 'ombrix://navigate?flow=requestVisit&page=JoinAppointmentPage';
  const page = await openPhone(practice, { as: practice.people.ann, link });

  await shownPage(page, 'JoinAppointmentPage').getByRole('button', { name: 'Join Now' }).click();
  await agreeAndSubmit(page);
  await expect(shownPage(page, 'VideoChatPage').getByTestId('waitingBar')).toContainText(practice.people.doc.fullName);
});
