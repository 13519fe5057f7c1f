/*
 * Drives a phone through journeys that leave the straight path: Back, the menu or another page is
 * used while answers are typed or a request is still under way. Each test builds its own practice,
 * signs one person in and then checks the page shown, the stored data or both. Several share one
 * shape: a hold is set on a request, a tap sends it, the user moves elsewhere, and only then is
 * the answer released. That order matters, since a hold set after the tap could miss the request,
 * and a release before the move would test nothing.
 */
import type { TestSwitches } from '../../practice/test-switches/client';
import { expect, type OpenPhone, test } from '../harness/journey';
import { patientHome, upcomingVisit } from '../steps/appointments';
import { CHILD_BIRTH_YEAR, describeChild, openMyAccount } from '../steps/enrollment';
import { holdRequest } from '../steps/faults';
import { choosePharmacy } from '../steps/health-history';
import { chooseFromMenu, pressBrowserBack } from '../steps/navigation';
import {
  agreeAndSubmit,
  beginRequest,
  choosePatient,
  continueFromDetails,
  giveReason,
  providerAction,
  REASON_QUESTION,
} from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { answer, dialog, videoPage } from '../steps/video-visit';
import { openVisitHistory, openWaitingVisit, tapVisit, visitRows, waitingRoom } from '../steps/waiting-room';
import { describeRash, makeClinic, RASH, RASH_ANSWERS, theOnlyVisit } from '../visit-request/clinic';

/**
 * The keys serve as names throughout: visits name their patient by them, and kid names ann as
 * guarantor. `as const` keeps values such as 'physician' and 'ann' as literal types instead of
 * widening them to string.
 */
const PEOPLE = { ann: {}, kid: { guarantor: 'ann' }, bob: {}, doc: { role: 'physician' } } as const;

/** Bob and Ann wait, and the provider reads Bob's request. */
async function openFirstOfTwo(platform: TestSwitches, openPhone: OpenPhone) {
  // Both visits are submitted, so both patients wait at once. The tests need Ann as the second
  // one, to be opened while a request about Bob is still held.
  const practice = await platform.makePractice({
    people: PEOPLE,
    visits: { first: { state: 'submitted', patient: 'bob' }, second: { state: 'submitted', patient: 'ann' } },
  });
  const page = await openPhone(practice, { as: practice.people.doc });
  // `info` belongs to Bob's visit. A test that moves on to Ann has to call openWaitingVisit again
  // and use what that returns.
  return { ...practice.people, page, info: await openWaitingVisit(page, practice.people.bob.fullName) };
}

test("typed answers outlast the phone's Back and a look at another page", async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  // A locator is looked up anew at each use, so it can be made before the page exists and still
  // serve after the patient has left and come back.
  const details = shownPage(page, 'VisitDetailsPage');
  await beginRequest(page, { visitType: 'Skin Concern' });
  await describeRash(page);

  await pressBrowserBack(page);
  // No keeps the request and its answers. Yes to the same question sends the cancellation that the
  // next test holds.
  await answer(page, 'start over', 'No');
  await expect(await openMyAccount(page)).toBeVisible();
  // Waits until the question is really gone. Without this, the value check after the next Back
  // could pass on the page that was never left.
  await expect(page.getByLabel(REASON_QUESTION)).toHaveCount(0);
  await pressBrowserBack(page);
  await expect(details.getByLabel(REASON_QUESTION)).toHaveValue(RASH);

  await continueFromDetails(page);
  await agreeAndSubmit(page);
  // The field on the page shows only what the phone remembers. The document stored with the
  // submitted visit shows that the answers also survived the detour on their way to the server.
  const visit = await theOnlyVisit(practice, 'submitted');
  expect((await platform.readDocument(visit.health_doc_id ?? '')).document).toMatchObject(RASH_ANSWERS);
});

test('a patient who goes on with a request that is being canceled is led out of it', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: PEOPLE });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page);
  // The hold is set before the question is answered, because Yes sends the cancellation at once.
  const held = await holdRequest(page, 'cancel_visit*');
  await pressBrowserBack(page);
  await answer(page, 'start over', 'Yes');
  // Waits until the cancellation has been caught, so what follows happens while it is still
  // unanswered.
  const release = await held();

  await pressBrowserBack(page);
  await giveReason(page);
  // The patient must have reached the summary before the release. Otherwise the first page could
  // appear simply because the cancellation came first, and going on with a dying request would not
  // be tested.
  await expect(shownPage(page, 'VisitConfirmationPage')).toBeVisible();
  await release();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

test('a patient who wanders off while the request is handed in still gets to the call', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: PEOPLE });
  const page = await openPhone(practice, { as: practice.people.ann });
  // Set well ahead of its use: the request it waits for goes out only with agreeAndSubmit.
  const held = await holdRequest(page, 'transition/submit');
  await beginRequest(page);
  await giveReason(page);
  await agreeAndSubmit(page);
  const release = await held();

  // The patient is on the visit history when the submission is answered, so the dialog has to
  // appear over a page that did not send the request.
  await openVisitHistory(page);
  await release();
  await expect(dialog(page, 'Your visit has been submitted')).toBeVisible();
});

test('a slow start opens the call with the patient who was started, not the one looked at meanwhile', async ({
  platform,
  openPhone,
}) => {
  const { ann, bob, page, info } = await openFirstOfTwo(platform, openPhone);
  // The held request starts Bob's visit, because `info` is his. Ann's visit is opened before the
  // answer comes, so a call built from the visit last looked at would show her name instead of
  // his.
  const held = await holdRequest(page, 'transition/initiate');
  await info.getByRole('button', { name: 'Start Visit' }).click();
  const release = await held();

  await pressBrowserBack(page);
  await openWaitingVisit(page, ann.fullName);
  await release();
  await expect(videoPage(page)).toContainText(bob.fullName);
});

test("the child's appointment that opens slowly does not make the mother's own pharmacy the child's", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { eprescribe: true },
    people: PEOPLE,
    visits: { booked: { state: 'scheduled', patient: 'kid' } },
  });
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  // The hold is set only once the appointment is shown, right before the tap on Edit, so that
  // requests made while the home page was loading are not the ones caught.
  await upcomingVisit(page).waitFor();
  const held = await holdRequest(page, 'visit_types*');
  await upcomingVisit(page).getByRole('button', { name: 'Edit' }).click();
  const release = await held();

  await chooseFromMenu(page, 'PharmacySearchPage');
  const pharmacy = shownPage(page, 'PharmacySearchPage');
  // The mother's name shows that the pharmacy page was opened for her, before the child's
  // appointment is let through.
  await expect(pharmacy).toContainText(ann.fullName);
  // The wait for the response is listed first, so it is already listening when the release runs.
  // The other way round, a quick answer could pass unseen and the wait would time out.
  await Promise.all([page.waitForResponse('**/visit_types*'), release()]);
  await choosePharmacy(page, 'Alder');
  // The choice may be stored a moment after the tap, hence the poll. It collects the ids of users
  // who have a pharmacy: an empty list at first, then just Ann's. The child's id in the list,
  // alone or beside hers, fails the test.
  await expect
    .poll(async () => (await practice.storedUsers()).filter(({ extras }) => extras.pharmacy).map(({ id }) => id))
    .toEqual([ann.id]);
});

test("at home, no way back leads into the child's request as the mother", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: PEOPLE,
    visitTypes: { skin: { name: 'Skin Concern' }, followUp: { name: 'Follow-up' } },
    visits: { booked: { state: 'scheduled', patient: 'ann' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await patientHome(page).getByRole('button', { name: 'Request Visit' }).click();
  await beginRequest(page, { patient: practice.people.kid.fullName, visitType: 'Skin Concern' });
  await chooseFromMenu(page, 'UpcomingVisitPage');
  // The request for the child is still open, and this button is the way to it. Waiting for it also
  // makes sure the home page is drawn before the absence of a back control is checked.
  await expect(patientHome(page).getByRole('button', { name: 'Resume Visit' })).toBeVisible();
  await expect(page.getByTestId('back')).toHaveCount(0);
});

test("a slow decline does not take the provider out of the next patient's call", async ({ platform, openPhone }) => {
  const { ann, page, info } = await openFirstOfTwo(platform, openPhone);
  // Caught here is the decline of Bob's visit, whose late answer must not close the call with Ann.
  const held = await holdRequest(page, 'transition/cancel');
  await info.getByText('Decline Visit').click();
  await answer(page, /cancel/i, 'Yes');
  const release = await held();

  await pressBrowserBack(page);
  // The start button is taken from the visit opened just now, not from `info`, which was read for
  // Bob.
  await (await openWaitingVisit(page, ann.fullName)).getByRole('button', { name: 'Start Visit' }).click();
  await expect(videoPage(page)).toContainText(ann.fullName);
  await Promise.all([page.waitForResponse('**/transition/cancel'), release()]);
  // A call that is merely still visible could be caught just before a late change of page. Using
  // one of its buttons after the answer has arrived, and seeing the dialog open, shows that the
  // call still works.
  await videoPage(page).getByRole('button', { name: 'Requeue Visit' }).click();
  await expect(dialog(page, 'What would you like to do?')).toBeVisible();
  await expect(waitingRoom(page)).toHaveCount(0);
});

test('a dependent who is saved late does not replace the patient chosen meanwhile', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: PEOPLE });
  const page = await openPhone(practice, { as: practice.people.ann });
  await page.getByRole('button', { name: 'Add Dependent' }).click();
  const { birthday, save } = await describeChild(page, 'Theo');
  await birthday.fill(`03/09/${CHILD_BIRTH_YEAR}`);
  // Set after the form is filled and just before the save, so it is the saving of Theo that waits.
  const held = await holdRequest(page, 'dependents.json*');
  await save.click();
  const release = await held();

  await pressBrowserBack(page);
  await choosePatient(page, 'Ann');
  // Ann's choice has to be complete before Theo's answer is let in, or there would be no later
  // choice for it to overwrite.
  await expect(providerAction(page)).toBeVisible();
  await Promise.all([page.waitForResponse('**/dependents.json*'), release()]);
  await providerAction(page).click();
  // The page could name one patient and send another, so the stored visit decides: its patient_id
  // must be Ann's.
  expect(await theOnlyVisit(practice, 'unsubmitted')).toMatchObject({ patient_id: practice.people.ann.id });
});

test("Back never shows a past visit on the page that was a waiting patient's", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: PEOPLE,
    visits: { waiting: { state: 'submitted', patient: 'bob' }, past: { state: 'completed', patient: 'ann' } },
  });
  const page = await openPhone(practice, { as: practice.people.doc });
  await openWaitingVisit(page, practice.people.bob.fullName);
  const history = await openVisitHistory(page);
  await tapVisit(visitRows(history));
  await expect(shownPage(page, 'VisitSummaryPage')).toBeVisible();

  // The way in was waiting room, Bob's visit, history, past visit. The first Back returns to the
  // history, and the second must land in the waiting room, skipping the page on which Bob's visit
  // was open.
  await pressBrowserBack(page);
  await expect(history).toBeVisible();
  await pressBrowserBack(page);
  await expect(waitingRoom(page)).toBeVisible();
});

test('after a look at a past visit, a patient without others still gets back to the start', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: PEOPLE,
    visits: { past: { state: 'completed', patient: 'ann' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  const history = await openVisitHistory(page);
  await tapVisit(visitRows(history));
  await expect(shownPage(page, 'VisitInfoPage')).toBeVisible();

  await pressBrowserBack(page);
  await expect(history).toBeVisible();
  // The first step back is the browser's, this one the page's own link. Both have to agree on
  // where the patient came from.
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

test('Back shows the choice of a patient that was passed over on the way in', async ({ platform, openPhone }) => {
  // With family accounts off, the sign-in goes straight to the visit types. The choice of a
  // patient was never shown, yet Back has to show it and a choice made there has to lead forward
  // again.
  const practice = await makeClinic(platform, { family_accounts: false });
  const page = await openPhone(practice, { as: practice.people.ann });
  await expect(shownPage(page, 'VisitTypePage')).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await choosePatient(page, 'Ann');
  await expect(shownPage(page, 'VisitTypePage')).toBeVisible();
});

test('Back does not lead into the questions of a visit that has been canceled', async ({ platform, openPhone }) => {
  // Three days of 86,400,000 ms, so 259,200,000 ms after the present moment. Counting from the
  // clock keeps the appointment in the future whenever the test runs.
  const scheduled_at = new Date(Date.now() + 3 * 86_400_000).toISOString();
  const practice = await platform.makePractice({
    people: PEOPLE,
    visits: { booked: { state: 'scheduled', patient: 'kid', scheduled_at } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await upcomingVisit(page).getByRole('button', { name: 'Edit' }).click();
  // The questions must really have been opened, so that there is a page behind the patient for
  // Back to lead to.
  await expect(shownPage(page, 'VisitDetailsPage')).toBeVisible();
  await chooseFromMenu(page, 'UpcomingVisitPage');
  await upcomingVisit(page).getByRole('button', { name: 'Cancel' }).click();
  await answer(page, 'cancel your visit', 'Yes');

  await expect(patientHome(page)).toContainText('scheduled appointments');
  // Checked only after the home page shows its text for the time after the cancellation, so the
  // missing back control belongs to that page and not to one in passing.
  await expect(page.getByTestId('back')).toHaveCount(0);
});

test('a patient whose session has run out reads why the request was not sent', async ({
  platform,
  openPhone,
  provokes,
}) => {
  // HTTP 401 is the answer to a request without a valid session, which this test causes on
  // purpose.
  provokes(/401/);
  const practice = await platform.makePractice({ people: PEOPLE });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page);
  await giveReason(page);
  // Waiting for the price lets the summary finish loading while the session still holds, so the
  // session is missed when the request is handed in.
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('$49.00');
  await platform.endSessions(practice.people.ann);
  await agreeAndSubmit(page);

  await expect(shownPage(page, 'LoginPage')).toBeVisible();
  await expect(page.getByText('Your session has expired')).toBeVisible();
});
