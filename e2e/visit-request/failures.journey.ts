import type { Page } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import type { FaultPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import { goBack } from '../steps/account';
import { openMyAccount } from '../steps/enrollment';
import { FAILED_REQUEST, finishLate, holdAnswer, holdRequest, loseAnswer, UNREACHABLE } from '../steps/faults';
import { chooseFromMenu, pressBrowserBack, waitForSlideEnd } from '../steps/navigation';
import {
  agreeAndSubmit,
  beginRequest,
  choosePatient,
  chooseVisitType,
  continueFromDetails,
  giveReason,
  providerAction,
  REASON_QUESTION,
  resumeRequest,
} from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { closeToast, newestToast } from '../steps/toasts';
import { answer } from '../steps/video-visit';
import { attachPicture, describeRash, expectPictureInVault, makeClinic, RASH_ANSWERS, theOnlyVisit } from './clinic';

const REFUSAL = 'The practice platform was told to fail.';

const STEPS = {
  patient: (page) => choosePatient(page, 'Kid'),
  type: (page) => chooseVisitType(page, 'Skin Concern'),
  provider: (page) => providerAction(page).click(),
  answers: describeRash,
  picture: attachPicture,
  details: async (page) => {
    await expect(page.getByTestId('attachment')).toBeVisible();
    await continueFromDetails(page);
  },
  submit: agreeAndSubmit,
} satisfies Record<string, (page: Page) => Promise<unknown>>;

const FAILURES: ({ step: keyof typeof STEPS; reads: string | RegExp } & FaultPlan)[] = [
  { step: 'patient', route: 'GET /visit_types', reads: REFUSAL },
  { step: 'provider', route: 'POST /documents', answer: 'html', reads: /\w/ },
  { step: 'provider', route: 'POST /visits.json', reads: REFUSAL },
  { step: 'picture', route: 'POST /blobs', reads: 'Unable to add attachment' },
  { step: 'details', route: 'POST /add_attachments', reads: REFUSAL },
  { step: 'details', route: 'PATCH /documents/*', answer: 'drop', reads: /\w/ },
  { step: 'submit', route: 'POST /create_terms_agreement', answer: 'cut', reads: /\w/ },
  { step: 'submit', route: 'PUT /transition/submit', reads: REFUSAL },
];

for (const { step: failing, route, reads, ...fault } of FAILURES) {
  test(`the request goes on after ${route} has failed`, async ({ platform, openPhone, provokes }) => {
    provokes(FAILED_REQUEST);
    const practice = await makeClinic(platform);
    const { ann, kid } = practice.people;
    const page = await openPhone(practice, { as: ann });
    await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();

    for (const [name, step] of Object.entries(STEPS)) {
      if (name === failing) {
        await practice.failNext(route, { ...fault, times: 10 });
        await step(page);
        await expect(newestToast(page)).toContainText(reads);
        await practice.clearFaults();
      }
      await step(page);
    }

    const visit = await theOnlyVisit(practice, 'submitted');
    expect(await practice.storedVisits()).toMatchObject([{ patient_id: kid.id }]);
    expect((await platform.readDocument(visit.health_doc_id)).document).toMatchObject(RASH_ANSWERS);
    await expectPictureInVault(platform, kid, visit);
  });
}

for (const path of ['visits.json', 'transition/submit']) {
  test(`one visit is left when the answer to ${path} is lost on its way`, async ({ platform, openPhone, provokes }) => {
    provokes(FAILED_REQUEST);
    const practice = await platform.makePractice({ people: { ann: {}, doc: { role: 'physician' } } });
    const page = await openPhone(practice, { as: practice.people.ann });
    await page.route(`**/${path}`, loseAnswer, { times: 1 });

    await choosePatient(page);
    await providerAction(page).click();
    await giveReason(page);
    await agreeAndSubmit(page);
    await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
    await theOnlyVisit(practice, 'submitted');
  });
}

/** By then what was typed is due to be written. */
const WRITTEN_AFTER = 6000;

/** Leaves the form without "Continue", so that the answer is still to be written. */
async function typeReason(page: Page, reason: string): Promise<void> {
  await page.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await shownPage(page, 'VisitDetailsPage').getByLabel(REASON_QUESTION).fill(reason);
  await resumeRequest(page);
}

for (const time of ['before', 'after'] as const) {
  test(`a change of patient that seemed to fail neither decides whose visit it is nor loses an answer given ${time} it`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST);
    const practice = await makeClinic(platform);
    const { ann, kid } = practice.people;
    const page = await openPhone(practice, { as: ann });
    await beginRequest(page, { patient: ann.fullName, visitType: 'Follow-up' });
    await giveReason(page);
    if (time === 'before') await typeReason(page, 'Earache');
    await page.route('**/update_patient', loseAnswer, { times: 1 });

    await page.getByRole('button', { name: 'Edit: Patient' }).click();
    await choosePatient(page, kid.fullName);
    await expect(newestToast(page)).toBeVisible();
    expect((await theOnlyVisit(practice, 'unsubmitted')).patient_id).toBe(kid.id);
    if (time === 'before') await page.waitForTimeout(WRITTEN_AFTER);
    await closeToast(page);
    await page.getByRole('link', { name: 'Back' }).click();
    await expect(shownPage(page, 'VisitConfirmationPage').getByTestId('visitPatient')).toContainText(ann.fullName);
    if (time === 'after') {
      await page.getByRole('button', { name: 'Edit: Visit Details' }).click();
      await giveReason(page, 'Earache');
    }
    await agreeAndSubmit(page);
    const visit = await theOnlyVisit(practice, 'submitted');
    expect(visit).toMatchObject({ patient_id: ann.id, vault_id: ann.vaultID });
    const { document } = await platform.readDocument(visit.health_doc_id);
    expect(document).toMatchObject({ reason: { response: 'Earache' } });
  });
}

test('a change of patient that arrives late, after another one, is nobody else’s doing', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: ann.fullName, visitType: 'Follow-up' });
  await giveReason(page);
  await page.route('**/update_patient', finishLate, { times: 1 });
  await page.getByRole('button', { name: 'Edit: Patient' }).click();
  await choosePatient(page, kid.fullName);
  await expect(newestToast(page)).toBeVisible();
  await closeToast(page);
  await choosePatient(page, ann.fullName);
  await expect(shownPage(page, 'VisitConfirmationPage').getByTestId('visitPatient')).toContainText(ann.fullName);
  await expect.poll(async () => (await theOnlyVisit(practice, 'unsubmitted')).patient_id).toBe(kid.id);
  await agreeAndSubmit(page);
  expect(await theOnlyVisit(practice, 'submitted')).toMatchObject({ patient_id: ann.id });
});

test('a request is resumed though the look at what has become of it fails', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page, { visitType: 'Follow-up' });
  await giveReason(page, 'Earache');
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('Earache');
  await chooseFromMenu(page, 'PatientChartPage');
  const { id } = await theOnlyVisit(practice, 'unsubmitted');
  await page.route(`**/visits/${id}`, (route) => route.abort());
  await resumeRequest(page);
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('Earache');
});

test('whoever goes elsewhere while a request is looked at to be resumed stays there', async ({
  platform,
  openPhone,
}) => {
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page, { visitType: 'Follow-up' });
  await giveReason(page, 'Earache');
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('Earache');
  await chooseFromMenu(page, 'PatientChartPage');
  const { id } = await theOnlyVisit(practice, 'unsubmitted');
  const held = await holdRequest(page, `visits/${id}`);
  await resumeRequest(page);
  const release = await held();
  await page.getByTestId('sideMenuItem-HelpPage').click();
  await expect(shownPage(page, 'HelpPage')).toBeVisible();
  await release();
  // The request would have slid in by then.
  await page.waitForTimeout(2000);
  await expect(shownPage(page, 'HelpPage')).toBeVisible();
});

test('an answer typed just before a change of patient goes along, however long that takes', async ({
  platform,
  openPhone,
}) => {
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: ann.fullName, visitType: 'Follow-up' });
  await giveReason(page);
  await typeReason(page, 'Earache');
  await page.route('**/update_patient', async (route) => {
    const response = await route.fetch();
    await page.waitForTimeout(WRITTEN_AFTER);
    await route.fulfill({ response });
  });

  await page.getByRole('button', { name: 'Edit: Patient' }).click();
  await choosePatient(page, kid.fullName);
  await agreeAndSubmit(page);
  const { health_doc_id } = await theOnlyVisit(practice, 'submitted');
  const readAnswers = async () => (await platform.readDocument(health_doc_id)).document;
  await expect.poll(readAnswers).toMatchObject({ reason: { response: 'Earache' } });
});

/** Gives a request to somebody else in the family, and settles while the server has yet to hear of it. */
async function passRequestOn(page: Page, from: { fullName: string }, to: { fullName: string }) {
  await beginRequest(page, { patient: from.fullName, visitType: 'Follow-up' });
  await giveReason(page);
  await shownPage(page, 'VisitConfirmationPage').getByRole('button', { name: 'Edit: Patient' }).click();
  const held = await holdRequest(page, 'update_patient');
  await choosePatient(page, to.fullName);
  return held();
}

test('a change of patient that was left without an answer holds up nothing, and changes nothing later', async ({
  platform,
  openPhone,
}) => {
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const summary = shownPage(page, 'VisitConfirmationPage');
  const release = await passRequestOn(page, kid, ann);
  await pressBrowserBack(page);
  await expect(summary).toBeVisible();
  await waitForSlideEnd(page);
  await summary.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await giveReason(page, 'Earache');
  await expect(summary).toContainText('Earache');

  const isAnswered = page.waitForResponse(/update_patient/);
  await release();
  await isAnswered;
  await expect.poll(async () => (await theOnlyVisit(practice, 'unsubmitted')).patient_id).toBe(kid.id);
  await agreeAndSubmit(page);
  const visit = await theOnlyVisit(practice, 'submitted');
  expect(visit).toMatchObject({ patient_id: kid.id, vault_id: kid.vaultID });
  const { document } = await platform.readDocument(visit.health_doc_id);
  expect(document).toMatchObject({ reason: { response: 'Earache' } });
});

test('whoever goes back from a change of patient to the first form can go on from there', async ({
  platform,
  openPhone,
}) => {
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const release = await passRequestOn(page, kid, ann);
  await pressBrowserBack(page);
  await expect(shownPage(page, 'VisitConfirmationPage')).toBeVisible();
  const isAnswered = page.waitForResponse(/update_patient/);
  await release();
  await isAnswered;
  await waitForSlideEnd(page);
  await pressBrowserBack(page);
  await expect(shownPage(page, 'VisitDetailsPage')).toBeVisible();
  await waitForSlideEnd(page);
  await giveReason(page, 'Earache');
  await agreeAndSubmit(page);
  const visit = await theOnlyVisit(practice, 'submitted');
  expect(visit.patient_id).toBe(kid.id);
  const { document } = await platform.readDocument(visit.health_doc_id);
  expect(document).toMatchObject({ reason: { response: 'Earache' } });
});

test('a patient who is chosen gets the request, also while the account is looked at', async ({
  platform,
  openPhone,
}) => {
  const practice = await makeClinic(platform);
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const release = await passRequestOn(page, ann, kid);
  await openMyAccount(page);
  const isAnswered = page.waitForResponse(/update_patient/);
  await release();
  await (await isAnswered).finished();
  await resumeRequest(page);
  await expect(shownPage(page, 'VisitConfirmationPage').getByTestId('visitPatient')).toContainText(kid.fullName);
});

test('a second choice while the visit is being created is ignored', async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  await choosePatient(page);
  await chooseVisitType(page, 'Skin Concern');
  const released = createResolvable();
  await page.route('**/visits.json', (route) => released.then(() => route.continue()));

  await providerAction(page, 'See Now', 'Doc').dblclick();
  await providerAction(page, 'Schedule', 'Lee').click();
  released.resolve();
  await describeRash(page);
  await continueFromDetails(page);
  await expect(shownPage(page, 'VisitConfirmationPage')).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ preferred_physician_id: practice.people.doc.id }]);
});

test('a visit whose answer is late, when its page has been left, is not requested again', async ({
  platform,
  openPhone,
}) => {
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  await choosePatient(page);
  await chooseVisitType(page, 'Follow-up');
  const held = await holdAnswer(page, /\/visits\.json/);
  await providerAction(page).click();
  const handOn = await held();

  await pressBrowserBack(page);
  await chooseVisitType(page, 'Follow-up');
  await expect(shownPage(page, 'SelectProviderPage').getByRole('progressbar')).toBeVisible();
  await expect(providerAction(page)).toBeHidden();
  await handOn();
  await providerAction(page).click();
  await giveReason(page);
  await agreeAndSubmit(page);
  await theOnlyVisit(practice, 'submitted');
  expect(await practice.storedVisits()).toHaveLength(1);
});

test('providers that fail to load are not taken for none', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await makeClinic(platform);
  await practice.failNext('GET /visit_type_memberships', { status: 403 });
  const page = await openPhone(practice, { as: practice.people.ann });
  await choosePatient(page);
  await chooseVisitType(page, 'Follow-up');

  const providers = shownPage(page, 'SelectProviderPage');
  await expect(providers).toContainText(REFUSAL);
  await providers.getByRole('button', { name: 'Try Again' }).click();
  await expect(providerAction(page)).toBeVisible();
});

test('a refused cancellation is told, and the request stays', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page, { visitType: 'Follow-up' });
  await giveReason(page, 'Still coughing');
  const summary = shownPage(page, 'VisitConfirmationPage');
  const cancel = async () => {
    await summary.getByRole('button', { name: 'Cancel' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  };

  await practice.failNext('POST /cancel_visit');
  await cancel();
  await expect(page.getByTestId('sceneContainer/Page/requestVisit/VisitConfirmationPage')).toBeHidden();
  await expect(summary).toContainText('Still coughing');
  await expect(page.getByTestId('toast')).toHaveText([`Ann Sample: ${REFUSAL}`]);
  await cancel();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'canceled' }]);
});

test('a request that can not be given up without a network says so', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page, { visitType: 'Follow-up' });
  await giveReason(page, 'Still coughing');
  const summary = shownPage(page, 'VisitConfirmationPage');
  await expect(summary).toContainText('Still coughing');
  await page.context().setOffline(true);
  await summary.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByTestId('toast')).toContainText(UNREACHABLE);
  await page.context().setOffline(false);
});

test('the refusal of a request is forgotten with the request', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await makeClinic(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page, { visitType: 'Follow-up' });
  await giveReason(page);
  await practice.failNext('PUT /transition/submit', { status: 422 });
  await agreeAndSubmit(page);
  const refusal = page.getByTestId('toast').filter({ hasText: REFUSAL });
  await expect(refusal).toBeVisible();
  await goBack(page);
  await expect(shownPage(page, 'VisitDetailsPage')).toBeVisible();
  await waitForSlideEnd(page);
  await goBack(page);
  await expect(refusal).toBeVisible();
  await answer(page, 'start over', 'Yes');
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  await expect(refusal).toHaveCount(0);
});

test('a price that fails to load does not read as free', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const validated = {
    insurance_last_validated_at: new Date().toISOString(),
    insurance_validation_result: { validated: true, invalid: false },
  };
  const practice = await platform.makePractice({
    preferences: { accept_supported_insurance: true },
    people: { ann: { extras: validated }, doc: { role: 'physician' } },
  });
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, {
    insurance: { trading_partner_id: 'acme', trading_partner_name: 'Acme Health', policy_number: 'A-1' },
  });
  await practice.failNext('POST /visit_price_calculations');
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page);
  await giveReason(page);
  const price = shownPage(page, 'VisitConfirmationPage').getByTestId('visitPrice');
  await expect(newestToast(page)).toHaveText(REFUSAL);
  await expect(price).toHaveText('Not found');

  await page.reload();
  await expect(price).toContainText(/Patient responsibility: \$25\.00.*Copay: Not found.*Fixed price: \$25\.00/);
  await price.click();
  await expect(price).not.toContainText('Fixed price');
});

test('a page that is closed while answers are on their way to the vault asks first', async ({
  platform,
  openPhone,
}) => {
  const practice = await makeClinic(platform);
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: ann.fullName, visitType: 'Follow-up' });
  const released = createResolvable();
  await page.route('**/documents/**', (route) => released.then(() => route.continue()));
  await giveReason(page);

  const asked = page.waitForEvent('dialog');
  await page.close({ runBeforeUnload: true });
  const dialog = await asked;
  expect(dialog.type()).toBe('beforeunload');
  await dialog.dismiss();
  released.resolve();
  await expect(page.getByTestId('visitPatient')).toContainText(ann.fullName);
});
