import AxeBuilder from '@axe-core/playwright';
import type { Locator } from '@playwright/test';
import { DEMO_HANDLE } from '../../practice/accounts';
import { expect, test } from '../harness/journey';
import { agreeToAll } from '../steps/agreements';
import { chooseOption, fillPersonalInfo } from '../steps/enrollment';
import { givePolicy } from '../steps/insurance';
import { chooseFromMenu, openMenu } from '../steps/navigation';
import { agreeAndSubmit, choosePatient, chooseVisitType, giveReason, providerAction } from '../steps/request-visit';
import { openScheduling, pickUser } from '../steps/scheduling';
import { completeRegistration, shownPage } from '../steps/sign-in';
import { answer, dialog, endCall, joinCall, videoPage } from '../steps/video-visit';
import { openWaitingVisit, visitRows, waitingRoom } from '../steps/waiting-room';

/** Checks the whole screen, once `shown` is on it. */
async function expectAccessible(shown: Locator): Promise<void> {
  await expect(shown).toBeVisible();
  // While a page slides in or a dialog fades in, its colours are not yet the final ones.
  await expect(async () => {
    // The rich texts' frames allow no script but their own, so axe can't enter them.
    const axe = new AxeBuilder({ page: shown.page() }).setLegacyMode().options({ iframes: false });
    const findings = (await axe.analyze()).violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
    expect(findings).toEqual([]);
  }).toPass({ timeout: 60_000 });
}

test('axe finds nothing serious from registering to the end of enrollment', async ({ platform, openPhone }) => {
  test.slow();
  const page = await openPhone(platform.practice(DEMO_HANDLE), { permissions: [] });
  await expectAccessible(shownPage(page, 'LoginPage'));
  await page.getByRole('button', { name: "I don't have an account" }).click();

  const registration = shownPage(page, 'RegistrationPage');
  await expectAccessible(registration);
  await registration.getByLabel('Email Address').fill(`reader-${Date.now()}@example.test`);
  await completeRegistration(page, 'a long password');

  await shownPage(page, 'PersonalInfoPage').getByRole('button', { name: 'Continue' }).click();
  await expectAccessible(page.getByTestId('toast'));
  const form = await fillPersonalInfo(page);
  await form.getByRole('combobox', { name: 'Sex' }).click();
  await expectAccessible(form.getByRole('listbox'));
  await form.getByRole('option', { name: 'Female' }).click();
  await form.getByRole('button', { name: 'Continue' }).click();

  const picture = shownPage(page, 'UserAvatarPage');
  await expectAccessible(picture);
  await picture.getByRole('button', { name: 'Skip' }).click();

  const search = shownPage(page, 'SelectPracticePage');
  await search.getByText('Dermatology', { exact: true }).click();
  const clinic = search.getByRole('group', { name: 'Riverbend Skin Clinic' });
  await expectAccessible(clinic);
  await clinic.getByRole('button').click();

  const consent = shownPage(page, 'PracticeConfirmPage');
  await expectAccessible(consent);
  await agreeToAll(consent);
  await consent.getByRole('button', { name: 'Continue' }).click();
  const question = shownPage(page, 'AddInsuranceQuestionPage');
  await expectAccessible(question);
  await question.getByRole('radio', { name: 'Yes' }).click();
  await expectAccessible(shownPage(page, 'InsurancePage'));
  await givePolicy(page);
  await expectAccessible(shownPage(page, 'EnrollmentSuccessPage'));
});

test('axe finds nothing serious from the request to the survey and the summary', async ({ platform, openPhone }) => {
  test.slow();
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visitTypes: {
      urgent: {
        name: 'Urgent Care',
        questions: [
          { name: 'onset', label: 'Since when?', kind: 'options', options: ['Today', 'Longer'] },
          { name: 'fever', label: 'Do you have a fever?', kind: 'boolean' },
        ],
      },
      skin: { name: 'Skin Concern' },
    },
  });
  const { ann, doc } = practice.people;
  const patient = await openPhone(practice, { as: ann });

  await expectAccessible(shownPage(patient, 'ChoosePatientPage'));
  await choosePatient(patient);
  await expectAccessible(shownPage(patient, 'VisitTypePage').getByRole('tree'));
  await chooseVisitType(patient, 'Urgent Care');
  await expectAccessible(providerAction(patient));
  await providerAction(patient).click();

  const details = shownPage(patient, 'VisitDetailsPage');
  await chooseOption(details, 'Since when?', 'Today');
  await details.getByRole('radio', { name: 'No' }).click();
  await expectAccessible(details);
  await giveReason(patient);
  await expectAccessible(shownPage(patient, 'VisitConfirmationPage'));
  await agreeAndSubmit(patient);
  await expectAccessible(dialog(patient, 'Your visit has been submitted'));
  await answer(patient, 'Your visit has been submitted', 'Okay');
  await expectAccessible(videoPage(patient));

  const provider = await openPhone(practice, { as: doc });
  await expectAccessible(visitRows(waitingRoom(provider)));
  const info = await openWaitingVisit(provider, ann.fullName);
  await expectAccessible(info);
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await expectAccessible(dialog(patient, 'Ready to Join'));
  await joinCall(patient);
  for (const phone of [patient, provider]) await expectAccessible(phone.getByTestId('subscriberVideo'));

  await endCall(provider);
  await expectAccessible(shownPage(provider, 'VisitSummaryPage'));
  await expectAccessible(shownPage(patient, 'VisitSurveyPage'));
});

test('axe finds nothing serious in the calendar and the side menu', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { draft: { state: 'unscheduled' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });

  await shownPage(page, 'ScheduleVisitPage')
    .getByRole('button', { name: /Available$/ })
    .last()
    .click();
  await expectAccessible(page.getByTestId(/^timeSlot/).first());
  await openMenu(page);
  await expectAccessible(page.getByTestId('sideMenu'));
});

test('axe finds nothing serious where staff book and see their calendars', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled', scheduled_at: new Date(Date.now() + 3_600_000).toISOString() } },
  });
  const { bob, doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);
  await expectAccessible(scheduling);
  await pickUser(scheduling, 'Patient', bob.fullName, bob.fullName);
  await expectAccessible(scheduling.getByRole('option', { name: 'General Visit' }));

  await scheduling.getByTestId('calendarView').click();
  for (const view of ['Week', 'Day', 'Month']) {
    await scheduling.getByRole('button', { name: view }).click();
    await expectAccessible(scheduling.getByTestId('calendarRange'));
  }

  await chooseFromMenu(page, 'MyAccountPage');
  const account = shownPage(page, 'MyAccountPage');
  await account.getByTestId('availabilitySection').click();
  await expectAccessible(account.getByTestId('scheduleBlock').first());
});
