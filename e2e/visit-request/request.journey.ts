import { DEMO_HANDLE, PRACTICE_PASSWORD } from '../../practice/accounts';
import { expect, test } from '../harness/journey';
import { giveHistoryAndPharmacy } from '../steps/health-history';
import { waitForSlideEnd } from '../steps/navigation';
import { GOOD_CARD, giveCard } from '../steps/payment-cards';
import {
  agreeAndSubmit,
  beginRequest,
  choosePatient,
  chooseVisitType,
  continueFromDetails,
  giveReason,
  providerAction,
} from '../steps/request-visit';
import { shownPage, signIn } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import {
  attachPicture,
  describeRash,
  expectPictureInVault,
  makeClinic,
  RASH,
  RASH_ANSWERS,
  readVault,
  theOnlyVisit,
} from './clinic';

for (const who of ['ann', 'kid'] as const) {
  test(`a visit now is requested for ${who}, with answers and a picture`, async ({ platform, openPhone }) => {
    const practice = await makeClinic(platform);
    const { ann, lee, [who]: patient } = practice.people;
    const page = await openPhone(practice, { as: ann });

    await beginRequest(page, { patient: patient.fullName, visitType: 'Skin Concern', provider: 'Lee' });
    await continueFromDetails(page);
    await expect(newestToast(page)).toContainText('required');
    await describeRash(page);
    await attachPicture(page);
    await expect(page.getByTestId('attachment')).toBeVisible();
    await continueFromDetails(page);

    const summary = shownPage(page, 'VisitConfirmationPage');
    await expect(summary.getByTestId('visitPatient')).toContainText(patient.fullName);
    await expect(summary.getByTestId('visitProvider')).toContainText(lee.fullName);
    await expect(summary.getByTestId('visitPrice')).toHaveText('$59.00');
    await expect(summary).toContainText(`${RASH}Does it itch?YesSince when?04.03.2021Last treated onNo response given`);
    await waitForSlideEnd(page);
    await summary.getByRole('button', { name: 'Request Visit' }).click();
    await expect(newestToast(page)).toContainText('You need to agree to the terms and policies');
    expect(await theOnlyVisit(practice, 'unsubmitted')).toMatchObject({ terms_agreed_at: null });
    await agreeAndSubmit(page);

    await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
    const visit = await theOnlyVisit(practice, 'submitted');
    expect(visit).toMatchObject({
      patient_id: patient.id,
      preferred_physician_id: lee.id,
      visit_type_id: practice.visitTypes.skin.id,
      terms_agreed_at: expect.any(String),
    });
    expect((await platform.readDocument(visit.health_doc_id)).document).toMatchObject(RASH_ANSWERS);
    expect((await readVault(platform, patient, `documents/${visit.health_doc_id}`)).status).toBe(200);
    await expectPictureInVault(platform, patient, visit);
    expect(JSON.stringify(await practice.analytics())).not.toContain('rash');
  });
}

test('a request is resumed after a reload, at the step that is open', async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: kid.fullName, visitType: 'Skin Concern' });

  await page.reload();
  await describeRash(page);
  await continueFromDetails(page);
  const summary = shownPage(page, 'VisitConfirmationPage');
  await expect(summary).toContainText(RASH);

  await page.reload();
  await expect(summary.getByTestId('visitPatient')).toContainText(kid.fullName);
  await summary.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await expect(shownPage(page, 'VisitDetailsPage').getByLabel('Since when?')).toHaveValue('03/04/2021');
  await continueFromDetails(page);
  await agreeAndSubmit(page);

  await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
  const visit = await theOnlyVisit(practice, 'submitted');
  expect(visit.patient_id).toBe(kid.id);
  expect((await platform.readDocument(visit.health_doc_id)).document).toMatchObject(RASH_ANSWERS);
});

test('going back and choosing another patient files the visit for that one', async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });

  await choosePatient(page, kid.fullName);
  await expect(shownPage(page, 'VisitTypePage')).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await beginRequest(page, { patient: ann.fullName, visitType: 'Follow-up' });
  expect((await theOnlyVisit(practice, 'unsubmitted')).patient_id).toBe(ann.id);

  await page.getByRole('link', { name: 'Back' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await beginRequest(page, { patient: kid.fullName, visitType: 'Follow-up' });
  await giveReason(page);
  await expect(page.getByTestId('visitPatient')).toContainText(kid.fullName);
  await agreeAndSubmit(page);
  expect(await theOnlyVisit(practice, 'submitted')).toMatchObject({ patient_id: kid.id, vault_id: kid.vaultID });
});

test('patient, visit type and provider are changed from the summary', async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const { ann, kid, lee } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: ann.fullName, visitType: 'Skin Concern', provider: 'Doc' });
  await describeRash(page);
  await attachPicture(page);
  await expect(page.getByTestId('attachment')).toBeVisible();
  await continueFromDetails(page);
  const summary = shownPage(page, 'VisitConfirmationPage');

  await summary.getByRole('button', { name: 'Edit: Patient' }).click();
  await choosePatient(page, kid.fullName);
  await expect(summary.getByTestId('visitPatient')).toContainText(kid.fullName);

  await summary.getByRole('button', { name: 'Edit: Type of Visit' }).click();
  await chooseVisitType(page, 'Follow-up');
  await expect(providerAction(page, 'Schedule', 'Lee')).toBeDisabled();
  await providerAction(page, 'See Now', 'Lee').click();
  await expect(summary.getByTestId('visitPrice')).toHaveText('$29.00');

  // Lee offers both types, and so stays.
  await summary.getByRole('button', { name: 'Edit: Type of Visit' }).click();
  await chooseVisitType(page, 'Skin Concern');
  await summary.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await giveReason(page, 'It has spread');
  await agreeAndSubmit(page);

  const visit = await theOnlyVisit(practice, 'submitted');
  expect(visit).toMatchObject({
    patient_id: kid.id,
    preferred_physician_id: lee.id,
    visit_type_id: practice.visitTypes.skin.id,
  });
  expect((await platform.readDocument(visit.health_doc_id)).document).toMatchObject({
    ...RASH_ANSWERS,
    reason: { response: 'It has spread' },
  });
  expect((await readVault(platform, ann, `documents/${visit.health_doc_id}`)).status).toBe(404);
  await expectPictureInVault(platform, kid, visit);
});

for (const email of ['patient@example.test', 'family@example.test']) {
  test(`${email} requests a visit at the demo practice`, async ({ platform, openPhone }) => {
    const practice = platform.practice(DEMO_HANDLE);
    const before = (await practice.storedVisits()).map(({ id }) => id);
    const page = await openPhone(practice);
    await signIn(page, { email, password: PRACTICE_PASSWORD });
    if (email.startsWith('family')) await shownPage(page, 'UpcomingVisitPage').getByTestId('requestVisit').click();
    else await shownPage(page, 'AddInsuranceQuestionPage').getByRole('radio', { name: 'No' }).click();

    await beginRequest(page, { visitType: 'Urgent Care' });
    const details = shownPage(page, 'VisitDetailsPage');
    await details.getByLabel('Please describe your symptoms.').fill('It hurts to swallow.');
    await details.getByRole('combobox', { name: 'When did they start?' }).click();
    await page.getByRole('option', { name: 'This week' }).click();
    await details.getByRole('radio', { name: 'No' }).click();
    await giveReason(page);
    if (email.startsWith('patient')) {
      await giveHistoryAndPharmacy(page);
      await giveCard(shownPage(page, 'CreditCardPage'), GOOD_CARD);
    }
    await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('This weekDo you have a fever?No');
    await agreeAndSubmit(page);

    await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
    const added = (await practice.storedVisits()).filter(({ id }) => !before.includes(id));
    expect(added.map(({ state }) => state)).toEqual(['submitted']);
    await page.close();
    // Other journeys share the seeded practice.
    for (const visit of added) await platform.moveVisit(visit, 'canceled');
  });
}

test('a guest who comes to request a visit is signed out', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: { extras: { guest: true } } } });
  const page = await openPhone(practice, { as: practice.people.ann });

  await expect(shownPage(page, 'LoginPage')).toBeVisible();
  expect((await practice.requests()).map(({ path }) => path).join()).not.toContain('/visit_types');
  await page.reload();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});
