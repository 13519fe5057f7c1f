import { readFile } from 'node:fs/promises';
import type { Locator } from '@playwright/test';
import type { TestSwitches } from '../../practice/test-switches/client';
import { expect, test } from '../harness/journey';
import { expectFailureTold, UNREACHABLE } from '../steps/faults';
import { agreeAndSubmit, beginRequest, choosePatient, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';

function practiceWithPast(platform: TestSwitches) {
  return platform.makePractice({
    people: { ann: {}, kid: { guarantor: 'ann' }, bob: {}, doc: { role: 'physician' } },
    visits: {
      dropped: { state: 'canceled', patient: 'ann' },
      kids: { state: 'completed', patient: 'kid', reason: 'Earache' },
      bobs: { state: 'completed', patient: 'bob', reason: 'Back pain' },
    },
  });
}

async function downloadSummary(place: Locator): Promise<string> {
  const download = place.page().waitForEvent('download');
  await place.getByRole('button', { name: 'Download' }).click();
  return readFile(await (await download).path(), 'latin1');
}

test('a guarantor finds the past visits of the family, and opens the same one twice', async ({
  platform,
  openPhone,
}) => {
  const practice = await practiceWithPast(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  const history = await openVisitHistory(page);
  const info = shownPage(page, 'VisitInfoPage');
  await expect(visitRows(history)).toHaveText([/Kid Sample.*Download/, /Ann Sample.*Incomplete/]);

  await tapVisit(visitRows(history, 'Kid'));
  await expect(info).toContainText(/Doc Sample.*Earache.*The survey was not taken\./);
  await page.getByRole('link', { name: 'Back' }).click();
  await tapVisit(visitRows(history, 'Kid'));
  await expect(info).toContainText(/Doc Sample.*Earache/);

  expect(await downloadSummary(info)).toMatch(/^%PDF.*Kid Sample.*Earache/s);
  expect((await practice.requests()).findLast(({ path }) => path.endsWith('/summary'))?.query).toEqual({
    target: 'patient',
  });
});

test('a download without a network says so, until it works', async ({ platform, openPhone, provokes }) => {
  provokes(/ERR_INTERNET_DISCONNECTED/);
  const practice = await practiceWithPast(platform);
  const page = await openPhone(practice, { as: practice.people.doc });
  const row = visitRows(await openVisitHistory(page), 'Bob');
  await expect(row).toBeVisible();

  await page.context().setOffline(true);
  await row.getByRole('button', { name: 'Download' }).click();
  await expectFailureTold(page, UNREACHABLE);
  await page.context().setOffline(false);
  expect(await downloadSummary(row)).toContain('Back pain');
  await expect(page.getByTestId('toast')).toBeHidden();
});

test("a provider goes from the history to each visit's own summary and details", async ({ platform, openPhone }) => {
  const practice = await practiceWithPast(platform);
  const page = await openPhone(practice, { as: practice.people.doc });
  const history = await openVisitHistory(page);
  const [summary, info] = [shownPage(page, 'VisitSummaryPage'), shownPage(page, 'VisitInfoPage')];
  expect(await downloadSummary(visitRows(history, 'Bob'))).toContain('Back pain');

  for (const [name, reason] of [
    ['Kid', 'Earache'],
    ['Kid', 'Earache'],
    ['Bob', 'Back pain'],
  ]) {
    await tapVisit(visitRows(history, name));
    await expect(summary).toContainText(name === 'Kid' ? /Kid Sample.*Dependent ofAnn Sample/ : 'Bob Sample');
    await summary.getByRole('button', { name: 'Visit Details' }).click();
    await expect(info).toContainText(new RegExp(`${name} Sample.*${reason}`));
    await expect(info.getByRole('button', { name: 'Start Visit' })).toBeHidden();
    await page.getByRole('link', { name: 'Back' }).click();
    await expect(summary).toBeVisible();
    await page.getByRole('link', { name: 'Back' }).click();
  }
});

test('a canceled visit can be read: the answers by its patient, the notes too by staff', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    details: { chart_questions: [{ name: 'history', label: 'History', templates: [] }] },
    people: { ann: {}, doc: { role: 'physician' }, sam: { role: 'scheduler' } },
    visits: { dropped: { state: 'canceled', reason: 'Chest pain' } },
  });
  const { ann, doc, sam } = practice.people;
  const notes = { name: 'History', label: 'History', value: 'Sent to the emergency room' };
  await platform.writeDocument(practice.visits.dropped.health_doc_id, {
    reason: { name: 'reason', label: 'Reason', response: 'Chest pain' },
    chart: [notes],
  });

  const home = await openPhone(practice, { as: ann });
  await tapVisit(visitRows(await openVisitHistory(home), 'Incomplete'));
  await expect(shownPage(home, 'VisitInfoPage')).toContainText(/Doc Sample.*Chest pain/);

  for (const person of [doc, sam]) {
    const page = await openPhone(practice, { as: person });
    await tapVisit(visitRows(await openVisitHistory(page), 'Incomplete'));
    const summary = shownPage(page, 'VisitSummaryPage');
    await summary.getByRole('button', { name: 'Chart' }).click();
    await expect(shownPage(page, 'ChartingPage').getByLabel('History')).toHaveValue(notes.value);
    await page.getByRole('link', { name: 'Back' }).click();
    await summary.getByRole('button', { name: 'Visit Details' }).click();
    await expect(shownPage(page, 'VisitInfoPage')).toContainText('Chest pain');
  }
});

test('a link shows the one visit that it names, and a link to no visit leads home', async ({ platform, openPhone }) => {
  const practice = await practiceWithPast(platform);
  const { doc } = practice.people;
  const link = `ombrix://navigate?flow=visitHistory&visitHistory=${practice.visits.bobs.obfuscated_id}`;
  const page = await openPhone(practice, { as: doc, link });
  await expect(visitRows(shownPage(page, 'VisitHistoryPage'))).toHaveText([/Bob Sample/]);

  const other = await openPhone(practice, { as: doc, link: 'ombrix://navigate?flow=visit&page=VisitSummaryPage' });
  await expect(shownPage(other, 'WaitingRoomPage')).toBeVisible();
});

test('a look at a past visit in the middle of a request leaves that visit as it was', async ({
  platform,
  openPhone,
}) => {
  const practice = await practiceWithPast(platform);
  const page = await openPhone(practice, { as: practice.people.ann });
  const back = page.getByRole('link', { name: 'Back' });
  await beginRequest(page);
  const history = await openVisitHistory(page);
  await tapVisit(visitRows(history, 'Kid'));
  await expect(shownPage(page, 'VisitInfoPage')).toContainText('Earache');
  await back.click();
  await expect(history).toBeVisible();

  // The steps of the request are gone with its visit. Its start leads on with it.
  await back.click();
  await choosePatient(page);
  await giveReason(page, 'Rash');
  await agreeAndSubmit(page);
  await expect(shownPage(page, 'VisitConfirmationPage')).toBeHidden();
  const visits = await practice.storedVisits();
  const reasonOf = async (state: string, patientID: number) => {
    const visit = visits.find((stored) => stored.state === state && stored.patient_id === patientID);
    return JSON.stringify((await platform.readDocument(visit?.health_doc_id ?? '')).document);
  };
  expect(await reasonOf('completed', practice.people.kid.id)).toContain('Earache');
  expect(await reasonOf('submitted', practice.people.ann.id)).toContain('Rash');
});
