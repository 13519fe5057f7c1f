import { addressOf, expect, test } from '../harness/journey';
import { chooseOption, fillPersonalInfo } from '../steps/enrollment';
import { agreeAndSubmit, beginRequest, continueFromDetails, REASON_QUESTION } from '../steps/request-visit';
import { register, shownPage, signIn, signOut } from '../steps/sign-in';
import { answer, endCall, expectMovingPicture, joinCall } from '../steps/video-visit';
import { openVisitHistory, openWaitingVisit, tapVisit, visitRows } from '../steps/waiting-room';
import { attachPicture } from '../visit-request/clinic';
import { watchPhones } from './leaks';

const FIRST_PASSWORD = 'first-password-7391';
const NEW_PASSWORD = 'second-password-4826';
const INTAKE = { reason: 'Blisters', medicine: 'Valacyclovir', choice: 'Forearm' };

test('the whole road lets no secret out, and signing out leaves nothing of the patient', async ({
  platform,
  openPhone,
  provokes,
}) => {
  test.slow();
  provokes(/Provoked with/);
  const practice = await platform.makePractice({
    people: { doc: { role: 'physician' } },
    visitTypes: {
      general: {
        questions: [
          { name: 'medicine', label: 'What do you take?', kind: 'string' },
          { name: 'place', label: 'Where is it?', kind: 'options', options: [INTAKE.choice, 'Elsewhere'] },
        ],
      },
    },
  });
  const email = `rosalind@${practice.handle}.example.test`;
  const { tokens, prepare, takeStock, signOutWithoutTrace, expectNoLeak } = watchPhones();
  const patient = await openPhone(practice, { prepare });

  await test.step('register and enroll', async () => {
    await register(patient, { email, password: FIRST_PASSWORD });
    await (await fillPersonalInfo(patient, 'Rosalind')).getByRole('button', { name: 'Continue' }).click();
    await shownPage(patient, 'UserAvatarPage').getByRole('button', { name: 'Skip' }).click();
    await shownPage(patient, 'EnrollmentSuccessPage').getByRole('button', { name: 'Continue' }).click();
    await expect(shownPage(patient, 'ChoosePatientPage')).toBeVisible();
    await takeStock(patient);
    await signOut(patient);
  });

  await test.step('reset the password and sign in', async () => {
    await patient.getByRole('button', { name: 'Forgot password?' }).click();
    await shownPage(patient, 'ForgotPasswordPage').getByLabel('Email Address').fill(email);
    await patient.getByRole('button', { name: 'Send' }).click();
    await expect(patient.getByText('Your Email Has Been Sent.')).toBeVisible();
    await takeStock(patient);

    const link = (await practice.outbox()).find(({ kind }) => kind === 'password_reset')?.link ?? '';
    for (const [name, value] of new URL(link).searchParams) if (name.endsWith('token')) tokens.set(value, name);
    await patient.goto(addressOf(link));
    await patient.getByLabel('Enter New Password', { exact: true }).fill(NEW_PASSWORD);
    await patient.getByLabel('Re-enter New Password').fill(NEW_PASSWORD);
    await takeStock(patient);
    await patient.getByRole('button', { name: 'Update Password' }).click();
    await signIn(patient, { email, password: NEW_PASSWORD });
  });

  await test.step('request a visit', async () => {
    await beginRequest(patient);
    const details = shownPage(patient, 'VisitDetailsPage');
    await details.getByLabel(REASON_QUESTION).fill(INTAKE.reason);
    await details.getByLabel('What do you take?').fill(INTAKE.medicine);
    await chooseOption(details, 'Where is it?', INTAKE.choice);
    await attachPicture(patient);
    await expect(details.getByTestId('attachment')).toBeVisible();
    await continueFromDetails(patient);
    await agreeAndSubmit(patient);
    await answer(patient, 'Your visit has been submitted', 'Okay');
  });

  const provider = await openPhone(practice, { prepare });
  await test.step('hold it', async () => {
    await signIn(provider, practice.people.doc);
    const info = await openWaitingVisit(provider, 'Rosalind Quinn');
    for (const text of Object.values(INTAKE)) await expect(info).toContainText(text);
    await info.getByRole('button', { name: 'Start Visit' }).click();
    await joinCall(patient);
    await expectMovingPicture(patient.getByTestId('subscriberVideo'));
    await takeStock(patient);
    await takeStock(provider);
    await endCall(provider);
    await expect(shownPage(provider, 'VisitSummaryPage')).toContainText('Rosalind Quinn');

    const survey = shownPage(patient, 'VisitSurveyPage');
    await expect(survey).toBeVisible();
    for (const stars of await survey.getByRole('radio', { name: '5/5' }).all()) await stars.click();
    await survey.getByRole('button', { name: 'Done' }).click();
    await expect(survey).toBeHidden();
    await tapVisit(visitRows(await openVisitHistory(patient)));
    await expect(shownPage(patient, 'VisitInfoPage')).toContainText(INTAKE.reason);
    await patient.getByRole('link', { name: 'Back' }).click();
  });

  const secrets = [FIRST_PASSWORD, NEW_PASSWORD, practice.people.doc.password, ...tokens.keys()];
  const clinicalTexts = Object.values(INTAKE);
  const rosalind = (await practice.storedUsers()).find((user) => user.email === email);
  const person = ['Rosalind', 'Quinn', '9 Elm Street', '1990-02-01', email, String(rosalind?.obfuscated_id)];
  for (const phone of [patient, provider]) {
    await signOutWithoutTrace(phone, [...person, ...clinicalTexts, ...secrets]);
  }

  expectNoLeak({
    secrets,
    clinicalTexts,
    visitedPage: 'VisitDetailsPage',
    tokenFields: [
      'notification_channel',
      'reset_password_token',
      'secure_authentication_token',
      'token',
      'vault_access_token',
    ],
  });
});
