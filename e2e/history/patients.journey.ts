/*
 * Follows health records between a patient's phone and a provider's, and checks that what is shown
 * or saved belongs to the patient whose chart is open. In the first journey a provider opens Ann's
 * chart, then Zoe's, and adds an allergy that Zoe later reads on a phone of her own. In the
 * second, a medicine entered with a request is offered in the chart of that visit's patient and
 * not in Bob's, looked at in between. The first also reads and writes documents on the platform
 * directly, where the screen alone wouldn't prove enough.
 */
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { answer } from '../steps/health-history';
import { chooseFromMenu } from '../steps/navigation';
import { agreeAndSubmit, beginRequest, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { openVisitHistory, openWaitingVisit, tapVisit, visitRows } from '../steps/waiting-room';

const crowd = Object.fromEntries(
  Array.from({ length: 24 }, (_, index) => [`p${String(index).padStart(2, '0')}`, { last_name: 'Park' }]),
);

test('a provider pages through the patients and adds an allergy, which the patient then sees', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['allergies'] },
    people: { ...crowd, ann: {}, zoe: {}, doc: { role: 'physician' } },
    visits: { past: { state: 'completed', patient: 'ann' } },
  });
  const { ann, zoe, doc } = practice.people;
  await platform.writeDocument(zoe.healthDocumentID, { phh: { allergies_general: ['Latex'] } });

  const phone = await openPhone(practice, { as: doc });
  await shownPage(phone, 'WaitingRoomPage').waitFor();
  // The visit that was opened last is another patient's.
  await tapVisit(visitRows(await openVisitHistory(phone)).first());
  const chart = shownPage(phone, 'PatientChartPage');
  await shownPage(phone, 'VisitSummaryPage').getByRole('button', { name: 'Patient Details' }).click();
  await expect(chart).toContainText(ann.fullName);

  // Set just before the list opens, so that its first load fails once. The page has to show an
  // error and must not claim that there are no patients; the second try goes through.
  await practice.failNext('PUT /patients/search', { status: 403 });
  await chooseFromMenu(phone, 'MyPatientsPage');
  const patients = shownPage(phone, 'MyPatientsPage');
  await expect(patients.getByRole('alert')).toBeVisible();
  await expect(patients).not.toContainText('no registered patients');
  await patients.getByRole('button', { name: 'Try again' }).click();
  await expect(patients.getByTestId('rowClick0')).toContainText('Registered');
  const last = patients.getByText(zoe.fullName);
  await patients.hover();
  // Each pass scrolls once and looks for 300 ms, since a row further down may load only after the
  // scrolling; a longer look would merely wait at the same spot.
  await expect(async () => {
    await phone.mouse.wheel(0, 900);
    await expect(last).toBeInViewport({ timeout: 300 });
  }).toPass();
  await last.click();

  await expect(chart).toContainText(zoe.fullName);
  await chart.getByRole('button', { name: 'General Allergies' }).click();
  const list = shownPage(phone, 'GeneralAllergiesPage');
  await expect(list).toContainText('Latex');
  await list.getByRole('button', { name: 'Edit' }).click();
  await list.getByTestId('listInput').fill('pollen');
  await list.getByRole('button', { name: 'Update' }).click();
  const question = phone.getByRole('alertdialog', { name: 'Save Allergies' });
  await expect(question).toContainText('+Pollen');
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(chart).toBeVisible();
  await phone.getByTestId('back').last().click();
  await expect(patients).toBeVisible();
  // Past the chart of the former patient, which would now show this one's.
  await phone.getByTestId('back').last().click();
  await expect(shownPage(phone, 'VisitSummaryPage')).toBeVisible();

  const own = await openPhone(practice, { as: zoe });
  await shownPage(own, 'ChoosePatientPage').waitFor();
  await chooseFromMenu(own, 'PatientChartPage');
  await expect(shownPage(own, 'PatientChartPage')).toContainText(zoe.fullName);
  await shownPage(own, 'PatientChartPage').getByRole('button', { name: 'General Allergies' }).click();
  // The pattern minds case and order: the new entry stands before Latex, and in lower case as it
  // was typed.
  await expect(shownPage(own, 'GeneralAllergiesPage')).toContainText(/pollen.*Latex/);
  // Ann's chart was opened first, so an allergy saved to the wrong person would turn up in her
  // document.
  expect((await platform.readDocument(ann.healthDocumentID)).text).toBe('');
});

test('a provider finds the medicines that only the type of the visit asks for, in the chart of that patient alone', async ({
  platform,
  openPhone,
}) => {
  // The practice itself asks for no health record; only the general visit type asks for
  // medications.
  const practice = await platform.makePractice({
    preferences: { require_health_record: [] },
    people: { ann: {}, bob: {}, doc: { role: 'physician' } },
    visitTypes: { general: { settings: { phi_require_health_record: ['medications'] } } },
  });
  const { ann, bob, doc } = practice.people;
  const own = await openPhone(practice, { as: ann });
  await beginRequest(own);
  await giveReason(own);
  await answer(own, 'MedicationsQuestionPage', 'Yes');
  const answers = shownPage(own, 'MedicationsPage');
  await answers.getByTestId('listInput').fill('Warfarin');
  await answers.getByRole('button', { name: 'Next' }).click();
  await agreeAndSubmit(own);

  const phone = await openPhone(practice, { as: doc });
  const chart = shownPage(phone, 'PatientChartPage');
  const medications = chart.getByRole('button', { name: 'Medications' });
  const openChartOfVisit = async () => {
    const info = await openWaitingVisit(phone, ann.fullName);
    await info.getByRole('button', { name: 'Patient Details' }).click();
    await expect(medications).toBeVisible();
  };
  await openChartOfVisit();
  await chooseFromMenu(phone, 'MyPatientsPage');
  await shownPage(phone, 'MyPatientsPage').getByText(bob.fullName).click();
  // Bob's name has to show first, or the missing button could be checked while the chart still
  // holds Ann's data.
  await expect(chart).toContainText(bob.fullName);
  await expect(medications).toHaveCount(0);

  await chooseFromMenu(phone, 'WaitingRoomPage');
  // Opened a second time to prove that the look at Bob's chart hasn't taken the medicines out of
  // Ann's.
  await openChartOfVisit();
  await medications.click();
  await expect(shownPage(phone, 'MedicationsPage')).toContainText('Warfarin');
});
