import type { Page } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import type { PracticeSwitches, TestSwitches } from '../../practice/test-switches/client';
import { expect, test } from '../harness/journey';
import { goBack } from '../steps/account';
import { openMyAccount } from '../steps/enrollment';
import { FAILED_REQUEST, holdRequest } from '../steps/faults';
import { pressBrowserBack, waitForSlideEnd } from '../steps/navigation';
import {
  agreeAndSubmit,
  beginRequest,
  continueFromDetails,
  giveReason,
  REASON_QUESTION,
  resumeRequest,
} from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import { answer, dialog } from '../steps/video-visit';
import { attachPicture, makeClinic } from './clinic';

const people = { ann: {}, doc: { role: 'physician' } } as const;

const reasonOn = (page: Page) => shownPage(page, 'VisitDetailsPage').getByLabel(REASON_QUESTION);
const summaryOn = (page: Page) => shownPage(page, 'VisitConfirmationPage');
const editDetails = (page: Page) => summaryOn(page).getByRole('button', { name: 'Edit: Visit Details' }).click();

async function readReason(platform: TestSwitches, practice: PracticeSwitches): Promise<unknown> {
  const [visit] = await practice.storedVisits();
  const { document } = await platform.readDocument(visit?.health_doc_id ?? '');
  return document;
}

const waitForWrite = (page: Page) =>
  page.waitForResponse((response) => /documents/.test(response.url()) && response.request().method() !== 'GET');

/** Saves another reason, and settles while the app still asks for the visit. */
async function correctReason(page: Page, reason: string): Promise<() => Promise<void>> {
  await editDetails(page);
  await reasonOn(page).fill(reason);
  const held = await holdRequest(page, 'visits/*');
  await continueFromDetails(page);
  return held();
}

test('what is typed while "Continue" is at work is what the provider reads', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page);
  await giveReason(page, 'Weighs 4 pounds');
  const release = await correctReason(page, 'Weighs 40 pounds');
  await reasonOn(page).press('End');
  await page.keyboard.type(' or 50');
  await release();
  await expect(summaryOn(page)).toContainText('Weighs 40 pounds or 50');
  await agreeAndSubmit(page);
  await expect(summaryOn(page)).toBeHidden();
  expect(await readReason(platform, practice)).toMatchObject({ reason: { response: 'Weighs 40 pounds or 50' } });
});

test('so is what is typed after a look at another page, though "Continue" ends later', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page);
  await giveReason(page, 'Weighs 4 pounds');
  const release = await correctReason(page, 'Weighs 40 pounds');
  await openMyAccount(page);
  await waitForSlideEnd(page);
  await pressBrowserBack(page);
  await expect(reasonOn(page)).toHaveValue('Weighs 40 pounds');
  await waitForSlideEnd(page);
  await reasonOn(page).fill('Weighs 50 pounds');
  await resumeRequest(page);
  await expect(summaryOn(page)).toContainText('Weighs 50 pounds');
  await waitForSlideEnd(page);

  const isWritten = waitForWrite(page);
  await release();
  await isWritten;
  await editDetails(page);
  await expect(reasonOn(page)).toHaveValue('Weighs 50 pounds');
  await waitForSlideEnd(page);
  await goBack(page);
  await agreeAndSubmit(page);
  await expect(summaryOn(page)).toBeHidden();
  expect(await readReason(platform, practice)).toMatchObject({ reason: { response: 'Weighs 50 pounds' } });
});

test('words from another phone come up in a form that nobody has typed into', async ({ platform, openPhone }) => {
  const practice = await makeClinic(platform);
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { visitType: 'Skin Concern' });
  const other = await openPhone(practice, { as: ann });
  await expect(reasonOn(other)).toHaveValue('');
  await waitForSlideEnd(other);
  const isWritten = waitForWrite(page);
  await reasonOn(page).fill('Itches');
  await isWritten;
  await resumeRequest(other);
  await expect(reasonOn(other)).toHaveValue('Itches');
});

test('words stay in the form when the picture beside them is lost', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page);
  const isLost = createResolvable();
  await page.route('**/blobs', (route) => isLost.then(() => route.abort()));
  await attachPicture(page);
  const held = await holdRequest(page, 'documents/**');
  await giveReason(page, 'Coughs');
  const release = await held();
  await reasonOn(page).press('End');
  await page.keyboard.type(', and has a fever');
  const isWritten = waitForWrite(page);
  await release();
  await isWritten;
  isLost.resolve();
  await expect(newestToast(page)).toContainText('Unable to add attachment');
  await expect(reasonOn(page)).toHaveValue('Coughs, and has a fever');
  await continueFromDetails(page);
  await expect(summaryOn(page)).toContainText('Coughs, and has a fever');
});

test('Back from the details leads to the summary that has led there, also without a network', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page);
  await giveReason(page, 'Coughs');
  await editDetails(page);
  await waitForSlideEnd(page);
  await goBack(page);
  await expect(summaryOn(page)).toContainText('Coughs');

  await editDetails(page);
  await reasonOn(page).fill('');
  await pressBrowserBack(page);
  await expect(page.getByTestId('toast')).toHaveText(`Value required for ${REASON_QUESTION}`);
  await page.context().setOffline(true);
  await reasonOn(page).fill('Coughs at night');
  await pressBrowserBack(page);
  await expect(summaryOn(page)).toContainText('Coughs at night');
  await page.context().setOffline(false);
  await agreeAndSubmit(page);
  await expect(summaryOn(page)).toBeHidden();
  expect(await readReason(platform, practice)).toMatchObject({ reason: { response: 'Coughs at night' } });
});

test('where no summary comes before the details, Back asks whether to give up the visit', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people,
    visits: { draft: { state: 'unsubmitted', patient: 'ann', reason: 'Coughs' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await expect(summaryOn(page)).toBeVisible();
  await waitForSlideEnd(page);
  await goBack(page);
  await expect(reasonOn(page)).toHaveValue('Coughs');
  await waitForSlideEnd(page);
  await pressBrowserBack(page);
  await expect(dialog(page, 'start over')).toBeVisible();
  await answer(page, 'start over', 'No');
  await expect(reasonOn(page)).toHaveValue('Coughs');
});
