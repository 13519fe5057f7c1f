/*
 * Checks whose health data a page shows or saves, and that it survives being stored. One journey
 * has a mother look at her child's appointment and then expects her own name and document, one
 * saves a date twice in a time zone ahead of UTC, and one gives the provider a record that can't
 * be read. The last two use the same walk through the visit history, which needs a completed visit
 * of the patient.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { upcomingVisit } from '../steps/appointments';
import { chooseFromMenu } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';

/**
 * Expects a provider's phone past its start; the patient's name picks the row, and the summary
 * leads on to the chart.
 */
async function openHealthHistory(phone: Page, patientName: string): Promise<void> {
  await tapVisit(visitRows(await openVisitHistory(phone), patientName));
  await shownPage(phone, 'VisitSummaryPage').getByRole('button', { name: 'Patient Details' }).click();
}

test("after a look at the child's appointment the mother's own pharmacy and health history are hers again", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['allergies'], eprescribe: true },
    people: { ann: {}, kid: { guarantor: 'ann' }, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled', patient: 'kid' } },
  });
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  // Opening and leaving the child's appointment gives the app a chance to keep the child as the
  // current patient, which the pages below must not do.
  await upcomingVisit(page, 'Edit').getByRole('button', { name: 'Edit' }).click();
  await expect(shownPage(page, 'VisitDetailsPage')).toBeVisible();
  await page.getByTestId('back').last().click();
  await upcomingVisit(page).waitFor();

  await chooseFromMenu(page, 'PharmacySearchPage');
  await expect(shownPage(page, 'PharmacySearchPage')).toContainText(ann.fullName);
  await chooseFromMenu(page, 'PatientChartPage');
  await shownPage(page, 'PatientChartPage').getByRole('button', { name: 'General Allergies' }).click();
  const list = shownPage(page, 'GeneralAllergiesPage');
  await expect(list).toContainText(ann.fullName);
  await list.getByTestId('listInput').fill('Latex');
  await list.getByRole('button', { name: 'Update' }).click();
  await expect(shownPage(page, 'PatientChartPage')).toBeVisible();
  expect((await platform.readDocument(ann.healthDocumentID)).document).toMatchObject({
    phh: { allergies_general: ['Latex'] },
  });
  expect((await platform.readDocument(kid.healthDocumentID)).text).toBe('');
});

test('a date in the questionnaire stays that date, however often it is saved', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['questions'] },
    details: { misc_questions: { questions: [{ label: 'Last tetanus shot', kind: 'date' }] } },
    people: { ann: { timezone: 'Europe/Moscow' }, doc: { role: 'physician' } },
    visits: { past: { state: 'completed', patient: 'ann' } },
  });
  const { ann, doc } = practice.people;
  // Both the stored user and the browser are in Moscow. Midnight on 05/01/2019 there is 21:00 on
  // 04/30 in UTC, so a date kept as a moment would slip back a day when read in UTC.
  const own = await openPhone(practice, { as: ann, timezoneId: 'Europe/Moscow' });
  await shownPage(own, 'ChoosePatientPage').waitFor();
  await chooseFromMenu(own, 'PatientChartPage');
  const chart = shownPage(own, 'PatientChartPage');
  // The first round finds the field blank and fills it in; the second finds 05/01/2019 and saves
  // it again untouched. The provider's phone below shows what the second save has left.
  for (const shown of ['', '05/01/2019']) {
    await chart.getByRole('button', { name: 'Misc. Questions' }).click();
    const form = shownPage(own, 'MiscQuestionsPage');
    await expect(form.getByRole('textbox')).toHaveValue(shown);
    if (!shown) await form.getByRole('textbox').fill('05/01/2019');
    await form.getByRole('button', { name: 'Continue' }).click();
    await expect(chart).toBeVisible();
  }

  const phone = await openPhone(practice, { as: doc });
  await shownPage(phone, 'WaitingRoomPage').waitFor();
  await openHealthHistory(phone, ann.fullName);
  await shownPage(phone, 'PatientChartPage').getByRole('button', { name: 'Misc. Questions' }).click();
  await expect(shownPage(phone, 'MiscQuestionsPage')).toContainText('05/01/2019');
});

test('allergies that can not be read are not taken for none', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['allergies'] },
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { past: { state: 'completed' } },
  });
  const { ann, doc } = practice.people;
  // Valid base64 around JSON that breaks off inside a string, so decoding works and parsing fails.
  await platform.writeDocument(ann.healthDocumentID, btoa('{"phh":{"allergies_medications":["Penici'));
  const phone = await openPhone(practice, { as: doc });
  await shownPage(phone, 'WaitingRoomPage').waitFor();
  await openHealthHistory(phone, ann.fullName);
  await shownPage(phone, 'PatientChartPage').getByRole('button', { name: 'Medication Allergies' }).click();
  const list = shownPage(phone, 'MedicationAllergiesPage');
  await expect(list.getByRole('alert')).toContainText('This health record could not be read');
  // A list heading here could let the provider believe that the patient has no such allergies.
  await expect(list).not.toContainText('MEDICATION ALLERGIES');
});
