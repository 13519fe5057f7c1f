import type { Page } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import { expect, test } from '../harness/journey';
import { chooseOption } from '../steps/enrollment';
import { FAILED_REQUEST } from '../steps/faults';
import { VALIDATED } from '../steps/insurance';
import {
  agreeAndSubmit,
  beginRequest,
  choosePatient,
  chooseVisitType,
  continueFromDetails,
  giveReason,
  providerAction,
} from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import { attachPicture, describeRash, expectPictureInVault, makeClinic, theOnlyVisit } from './clinic';

const INSURANCE = { trading_partner_id: 1, trading_partner_name: 'Acme Health', policy_number: 'A-1' };

const summaryOf = (page: Page) => shownPage(page, 'VisitConfirmationPage');

test('answers to an earlier visit type are not filed unseen for another patient', async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const summary = summaryOf(page);
  await beginRequest(page, { patient: ann.fullName, visitType: 'Skin Concern', provider: 'Lee' });
  await describeRash(page);
  await continueFromDetails(page);

  await summary.getByRole('button', { name: 'Edit: Type of Visit' }).click();
  await chooseVisitType(page, 'Follow-up');
  await summary.getByRole('button', { name: 'Edit: Patient' }).click();
  await choosePatient(page, kid.fullName);
  await expect(summary.getByTestId('visitPatient')).toContainText(kid.fullName);
  await expect(summary).toContainText('Does it itch?YesSince when?04.03.2021Attachments');

  await summary.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await giveReason(page, 'Earache');
  await expect(summary).toContainText('EaracheAttachments');
  await agreeAndSubmit(page);
  const { document } = await platform.readDocument((await theOnlyVisit(practice, 'submitted')).health_doc_id);
  expect(document).toMatchObject({ reason: { response: 'Earache' }, description: [] });
});

test('questions that a practice has named carelessly keep their answers, and let the request go on', async ({
  platform,
  openPhone,
}) => {
  const explain = { name: 'explain', label: 'If yes, please explain', kind: 'string' };
  const practice = await platform.makePractice({
    people: { ann: {}, kid: { guarantor: 'ann' }, doc: { role: 'physician' } },
    visitTypes: {
      general: {
        questions: [
          explain,
          explain,
          { label: 'Height', kind: 'string' },
          { name: 'screened', label: 'At the desk', kind: 'string', mask: 256 },
          { name: 'since', label: 'Since when?', kind: 'date', format: 'dddd, MMMM D, YYYY' },
          { name: 'plan', label: 'Plan', kind: 'options', options: [{ label: 'HMO' }, { label: 'PPO', value: 2 }] },
        ],
      },
    },
  });
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const details = shownPage(page, 'VisitDetailsPage');
  const summary = summaryOf(page);
  await beginRequest(page, { patient: ann.fullName });
  await details.getByLabel(explain.label).first().fill('Warfarin');
  await details.getByLabel(explain.label).last().fill('Knee, 2019');
  await details.getByLabel('Height').fill('6 ft');
  await details.getByLabel('Since when?').fill('03/04/2021');
  await chooseOption(details, 'Plan', 'PPO');
  await giveReason(page, 'Dizzy');

  const answers =
    /DizzyIf yes, please explainWarfarinIf yes, please explainKnee, 2019Height6 ftSince when\?Thursday, March 4, 2021PlanPPOAttachments/;
  await expect(summary).toContainText(answers);
  await summary.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await expect(details.getByLabel('Since when?')).toHaveValue('03/04/2021');
  await continueFromDetails(page);
  await expect(summary).toContainText(answers);
  await summary.getByRole('button', { name: 'Edit: Patient' }).click();
  await choosePatient(page, kid.fullName);
  await expect(summary.getByTestId('visitPatient')).toContainText(kid.fullName);
  await page.reload();
  await expect(summary).toContainText(answers);
  await agreeAndSubmit(page);
  const { document } = await platform.readDocument((await theOnlyVisit(practice, 'submitted')).health_doc_id);
  expect(document).toMatchObject({
    description: ['Warfarin', 'Knee, 2019', '6 ft', 'Thursday, March 4, 2021', 2].map((response) => ({
      response: { response },
    })),
  });
});

test('Continue waits for a picture on its way, and stays when it is lost', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: ann.fullName, visitType: 'Follow-up' });

  for (const outcome of ['abort', 'continue'] as const) {
    const released = createResolvable();
    await page.route('**/blobs', (route) => released.then(() => route[outcome]()));
    await attachPicture(page);
    await giveReason(page, outcome);
    const { health_doc_id } = await theOnlyVisit(practice, 'unsubmitted');
    await expect
      .poll(async () => (await platform.readDocument(health_doc_id)).document)
      .toMatchObject({ reason: { response: outcome } });
    released.resolve();
    if (outcome === 'abort') await expect(newestToast(page)).toContainText('Unable to add attachment');
  }

  await expect(summaryOf(page).getByTestId('attachment')).toBeVisible();
  await page.getByRole('button', { name: 'Edit: Patient' }).click();
  await choosePatient(page, kid.fullName);
  await agreeAndSubmit(page);
  await expectPictureInVault(platform, kid, await theOnlyVisit(practice, 'submitted'));
});

test('the pharmacy is listed, and an insurer without a price is named', async ({ platform, openPhone }) => {
  const pharmacy = { id: 5, store_name: 'CVS/PHARMACY #1234', address1: '100 N. MAIN ST.', state: 'OR' };
  const practice = await platform.makePractice({
    preferences: { accept_supported_insurance: true },
    people: { ann: { extras: { ...VALIDATED, pharmacy, pharmacy_id: 5 } }, doc: { role: 'physician' } },
  });
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: { ...INSURANCE, provider_phone: '8005550100' } });
  const page = await openPhone(practice, { as: ann });
  await page.route('**/visit_price_calculations', async (route) => {
    const response = await route.fetch();
    await route.fulfill({
      response,
      body: (await response.text()).replace(/"fixed_price":"?[\d.]+"?/, '"fixed_price":null'),
    });
  });
  await beginRequest(page);
  await giveReason(page);

  const issue = page.getByRole('alertdialog');
  await expect(issue).toContainText(/Contact Acme Health.*555-0100/);
  await issue.getByRole('button', { name: 'Continue' }).click();
  await expect(summaryOf(page)).toContainText(/CVS\/Pharmacy \(1234\)100 N Main St/);
  await agreeAndSubmit(page);
  await theOnlyVisit(practice, 'submitted');
});

test('where the insurance must be valid, the insurer is asked and the request goes on', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { require_validated_insurance: true },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, { insurance: INSURANCE });
  const page = await openPhone(practice, { as: ann });
  await choosePatient(page);
  await providerAction(page).click();
  await giveReason(page);
  await expect(summaryOf(page).getByTestId('visitPrice')).toContainText('Patient responsibility');
  await agreeAndSubmit(page);
  await theOnlyVisit(practice, 'submitted');
  const lookups = (await practice.requests()).filter(({ path }) => path.endsWith('/insurance_validations'));
  expect(lookups).toHaveLength(1);
});

test('a request that was canceled on another device says so', async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: ann.fullName, visitType: 'Follow-up' });
  await giveReason(page);
  await expect(summaryOf(page)).toBeVisible();
  await expect.poll(() => platform.countSubscribers(ann.channel)).toBe(1);

  await platform.moveVisit(await theOnlyVisit(practice, 'unsubmitted'), 'canceled', ann);
  await agreeAndSubmit(page);
  await expect(newestToast(page)).toHaveText('This visit request has already been canceled.');
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});
