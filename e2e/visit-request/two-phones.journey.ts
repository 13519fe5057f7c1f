import type { Page } from '@playwright/test';
import type { PracticeSwitches, TestSwitches } from '../../practice/test-switches/client';
import type { OpenPhone } from '../harness/journey';
import { expect, test } from '../harness/journey';
import { expectFailureTold, FAILED_REQUEST, holdRequest, UNREACHABLE } from '../steps/faults';
import { chooseFromMenu, waitForSlideEnd } from '../steps/navigation';
import {
  agreeAndSubmit,
  choosePatient,
  continueFromDetails,
  giveReason,
  providerAction,
  REASON_QUESTION,
  resumeRequest,
} from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { answer, dialog, videoPage } from '../steps/video-visit';

const summaryOf = (page: Page) => shownPage(page, 'VisitConfirmationPage');

/** Ann has two children. Her phone and her husband's, signed in to the one account, show the request for Tom. */
async function openFamily(platform: TestSwitches, openPhone: OpenPhone) {
  const practice = await platform.makePractice({
    preferences: { family_accounts: true },
    people: {
      ann: {},
      tom: { guarantor: 'ann' },
      lea: { guarantor: 'ann' },
      doc: { role: 'physician' },
      dan: { role: 'physician' },
    },
    visits: { toms: { state: 'unsubmitted', patient: 'tom', provider: 'doc', reason: 'Tom coughs' } },
  });
  const { ann } = practice.people;
  const [mother, father] = [await openPhone(practice, { as: ann }), await openPhone(practice, { as: ann })];
  for (const phone of [mother, father]) await expect(summaryOf(phone)).toContainText('Tom coughs');
  return { practice, mother, father, ...practice.people };
}

async function giveTo(page: Page, child: string): Promise<void> {
  await page.getByRole('button', { name: 'Edit: Patient' }).click();
  await choosePatient(page, child);
  await expect(summaryOf(page).getByTestId('visitPatient')).toContainText(child);
}

async function giveToLea(father: Page): Promise<void> {
  await giveTo(father, 'Lea');
  await father.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await giveReason(father, 'Lea has spots');
  await expect(summaryOf(father)).toContainText('Lea has spots');
}

const editDetails = (page: Page) => page.getByRole('button', { name: 'Edit: Visit Details' }).click();
const typeReason = (page: Page, reason: string) =>
  shownPage(page, 'VisitDetailsPage').getByLabel(REASON_QUESTION).fill(reason);

async function expectOneVisit(
  platform: TestSwitches,
  practice: PracticeSwitches,
  expected: Record<string, unknown>,
  reason: string,
) {
  const [visit, ...others] = await practice.storedVisits();
  expect(others).toEqual([]);
  expect(visit).toMatchObject(expected);
  const { document } = await platform.readDocument(visit?.health_doc_id as string);
  expect(document).toMatchObject({ reason: { response: reason } });
}

const NEWS = 'Tom Sample: This request has been given to Lea Sample meanwhile.';
const FEVER = 'Tom has a fever';

/** It stands nowhere else by then. */
async function readTypedText(mother: Page, text: string): Promise<void> {
  await waitForSlideEnd(mother);
  await mother.getByRole('button', { name: 'View Details' }).click();
  await expect(dialog(mother, 'Tom Sample')).toContainText(text);
  await answer(mother, 'Tom Sample', 'Okay');
  await expect(mother.getByTestId('toast')).toBeHidden();
}

/** What the mother does about Tom, before and after the father has given the request to Lea; and what she has typed for nobody. */
const STEPS: Record<
  string,
  { before?(mother: Page): Promise<void>; after(mother: Page): Promise<void>; loses?: string }
> = {
  'sends it': { after: agreeAndSubmit },
  'sends it after a change of mind': {
    before: async (mother) => {
      await giveTo(mother, 'Lea');
      await giveTo(mother, 'Tom');
    },
    after: agreeAndSubmit,
  },
  'answers a question': {
    after: async (mother) => {
      await editDetails(mother);
      await giveReason(mother, FEVER);
    },
    loses: FEVER,
  },
  'goes on with an answer': {
    before: async (mother) => {
      await editDetails(mother);
      await typeReason(mother, 'Tom has');
    },
    after: async (mother) => {
      await typeReason(mother, FEVER);
      await continueFromDetails(mother);
    },
    loses: FEVER,
  },
  'chooses another patient': {
    after: async (mother) => {
      await mother.getByRole('button', { name: 'Edit: Patient' }).click();
      await choosePatient(mother, 'Ann');
    },
  },
  'takes another provider': {
    after: async (mother) => {
      await mother.getByRole('button', { name: 'Edit: Provider' }).click();
      await providerAction(mother, 'See Now', 'Dan').click();
    },
  },
  'gives it up': {
    after: async (mother) => {
      await summaryOf(mother).getByRole('button', { name: 'Cancel' }).click();
      await mother.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
    },
  },
};

for (const [what, { before, after, loses }] of Object.entries(STEPS)) {
  test(`a request that was given to another child stays theirs when a phone that still shows the first one ${what}`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    // What is typed for Tom may be due before she goes on, and finds nothing in his vault.
    provokes(/404/);
    const { practice, mother, father, lea, doc } = await openFamily(platform, openPhone);
    await before?.(mother);
    await giveToLea(father);

    await after(mother);
    await expect(mother.getByTestId('toast')).toHaveText(NEWS);
    await expect(summaryOf(mother)).toContainText('Lea has spots');
    await expect(summaryOf(mother).getByRole('checkbox')).not.toBeChecked();
    if (loses) await readTypedText(mother, loses);
    const expected = { patient_id: lea.id, state: 'unsubmitted', preferred_physician_id: doc.id };
    await expectOneVisit(platform, practice, expected, 'Lea has spots');
  });
}

test('whoever looks at a request that another phone sends for another child is told, and finds the visit', async ({
  platform,
  openPhone,
}) => {
  const { practice, mother, father, lea } = await openFamily(platform, openPhone);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(2);
  await giveToLea(father);
  await agreeAndSubmit(father);
  await expect(mother.getByTestId('toast')).toHaveText(NEWS);
  await expect(shownPage(mother, 'UpcomingVisitPage').getByRole('button', { name: 'Waiting Room' })).toBeVisible();
  await expectOneVisit(platform, practice, { patient_id: lea.id, state: 'submitted' }, 'Lea has spots');
});

test('whoever sends a request in the instant in which it is given to another child learns whose visit it is', async ({
  platform,
  openPhone,
}) => {
  const { practice, mother, father, lea, doc } = await openFamily(platform, openPhone);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(2);
  await mother.route('**/transition/submit', async (route) => {
    await giveToLea(father);
    await route.continue();
  });
  await agreeAndSubmit(mother);
  await expect(mother.getByTestId('toast')).toHaveText(NEWS);
  await answer(mother, 'Your visit has been submitted', 'Okay');
  await expect(videoPage(mother).getByTestId('waitingBar')).toContainText(lea.fullName);
  await expect(videoPage(mother).getByTestId('waitingBar')).toContainText(`Waiting for ${doc.fullName}`);
  await expectOneVisit(platform, practice, { patient_id: lea.id, state: 'submitted' }, 'Lea has spots');
  const [visit] = await practice.storedVisits();
  await platform.moveVisit({ id: Number(visit?.id) }, 'pending', doc);
  await expect(dialog(mother, 'Ready to Join')).toContainText(lea.fullName);
});

test('a request that was given to another child is resumed as theirs, without what was typed for the first one', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/404/);
  const { practice, mother, father, lea } = await openFamily(platform, openPhone);
  await editDetails(mother);
  await giveToLea(father);
  await typeReason(mother, FEVER);
  await chooseFromMenu(mother, 'PatientChartPage');
  await resumeRequest(mother);
  await expect(mother.getByTestId('toast')).toHaveText(NEWS);
  await expect(summaryOf(mother).getByTestId('visitPatient')).toContainText(lea.fullName);
  await expect(summaryOf(mother)).toContainText('Lea has spots');
  await readTypedText(mother, FEVER);
  await agreeAndSubmit(mother);
  await answer(mother, 'Your visit has been submitted', 'Okay');
  await expectOneVisit(platform, practice, { patient_id: lea.id, state: 'submitted' }, 'Lea has spots');
});

test('what was typed for the former child can be read again when a change of page has taken it away', async ({
  platform,
  openPhone,
}) => {
  const { mother, father } = await openFamily(platform, openPhone);
  await giveToLea(father);
  await editDetails(mother);
  await typeReason(mother, FEVER);
  const held = await holdRequest(mother, 'visit_types?*');
  await continueFromDetails(mother);
  const release = await held();
  await mother.getByRole('button', { name: 'View Details' }).click();
  await expect(dialog(mother, 'Tom Sample')).toContainText(FEVER);
  await release();
  await expect(summaryOf(mother)).toContainText('Lea has spots');
  await expect(dialog(mother, 'Tom Sample')).toBeHidden();
  await readTypedText(mother, FEVER);
});

test('a request that can not be shown yet as it is by now stays as it is', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const { practice, mother, father, lea } = await openFamily(platform, openPhone);
  await editDetails(mother);
  await typeReason(mother, FEVER);
  await giveToLea(father);
  await mother.route('**/visit_types?*', (route) => route.abort());
  await continueFromDetails(mother);
  await expectFailureTold(mother, UNREACHABLE);
  await mother.unroute('**/visit_types?*');
  await continueFromDetails(mother);
  await expect(summaryOf(mother)).toContainText('Lea has spots');
  await expectOneVisit(platform, practice, { patient_id: lea.id, state: 'unsubmitted' }, 'Lea has spots');
});

test('a request that goes back and forth between two phones is nobody else’s than it says', async ({
  platform,
  openPhone,
}) => {
  const { practice, mother, father, lea, tom } = await openFamily(platform, openPhone);
  await giveTo(mother, 'Lea');
  await chooseFromMenu(father, 'PatientChartPage');
  await resumeRequest(father);
  await expect(summaryOf(father).getByTestId('visitPatient')).toContainText(lea.fullName);
  await giveTo(father, 'Tom');
  await chooseFromMenu(mother, 'PatientChartPage');
  await resumeRequest(mother);
  await expect(summaryOf(mother).getByTestId('visitPatient')).toContainText(tom.fullName);
  await giveToLea(father);
  await agreeAndSubmit(mother);
  await expect(mother.getByTestId('toast').filter({ hasText: NEWS })).toBeVisible();
  await expectOneVisit(platform, practice, { patient_id: lea.id, state: 'unsubmitted' }, 'Lea has spots');
});
