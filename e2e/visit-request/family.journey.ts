import type { Locator, Page } from '@playwright/test';
import type { PageName } from '#/component/route-names';
import type { TestSwitches } from '../../practice/test-switches/client';
import type { VisitPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import {
  answer,
  choosePharmacy,
  FULL_HISTORY,
  fillQuestionnaire,
  QUESTIONS_AFTER_ALLERGIES,
  searchZip,
} from '../steps/health-history';
import { chooseFromMenu, openMenu } from '../steps/navigation';
import { GOOD_CARD, giveCard } from '../steps/payment-cards';
import {
  agreeAndSubmit,
  beginRequest,
  choosePatient,
  chooseVisitType,
  giveReason,
  providerAction,
  REASON_QUESTION,
  resumeRequest,
} from '../steps/request-visit';
import { pickFreeTime } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';
import { answer as answerDialog, dialog, videoPage } from '../steps/video-visit';

/** Ann, her two children and a provider. */
function makeFamily<Key extends string = never>(
  platform: TestSwitches,
  visits?: Record<Key, VisitPlan>,
  preferences?: Record<string, unknown>,
) {
  return platform.makePractice({
    preferences: { family_accounts: true, ...preferences },
    people: { ann: {}, tom: { guarantor: 'ann' }, lea: { guarantor: 'ann' }, doc: { role: 'physician' } },
    visits,
  });
}

async function switchPatient(page: Page, fullName: string): Promise<void> {
  await openMenu(page);
  await page.getByTestId('switchPatient').click();
  await choosePatient(page, fullName);
  await expect(shownPage(page, 'ChoosePatientPage')).toBeHidden();
}

test('in a family each page of a request names its patient, once', async ({ platform, openPhone }) => {
  const settings = { billing_require_credit_card: 'as-required' };
  const practice = await platform.makePractice({
    preferences: { ...FULL_HISTORY, family_accounts: true, require_credit_card: 'as-required' },
    details: { payment_account_processor: 'stripe' },
    people: { ann: {}, tom: { guarantor: 'ann' }, doc: { role: 'physician' } },
    visitTypes: { care: { name: 'Urgent Care', settings }, advice: { name: 'Advice', settings } },
  });
  const { ann, tom } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const named = async (name: PageName): Promise<Locator> => {
    await expect(shownPage(page, name).getByText(tom.fullName)).toHaveCount(1);
    return shownPage(page, name);
  };
  await choosePatient(page, tom.fullName);
  await named('VisitTypePage');
  await chooseVisitType(page, 'Urgent Care');
  await named('SelectProviderPage');
  await providerAction(page, 'Schedule').click();
  await named('VisitDetailsPage');
  await giveReason(page);
  const schedule = await named('ScheduleVisitPage');
  await pickFreeTime(schedule);
  await schedule.getByRole('button', { name: 'Continue' }).click();
  await named('GeneralAllergiesQuestionPage');
  await answer(page, 'GeneralAllergiesQuestionPage', 'Yes');
  const list = await named('GeneralAllergiesPage');
  await list.getByRole('button', { name: 'Next' }).click();
  await answerDialog(page, 'You have listed nothing', 'Yes');
  for (const question of QUESTIONS_AFTER_ALLERGIES) await answer(page, question, 'No');
  await named('MiscQuestionsPage');
  await fillQuestionnaire(page);
  await named('PharmacySearchPage');
  await searchZip(page, '97301');
  await choosePharmacy(page, 'Capitol');
  await giveCard(await named('CreditCardPage'), GOOD_CARD);
  await named('VisitConfirmationPage');
});

test('so do the waiting page, the call to join and the survey', async ({ platform, openPhone }) => {
  const questions = [{ name: 'more', label: 'Anything else?', kind: 'string', required: false }];
  const practice = await platform.makePractice({
    details: { visit_survey: { id: 6, message: '<p>Thank you.</p>', questions } },
    people: { ann: {}, tom: { guarantor: 'ann' }, doc: { role: 'physician' } },
    visits: { waiting: { state: 'submitted', patient: 'tom' } },
  });
  const { ann, tom, doc } = practice.people;
  const page = await openPhone(practice, { as: ann, permissions: ['camera', 'microphone'] });
  await answerDialog(page, 'Your visit has been submitted', 'Okay');
  await expect(videoPage(page).getByTestId('waitingBar')).toContainText(tom.fullName);

  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await platform.moveVisit(practice.visits.waiting, 'pending', doc);
  await expect(dialog(page, 'Ready to Join')).toContainText(tom.fullName);
  await answerDialog(page, 'Ready to Join', 'Join Now!');
  await expect(page.getByTestId('endCall')).toBeVisible();
  await platform.moveVisit(practice.visits.waiting, 'completed', doc);
  await expect(shownPage(page, 'VisitSurveyPage')).toContainText(tom.fullName);
});

test("a child's half-done request stays the child's, and waits while another one's is made", async ({
  platform,
  openPhone,
}) => {
  const practice = await makeFamily(platform);
  const { ann, tom, lea } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page, { patient: tom.fullName });
  await shownPage(page, 'VisitDetailsPage').getByLabel(REASON_QUESTION).fill('Tom weighs 40 pounds');

  await switchPatient(page, lea.fullName);
  await providerAction(page).click();
  const details = shownPage(page, 'VisitDetailsPage');
  await expect(details.getByLabel(REASON_QUESTION)).toHaveValue('');
  await chooseFromMenu(page, 'PatientChartPage');
  await expect(details).toBeHidden();
  await resumeRequest(page);
  await expect(details).toContainText(lea.fullName);
  await giveReason(page, 'Lea has spots');
  await agreeAndSubmit(page);
  await answerDialog(page, 'Your visit has been submitted', 'Okay');
  const reasons = async () => {
    const visits = await practice.storedVisits();
    const read = async ({ patient_id, state, health_doc_id }: (typeof visits)[number]) => {
      const { document } = await platform.readDocument(health_doc_id);
      return { patient_id, state, document };
    };
    return Promise.all(visits.map(read));
  };
  await expect.poll(reasons).toMatchObject([
    { patient_id: tom.id, state: 'unsubmitted', document: { reason: { response: 'Tom weighs 40 pounds' } } },
    { patient_id: lea.id, state: 'submitted', document: { reason: { response: 'Lea has spots' } } },
  ]);
});

test('whoever turns to a child with a half-done request goes on with it', async ({ platform, openPhone }) => {
  const practice = await makeFamily(platform);
  const { ann, tom, lea } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const summary = shownPage(page, 'VisitConfirmationPage');
  for (const [child, reason] of [
    [tom, 'Tom coughs'],
    [lea, 'Lea has spots'],
  ] as const) {
    if (child === lea) await switchPatient(page, lea.fullName);
    else await choosePatient(page, tom.fullName);
    await providerAction(page).click();
    await giveReason(page, reason);
    await expect(summary).toContainText(reason);
  }
  for (const [child, reason] of [
    [tom, 'Tom coughs'],
    [lea, 'Lea has spots'],
  ] as const) {
    await switchPatient(page, child.fullName);
    await expect(summary.getByTestId('visitPatient')).toContainText(child.fullName);
    await expect(summary).toContainText(reason);
  }
  expect(await practice.storedVisits()).toHaveLength(2);
});

test('whoever chooses the patient of the request at hand again may take another provider', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { family_accounts: true },
    people: { ann: {}, doc: { role: 'physician' }, dan: { role: 'physician' } },
    visits: { draft: { state: 'unscheduled', provider: 'doc', reason: 'Cough' } },
  });
  const { ann, dan } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await expect(shownPage(page, 'ScheduleVisitPage')).toBeVisible();
  await switchPatient(page, ann.fullName);
  await providerAction(page, 'Schedule', dan.fullName).click();
  await expect(shownPage(page, 'VisitDetailsPage').getByLabel(REASON_QUESTION)).toHaveValue('Cough');
  expect(await practice.storedVisits()).toMatchObject([{ state: 'unscheduled', preferred_physician_id: dan.id }]);
});

test('of two half-done requests the one worked on last is resumed', async ({ platform, openPhone }) => {
  const practice = await makeFamily(platform, {
    toms: { state: 'unsubmitted', patient: 'tom', reason: 'Cough', extras: { updated_at: '2026-01-01T10:00:00Z' } },
    leas: { state: 'unsubmitted', patient: 'lea', reason: 'Spots', extras: { updated_at: '2026-01-03T10:00:00Z' } },
  });
  const { ann, tom, lea } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const patient = shownPage(page, 'VisitConfirmationPage').getByTestId('visitPatient');
  await expect(patient).toContainText(lea.fullName);
  await switchPatient(page, tom.fullName);
  await expect(patient).toContainText(tom.fullName);

  for (const resume of [resumeRequest, () => chooseFromMenu(page, 'UpcomingVisitPage')]) {
    await chooseFromMenu(page, 'PatientChartPage');
    await expect(patient).toBeHidden();
    await resume(page);
    await expect(patient).toContainText(tom.fullName);
  }
});
