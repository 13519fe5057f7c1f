/*
 * Plays one patient's whole day through the real screens with three phones: registration, request,
 * call with a guest, charting, prescribing, billing and a confirmed follow-up. Each step builds on
 * what the steps before it left, so none can be moved or run alone. One watcher listens to all
 * three phones throughout. At the end the stored records are compared with what was typed, the
 * phones are searched for traces, and the watcher's records are searched for secrets.
 */
import { openChart } from '../chart/clinic';
import { JOIN_REFUSED } from '../guests/call-setting';
import { expect, test } from '../harness/journey';
import { addPrescription, chooseMedication } from '../prescribing/clinic';
import { upcomingVisit } from '../steps/appointments';
import { chooseOption, fillPersonalInfo } from '../steps/enrollment';
import {
  answerRequest,
  closeSideBar,
  expectConference,
  giveName,
  invite,
  openSideBar,
  readInvitation,
} from '../steps/guests';
import {
  answer as answerQuestion,
  choosePharmacy,
  FULL_HISTORY,
  fillQuestionnaire,
  QUESTIONS_AFTER_ALLERGIES,
  searchZip,
} from '../steps/health-history';
import { GOOD_NUMBER, givePolicy, TAKES_INSURANCE } from '../steps/insurance';
import { GOOD_CARD, giveCard } from '../steps/payment-cards';
import { agreeAndSubmit, beginRequest, giveReason } from '../steps/request-visit';
import { openScheduling, pickFreeTime, pickUser } from '../steps/scheduling';
import { register, shownPage, signIn } from '../steps/sign-in';
import { answer, dialog, endCall, expectCall, joinCall } from '../steps/video-visit';
import { openWaitingVisit } from '../steps/waiting-room';
import { expectNoTrace, watchPhones } from './leaks';

const PASSWORD = 'the-password-5093';
/**
 * Must agree with the name that the enrollment step enters, for the provider finds her visit by
 * it. The leak checks also count on the first name.
 */
const PATIENT = 'Rosalind Quinn';
/**
 * Each text is typed once, looked for where it belongs, and later searched for where it must not
 * stand. The search is for plain substrings, so a common word here would raise false alarms.
 */
const CLINICAL = {
  reason: 'Blisters on the forearm',
  allergy: 'Latex gloves',
  note: 'Looks like contact dermatitis',
  medicine: 'Cetirizine',
  directions: 'One at breakfast, as we said.',
  followUp: 'Has the skin healed?',
};

test('a day at the practice, from registering to a confirmed follow-up, is kept whole and lets no secret out', async ({
  platform,
  openPhone,
  provokes,
}) => {
  // Ten minutes for the whole day.
  test.setTimeout(600_000);
  // The second pattern covers the errors that the watcher itself raises whenever it takes stock.
  provokes(JOIN_REFUSED, /Provoked with/);
  // Bob takes no part in the day: he is there so that his health document can be shown to have
  // stayed empty. The patient is missing here because she registers herself.
  const practice = await platform.makePractice({
    preferences: {
      ...TAKES_INSURANCE,
      ...FULL_HISTORY,
      require_credit_card: 'as-required',
      multiparty_visits_enabled: true,
    },
    details: {
      payment_account_processor: 'stripe',
      chart_questions: [{ name: 'findings', label: 'Findings', templates: [] }],
    },
    people: { bob: {}, doc: { role: 'physician', first_name: 'Dana', last_name: 'Reyes' } },
    visitTypes: { general: { settings: { billing_require_credit_card: 'as-required' } } },
  });
  const { bob, doc } = practice.people;
  const email = `rosalind@${practice.handle}.example.test`;
  // All phones share this one watcher, so its tokens and records are those of the three together.
  const { tokens, prepare, takeStock, signOutWithoutTrace, expectNoLeak } = watchPhones();
  // The listeners are handed over at the opening, since what a phone sends or receives while
  // starting counts as well.
  const patient = await openPhone(practice, { prepare });

  await test.step('the patient registers and enrolls with insurance', async () => {
    await register(patient, { email, password: PASSWORD });
    await (await fillPersonalInfo(patient, 'Rosalind')).getByRole('button', { name: 'Continue' }).click();
    await shownPage(patient, 'UserAvatarPage').getByRole('button', { name: 'Skip' }).click();
    await shownPage(patient, 'AddInsuranceQuestionPage').getByRole('radio', { name: 'Yes' }).click();
    await givePolicy(patient);
    await shownPage(patient, 'EnrollmentSuccessPage').getByRole('button', { name: 'Continue' }).click();
  });

  await test.step('she requests a visit, and gives her history, a pharmacy and a card', async () => {
    await beginRequest(patient);
    await giveReason(patient, CLINICAL.reason);
    // Only this question is answered with yes, which opens the list where the allergy is typed.
    await answerQuestion(patient, 'GeneralAllergiesQuestionPage', 'Yes');
    const allergies = shownPage(patient, 'GeneralAllergiesPage');
    await allergies.getByTestId('listInput').fill(CLINICAL.allergy);
    await allergies.getByRole('button', { name: 'Next' }).click();
    for (const question of QUESTIONS_AFTER_ALLERGIES) await answerQuestion(patient, question, 'No');
    await fillQuestionnaire(patient);
    await searchZip(patient, '97301');
    await choosePharmacy(patient, 'Capitol');
    await giveCard(shownPage(patient, 'CreditCardPage'), GOOD_CARD);

    const summary = shownPage(patient, 'VisitConfirmationPage');
    // The price, the pharmacy and the last four digits of the card come back later in the billing
    // and in the stored records.
    for (const text of ['$25.00', 'Capitol Memorial Pharmacy', 'Ending in 4242'])
      await expect(summary).toContainText(text);
    await agreeAndSubmit(patient);
    await answer(patient, 'Your visit has been submitted', 'Okay');
  });

  const provider = await openPhone(practice, { prepare });
  // Nothing is looked up until the locator is used, so it can be made before the page is shown and
  // shared by the steps that follow.
  const visitSummary = shownPage(provider, 'VisitSummaryPage');

  // Hands the guest's phone on, because it is searched for traces at the very end.
  const guest = await test.step('the provider holds it with an invited guest', async () => {
    await signIn(provider, doc);
    const info = await openWaitingVisit(provider, PATIENT);
    await expect(info).toContainText(CLINICAL.reason);
    await info.getByRole('button', { name: 'Start Visit' }).click();
    await joinCall(patient);
    await expectCall(patient, provider);

    await openSideBar(provider);
    await invite(provider, 'gus@example.test');
    await closeSideBar(provider);
    const third = await openPhone(practice, { link: await readInvitation(practice), prepare });
    // Two phones in a call leave a third little of the processor to start with.
    await shownPage(third, 'AttendeeJoinPage').waitFor({ timeout: 60_000 });
    await giveName(third, 'Gus', 'Lee');
    await answerRequest(provider, 'Gus Lee', 'Allow');
    await expectConference(patient, provider, third);
    // The one stock taken of the guest's phone: it never goes through the sign-out that takes
    // stock of the others, so its recorded actions must be collected while it is still in the
    // call.
    await takeStock(third);
    await endCall(provider);
    await expect(shownPage(third, 'AttendeeThanksPage')).toBeVisible();
    await expect(visitSummary).toContainText(PATIENT);
    await shownPage(patient, 'VisitSurveyPage').getByRole('button', { name: 'Done' }).click();
    return third;
  });

  await test.step('the provider charts and signs', async () => {
    const chart = await openChart(provider);
    // The patient's own words already stand in the chart; the provider adds only the findings, a
    // field that the practice's chart questions define.
    await expect(chart.getByLabel('Chief Complaint')).toHaveValue(CLINICAL.reason);
    await chart.getByLabel('Findings').fill(CLINICAL.note);
    await chart.getByRole('button', { name: 'Sign Notes' }).click();
    await answer(provider, 'Sign Notes', 'Yes');
    await expect(visitSummary.getByRole('button', { name: 'Chart' })).toContainText('Completed');
  });

  await test.step('prescribes', async () => {
    await visitSummary.getByRole('button', { name: 'ePrescribe' }).click();
    const prescriptions = shownPage(provider, 'PrescribeSummaryPage');
    await expect(prescriptions).toContainText('Capitol Memorial Pharmacy');
    await addPrescription(provider, 'Medication');
    const form = shownPage(provider, 'EditPrescriptionPage');
    await chooseMedication(form, CLINICAL.medicine, '10 mg');
    await chooseOption(form, 'Frequency', 'Every day');
    await form.getByLabel('Dose').fill('1');
    await form.getByLabel('Duration').fill('7');
    await form.getByLabel('Directions to patient').fill(CLINICAL.directions);
    await form.getByRole('button', { name: 'Save' }).click();
    await prescriptions.getByRole('button', { name: 'Submit all prescriptions' }).click();
    // The dialog is told by the name of the medicine it asks about.
    await answer(provider, CLINICAL.medicine, 'Yes');
    await prescriptions.getByRole('button', { name: 'Continue' }).click();
  });

  await test.step('charges', async () => {
    await visitSummary.getByRole('button', { name: 'Billing' }).click();
    const billing = shownPage(provider, 'BillingPage');
    // The same amount that the patient agreed to, and the one stored below as a copay of 25.
    await expect(billing.getByRole('status', { name: '$25.00' })).toBeVisible();
    await billing.getByTestId('billingCharge').click();
    await shownPage(provider, 'BillingSuccessPage').getByRole('button', { name: 'Continue' }).click();
    await expect(visitSummary).toBeVisible();
  });

  const followUpTime = await test.step('and books a follow-up', async () => {
    const scheduling = await openScheduling(provider);
    await pickUser(scheduling, 'Patient', 'Rosalind', PATIENT);
    await scheduling.getByRole('option', { name: 'General Visit' }).click();
    await pickUser(scheduling, 'Provider', 'Dana', doc.fullName);
    const time = await pickFreeTime(scheduling);
    await scheduling.getByRole('button', { name: 'Schedule Visit' }).click();
    await expect(provider.getByText('Visit successfully scheduled.')).toBeVisible();
    // Brings the time into the form that the patient's dialog uses: "10:15am - 10:30am" becomes
    // "10:15 am", as everything after the first am or pm is dropped.
    return time.replace(/(\d)([ap]m).*/, '$1 $2');
  });

  // The first visit is the one already held, the second the follow-up. It is read before she
  // confirms, so that the check below can show that confirming left the time unchanged.
  const [, proposed] = await practice.storedVisits();
  await test.step('the patient opens the app again and confirms it', async () => {
    // Has to come before the reload, which starts the app afresh and with it the list of recorded
    // actions.
    await takeStock(patient);
    await patient.reload();
    await expect(dialog(patient, 'you must confirm this visit')).toContainText(followUpTime);
    await answer(patient, 'you must confirm this visit', 'Confirm');
    await giveReason(patient, CLINICAL.followUp);
    // The proposed time is kept: she continues without picking another.
    await shownPage(patient, 'ScheduleVisitPage').getByRole('button', { name: 'Continue' }).click();
    await agreeAndSubmit(patient);
    await expect(upcomingVisit(patient).getByRole('button', { name: 'Edit' })).toBeVisible();
  });

  // She came in through the app, so her record has to be found by the address she registered with.
  const rosalind = (await practice.storedUsers()).find((user) => user.email === email);
  if (!rosalind) throw new Error('The patient is gone');

  await test.step('the platform and the vault hold what was shown, for her alone', async () => {
    const readDocument = async (id: string) => (await platform.readDocument(id)).document;
    // The store keeps the pharmacy's name in another form than the screens, which showed "Capitol
    // Memorial Pharmacy".
    expect(rosalind.extras).toMatchObject({ card: { last4: '4242' }, pharmacy: { name: 'CAPITOL MEM PHARMACY' } });
    expect(await readDocument(rosalind.vault_health_doc_id)).toMatchObject({
      insurance: { trading_partner_name: 'Cedar Care', policy_number: GOOD_NUMBER },
      phh: { allergies_general: [CLINICAL.allergy], medications: ['none'] },
    });
    // Shows that nothing of hers was written to another patient's document.
    expect((await platform.readDocument(bob.healthDocumentID)).text).toBe('');

    const visits = await practice.storedVisits();
    const parties = { patient_id: rosalind.id, preferred_physician_id: doc.id };
    const prescription = { drug_name: 'Cetirizine tablet', status: 'eRxSent', instructions: CLINICAL.directions };
    // Fields that are not named may differ, but the list must hold exactly these two visits in
    // this order; a follow-up stored twice would fail.
    expect(visits).toMatchObject([
      { ...parties, state: 'paid', extras: { copay: { price: 25 }, prescriptions: [prescription] } },
      { ...parties, state: 'scheduled', scheduled_at: proposed?.scheduled_at, needs_patient_confirmation: false },
    ]);
    // The answers keep the order of the visits, whichever document arrives first.
    const [held, followUp] = await Promise.all(visits.map((visit) => readDocument(visit.health_doc_id)));
    expect(held).toMatchObject({ reason: { response: CLINICAL.reason }, chart: [{ value: CLINICAL.note }] });
    expect(followUp).toMatchObject({ reason: { response: CLINICAL.followUp } });
  });

  // Gathered only now, because invitations and tokens pile up during the day and an earlier copy
  // would miss the later ones.
  const invitations = (await practice.outbox()).map(({ code }) => code);
  // The card number is also sought in groups of four, as the search compares exact spellings.
  const typed = [PASSWORD, doc.password, GOOD_CARD, '4242 4242 4242 4242', GOOD_NUMBER];
  const secrets = [...typed, ...invitations, ...tokens.keys()];
  const clinicalTexts = Object.values(CLINICAL);
  // These go into the search of the phones alone. They cannot join the secrets, because the leak
  // check demands that the recorded actions contain her first name.
  const person = ['Rosalind', 'Quinn', '9 Elm Street', '1990-02-01', email, rosalind.obfuscated_id];

  await test.step('the end of the call and signing out leave nothing of her on the phones', async () => {
    const texts = [...person, ...clinicalTexts, ...secrets];
    // The guest has no account to sign out of; the end of the call alone must have cleared that
    // phone.
    await expectNoTrace(guest, texts);
    // Each phone must hold her first name before the sign-out, or finding nothing afterwards would
    // prove little.
    for (const phone of [patient, provider]) await signOutWithoutTrace(phone, texts);
  });

  // Comes last, so that what the phones sent while signing out is searched too. The token fields
  // stand in alphabetical order because they are compared with a sorted list.
  expectNoLeak({
    secrets,
    clinicalTexts,
    visitedPage: 'EditPrescriptionPage',
    tokenFields: ['notification_channel', 'secure_authentication_token', 'token', 'vault_access_token'],
  });
});
