/*
 * Walks through the questions about health that stand between asking for a visit and confirming
 * it, and compares the stored documents with what was answered. It covers a first request with the
 * full set of questions, a later one that skips them, going back through pages already answered,
 * and saving or loading that fails. Two journeys change the document on the platform while the
 * page is open, to show that the app applies its own addition or removal to the latest list and
 * doesn't overwrite it with an older copy.
 */
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import {
  answer,
  choosePharmacy,
  FULL_HISTORY,
  fillQuestionnaire,
  QUESTIONS_AFTER_ALLERGIES,
  searchZip,
} from '../steps/health-history';
import { chooseFromMenu, waitForSlideEnd } from '../steps/navigation';
import { beginRequest, choosePatient, giveReason, providerAction } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import { answer as answerDialog } from '../steps/video-visit';

const ANSWERS = [{ value: 'No' }, { value: 'Yes' }, { value: 'Daily' }];

// Ann is signed in both times; the request is for herself or for the child she is guarantor of, so
// a mix-up of the two would show in either direction.
for (const who of ['ann', 'kid'] as const) {
  test(`a first request asks for ${who}'s health history and pharmacy, the next asks neither`, async ({
    platform,
    openPhone,
  }) => {
    const practice = await platform.makePractice({
      preferences: FULL_HISTORY,
      people: { ann: {}, kid: { guarantor: 'ann' }, doc: { role: 'physician' } },
    });
    // The computed key picks the same person a second time, as `patient`; `other` is the one whose
    // record has to stay untouched.
    const { ann, kid, [who]: patient } = practice.people;
    const other = who === 'ann' ? kid : ann;
    const page = await openPhone(practice, { as: ann });
    await beginRequest(page, { patient: patient.fullName });
    await giveReason(page);

    await answer(page, 'GeneralAllergiesQuestionPage', 'Yes');
    const list = shownPage(page, 'GeneralAllergiesPage');
    await list.getByTestId('toggleSuggestions').click();
    // Typed, but never added to the list.
    await list.getByTestId('listInput').fill('Bee stings');
    await list.getByTestId('peanutsAdd').click();
    await list.getByRole('button', { name: 'Next' }).click();
    await answer(page, 'MedicationAllergiesQuestionPage', 'Yes');
    // A yes with nothing on the list brings up a question, and confirming it is stored as `none`,
    // the same as a plain no.
    await shownPage(page, 'MedicationAllergiesPage').getByRole('button', { name: 'Next' }).click();
    await answerDialog(page, 'You have listed nothing', 'Yes');
    for (const question of QUESTIONS_AFTER_ALLERGIES.slice(1)) await answer(page, question, 'No');
    await fillQuestionnaire(page);
    await searchZip(page, '97301');
    await choosePharmacy(page, 'Capitol');

    const summary = shownPage(page, 'VisitConfirmationPage');
    await expect(summary).toContainText('Capitol Memorial Pharmacy');
    const { document } = await platform.readDocument(patient.healthDocumentID);
    // Bee stings stood in the field and was saved along with Next. The lists are compared by
    // position and length.
    expect(document).toMatchObject({
      phh: {
        allergies_general: ['Bee stings', 'peanuts'],
        allergies_medications: ['none'],
        medications: ['none'],
        questions: ANSWERS,
      },
    });
    expect((await platform.readDocument(other.healthDocumentID)).text).toBe('');
    const pharmacies = (await practice.storedUsers()).map(({ id, extras }) => [id, Boolean(extras.pharmacy)]);
    // The practice's other users, such as the doctor, may be in the list too, so the two pairs
    // needn't be all of it.
    expect(pharmacies).toEqual(
      expect.arrayContaining([
        [patient.id, true],
        [other.id, false],
      ]),
    );

    await summary.getByTestId('visitCancel').click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
    await choosePatient(page, patient.fullName);
    await providerAction(page).click();
    await giveReason(page);
    // From the reason straight to the summary: the answers and the pharmacy of the cancelled
    // request are still known.
    await expect(summary).toBeVisible();

    // Past the page for a payment card, which this practice never asks for.
    const steps = ['PharmacySearchPage', 'MiscQuestionsPage', 'ProceduresPage', 'ProceduresQuestionPage'] as const;
    // In the order of going back, from the summary towards the start: pages skipped on the way
    // forward can still be reached.
    for (const step of steps) {
      await page.getByTestId('back').last().click();
      await waitForSlideEnd(page);
      await expect(shownPage(page, step)).toBeVisible();
    }
  });
}

test('a questionnaire without questions is passed over', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['questions'] },
    details: { misc_questions: null },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page);
  await giveReason(page);
  // Questions are required but the practice has none, so the request must not stop at a page with
  // nothing to answer.
  await expect(shownPage(page, 'VisitConfirmationPage')).toBeVisible();
});

test('a request that goes back keeps the list on a yes, and a no takes out only what it has asked about', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['allergies'] },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const question = shownPage(page, 'GeneralAllergiesQuestionPage');
  const list = shownPage(page, 'GeneralAllergiesPage');
  await beginRequest(page);
  await giveReason(page);
  await answer(page, 'GeneralAllergiesQuestionPage', 'Yes');
  await list.getByTestId('listInput').fill('Latex');
  await list.getByRole('button', { name: 'Next' }).click();

  await shownPage(page, 'MedicationAllergiesQuestionPage').waitFor();
  await page.getByTestId('back').last().click();
  await expect(list).toContainText('Latex');
  await page.getByTestId('back').last().click();
  await question.getByRole('radio', { name: 'Yes' }).click();
  await expect(list).toContainText('1 ALLERGY');
  await page.getByTestId('back').last().click();
  await question.getByRole('radio', { name: 'No' }).click();
  await expect(page.getByRole('alertdialog', { name: 'Save Allergies' })).toContainText('-Latex');
  // Somebody else adds one, which this "no" doesn't know of.
  await platform.writeDocument(ann.healthDocumentID, { phh: { allergies_general: ['Eggs', 'Latex'] } });
  // The list changes after the question has been asked and before it is confirmed. Eggs and Latex
  // less the confirmed Latex leaves Eggs; clearing the list would lose Eggs as well.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await expect(shownPage(page, 'MedicationAllergiesQuestionPage')).toBeVisible();
  expect((await platform.readDocument(ann.healthDocumentID)).document).toMatchObject({
    phh: { allergies_general: ['Eggs'] },
  });
});

test('a failed save or load is told, and neither loses nor erases an allergy', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['allergies'] },
    people: { ann: {} },
  });
  const { ann } = practice.people;
  const stored = { label: 'Latex', severity: 'high' };
  // `null` and 7 are no entries that a list can show; the page has to cope with them and still
  // show Latex.
  await platform.writeDocument(ann.healthDocumentID, { phh: { allergies_general: [stored, null, 7] } });
  const page = await openPhone(practice, { as: ann });
  await shownPage(page, 'ChoosePatientPage').waitFor();
  const list = shownPage(page, 'GeneralAllergiesPage');

  await chooseFromMenu(page, 'PatientChartPage');
  await practice.failNext('GET /documents/*', { times: 2 });
  await shownPage(page, 'PatientChartPage').getByRole('button', { name: 'General Allergies' }).click();
  await expect(list.getByRole('alert')).toBeVisible();
  // Without the input nobody can save a list over one that was not loaded.
  await expect(list.getByTestId('listInput')).toHaveCount(0);
  await practice.clearFaults();
  await list.getByRole('button', { name: 'Try again' }).click();
  await expect(list).toContainText('Latex');

  await list.getByTestId('listInput').fill('Pollen');
  await practice.failNext('PATCH /documents/*');
  await list.getByRole('button', { name: 'Update' }).click();
  await expect(newestToast(page)).toBeVisible();
  // The failed save must leave Pollen on the page, as the next Update sends it again.
  await expect(list).toContainText('Pollen');

  // Somebody else has added one meanwhile.
  await platform.writeDocument(ann.healthDocumentID, { phh: { allergies_general: ['Eggs', stored] } });
  await list.getByRole('button', { name: 'Update' }).click();
  await expect(shownPage(page, 'PatientChartPage')).toBeVisible();
  // The new Pollen joins the Eggs added meanwhile, and Latex keeps its `severity` instead of
  // shrinking to a label.
  expect((await platform.readDocument(ann.healthDocumentID)).document).toMatchObject({
    phh: { allergies_general: ['Eggs', 'Pollen', stored] },
  });
});
