/*
 * Follows links straight to pages that cannot be shown as asked and checks which page appears
 * instead. The first test walks a table of such links on one signed-in phone, the second opens the
 * app with a link into the middle of adding a dependent.
 */
import type { FlowName, PageName } from '#/component/route-names';
import { addressOf, expect, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';

/**
 * Each row reads flow, page asked for, page expected. For example, confirmVisit with
 * VisitConfirmationPage has to end on SelectProviderPage.
 */
const LINKS: [FlowName, asked: PageName, shown: PageName][] = [
  ['requestVisit', 'JoinAppointmentPage', 'ChoosePatientPage'],
  ['requestVisit', 'VisitConfirmationSuccessPage', 'ChoosePatientPage'],
  ['visit', 'AttachmentsPage', 'ChoosePatientPage'],
  ['visit', 'ChartingPage', 'ChoosePatientPage'],
  ['editVisit', 'VisitTypePage', 'ChoosePatientPage'],
  ['confirmVisit', 'VisitDetailsPage', 'ChoosePatientPage'],
  ['confirmVisit', 'VisitConfirmationPage', 'SelectProviderPage'],
  ['scheduleVisit', 'VisitDetailsPage', 'SelectProviderPage'],
  ['account', 'PracticeInfoPage', 'ChoosePatientPage'],
  ['providerHome', 'WaitingRoomPage', 'ChoosePatientPage'],
  ['providerHome', 'SchedulerPage', 'ChoosePatientPage'],
  ['advocateHome', 'AdvocateNewPatientPage', 'ChoosePatientPage'],
  ['visit', 'BillingPage', 'ChoosePatientPage'],
  ['preAuth', 'CreditCardPage', 'ChoosePatientPage'],
];

test('a link to a page that has nothing to show to a patient leads to one that has', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' }, colleague: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();

  for (const [flow, asked, shown] of LINKS) {
    // The phone is not started afresh between rows, so each link is followed from the page where
    // the one before ended.
    await page.goto(addressOf(`ombrix://navigate?flow=${flow}&page=${asked}`));
    // The second argument labels a failure, for instance "visit/ChartingPage", which tells the
    // rows of the loop apart.
    await expect(shownPage(page, shown), `${flow}/${asked}`).toBeVisible();
  }
});

test("a link past the dependent's form tells of no success and welcomes nobody", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: { stage: 'registered' } } });
  const link = 'ombrix://navigate?flow=addDependentMyAccount&page=MFARequestCodePage';
  const page = await openPhone(practice, { as: practice.people.ann, link });

  await expect(shownPage(page, 'PersonalInfoPage')).toBeVisible();
  // count() looks once, right after the form has appeared. A waiting check for zero would also
  // pass if a toast was shown and then faded.
  expect(await page.getByTestId('toast').count()).toBe(0);
  expect((await practice.storedUsers())[0]?.profile_valid_at).toBeFalsy();
});
