import type { Page } from '@playwright/test';
import type { HealthDocument } from '#/core/records/health-record';
import { readEntries } from '#/features/chart/chart-document';
import { openChart } from '../chart/clinic';
import { expect, test } from '../harness/journey';
import { prescribeTablets } from '../prescribing/clinic';
import { goBack } from '../steps/account';
import { upcomingVisit } from '../steps/appointments';
import { FAILED_REQUEST, loseAnswer } from '../steps/faults';
import { answer as answerQuestion, choosePharmacy } from '../steps/health-history';
import { chooseFromMenu, comeToFront } from '../steps/navigation';
import { GOOD_CARD, giveCard, OTHER_CARD } from '../steps/payment-cards';
import { agreeAndSubmit, beginRequest, giveReason } from '../steps/request-visit';
import { appointment, openScheduling, pickFreeTime } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';
import { answer, endCall, joinCall } from '../steps/video-visit';
import { openVisitHistory, openWaitingVisit, tapVisit, visitRows } from '../steps/waiting-room';

const ONCE_ONLY = /(visits|cards)\.json|(transition\/\w+|prescriptions|charge|update_scheduled_visit_date)$/;

/** Of each kind of change the first takes effect, and the device never hears of it. */
async function loseFirstAnswers(device: Page): Promise<void> {
  const lost = new Set<string | undefined>();
  await device.route(ONCE_ONLY, (route) => {
    const [change] = route.request().url().match(ONCE_ONLY) ?? [];
    if (route.request().method() === 'GET' || lost.has(change)) return route.fallback();
    lost.add(change);
    return loseAnswer(route);
  });
}

test('a day with two devices each and a bad network: everything is done once, and all of them show it', async ({
  platform,
  openPhone,
  provokes,
}) => {
  test.slow();
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    preferences: { require_health_record: ['allergies'], eprescribe: true, require_credit_card: 'as-required' },
    details: {
      payment_account_processor: 'stripe',
      chart_questions: ['Findings', 'Plan'].map((label) => ({ name: label, label, templates: [] })),
    },
    people: { ann: {}, kid: { guarantor: 'ann' }, doc: { role: 'physician' }, colleague: { role: 'physician' } },
    visitTypes: { general: { settings: { billing_require_credit_card: 'as-required' } } },
  });
  const { ann, kid, doc, colleague } = practice.people;
  const open = (person: { token: string }) => openPhone(practice, { as: person, prepare: loseFirstAnswers });
  const readDocument = async (id = '') => (await platform.readDocument(id)).document as HealthDocument;
  const readVisitDocuments = async () =>
    Promise.all((await practice.storedVisits()).map((visit) => readDocument(visit.health_doc_id)));
  /** The lines of each note, in no order: whoever writes later may stand first. */
  const readNotes = async () => {
    const [held] = await readVisitDocuments();
    return Object.fromEntries(readEntries(held).map(({ label, value }) => [label, value?.split('\n').sort()]));
  };
  const notes = { Findings: ['Hives on both arms.', 'No fever.'], Plan: ['Antihistamine.'] };

  const phone = await open(ann);
  const tablet =
    await test.step('a mother asks for a visit for her child, on one device and then on the other', async () => {
      await beginRequest(phone, { patient: kid.fullName, provider: doc.fullName });
      const second = await open(ann);
      const lists = [phone, second].map((device) => shownPage(device, 'GeneralAllergiesPage'));
      await answerQuestion(second, 'GeneralAllergiesQuestionPage', 'Yes');
      await giveReason(phone, 'Hives since Monday');
      await answerQuestion(phone, 'GeneralAllergiesQuestionPage', 'Yes');
      for (const [index, list] of lists.entries())
        await list.getByTestId('listInput').fill(['Peanuts', 'Latex'][index] ?? '');
      for (const list of lists) await list.getByRole('button', { name: 'Next' }).click();

      await answerQuestion(second, 'MedicationAllergiesQuestionPage', 'No');
      await choosePharmacy(second, 'Nob Hill');
      await giveCard(shownPage(second, 'CreditCardPage'), GOOD_CARD);
      await expect(shownPage(second, 'VisitConfirmationPage')).toContainText('Hives since Monday');
      await agreeAndSubmit(second);
      await answer(second, 'Your visit has been submitted', 'Okay');
      return second;
    });

  const provider = await open(doc);
  await test.step('the provider holds it', async () => {
    await (await openWaitingVisit(provider, kid.fullName)).getByRole('button', { name: 'Start Visit' }).click();
    await joinCall(tablet);
    await expect(provider.getByTestId('subscriberVideo')).toBeVisible();
    await endCall(provider);
  });

  const desk = await test.step('he charts it on two devices and with a colleague, and signs', async () => {
    const others = [await open(doc), await open(colleague)] as const;
    for (const device of others) await tapVisit(visitRows(await openVisitHistory(device), kid.fullName));
    const chart = await openChart(provider);
    await (await openChart(others[0])).getByLabel('Plan').fill('Antihistamine.');
    await (await openChart(others[1])).getByLabel('Findings').fill('No fever.');
    await chart.getByLabel('Findings').fill('Hives on both arms.');
    for (const device of others) await goBack(device);
    await expect.poll(readNotes, { timeout: 30_000 }).toEqual(notes);

    await comeToFront(provider);
    await expect(chart.getByLabel('Findings')).toHaveValue(/No fever/);
    await expect(chart.getByLabel('Plan')).toHaveValue('Antihistamine.');
    await chart.getByRole('button', { name: 'Sign Notes' }).click();
    await answer(provider, 'Sign Notes', 'Yes');
    await expect(chart).toBeHidden();
    for (const device of [provider, ...others]) {
      await comeToFront(device);
      const link = shownPage(device, 'VisitSummaryPage').getByRole('button', { name: 'Chart' });
      await expect(link).toContainText('Completed');
    }
    return others[0];
  });

  await test.step('what he prescribes on one is sent from the other, and charged there', async () => {
    for (const device of [desk, provider])
      await shownPage(device, 'VisitSummaryPage').getByRole('button', { name: 'ePrescribe' }).click();
    await prescribeTablets(provider, 'Cetirizine', '10 mg');
    await expect(shownPage(provider, 'PrescribeSummaryPage')).toContainText('Cetirizine');
    await comeToFront(desk);
    const prescriptions = shownPage(desk, 'PrescribeSummaryPage');
    await prescriptions.getByRole('button', { name: 'Submit all prescriptions' }).click();
    await answer(desk, 'Cetirizine', 'Yes');
    await prescriptions.getByRole('button', { name: 'Continue' }).click();

    await goBack(provider);
    for (const device of [desk, provider])
      await shownPage(device, 'VisitSummaryPage').getByRole('button', { name: 'Billing' }).click();
    await shownPage(desk, 'BillingPage').getByTestId('billingCharge').click();
    await shownPage(desk, 'BillingSuccessPage').getByRole('button', { name: 'Continue' }).click();
    await expect(shownPage(provider, 'BillingPage')).toContainText('Amount charged:$49.00');
  });

  await test.step('she books a follow-up, and he moves it', async () => {
    await shownPage(tablet, 'VisitSurveyPage').getByRole('button', { name: 'Done' }).click();
    await beginRequest(tablet, { patient: kid.fullName, provider: doc.fullName, action: 'Schedule' });
    await giveReason(tablet, 'Are the hives gone?');
    const schedule = shownPage(tablet, 'ScheduleVisitPage');
    await pickFreeTime(schedule);
    await schedule.getByRole('button', { name: 'Continue' }).click();
    await agreeAndSubmit(tablet);
    await expect(upcomingVisit(tablet)).toBeVisible();

    await openScheduling(desk);
    await tapVisit(appointment(desk, kid.fullName));
    const sideBar = desk.getByTestId('sideBar');
    await sideBar.getByRole('button', { name: 'Edit' }).click();
    await sideBar.getByTestId('editAppointmentTime').click();
    const slot = sideBar.getByTestId(/^timeSlot/).last();
    const time = (await slot.textContent())?.split(' ')[0] ?? '';
    await slot.click();
    await sideBar.getByRole('button', { name: 'Schedule Visit' }).click();
    await expect(desk.getByText('Visit has been successfully updated.')).toBeVisible();

    await comeToFront(tablet);
    await expect(upcomingVisit(tablet)).toContainText(time);
    // The phone still asks for the first visit, which is over.
    await answerQuestion(phone, 'MedicationAllergiesQuestionPage', 'No');
    await expect(upcomingVisit(phone)).toContainText(time);
  });

  await test.step('and stores a card of her own', async () => {
    await chooseFromMenu(phone, 'CreditCardPage');
    const card = shownPage(phone, 'CreditCardPage');
    await giveCard(card, OTHER_CARD);
    await expect(card.getByLabel('Card Number')).toHaveValue('xxxx xxxx xxxx 4444');
  });

  await test.step('the platform and the vault hold what was shown, each thing once and for the right person', async () => {
    const prescriptions = [{ drug_name: 'Cetirizine tablet', status: 'eRxSent' }];
    expect(await practice.storedVisits()).toMatchObject([
      { patient_id: kid.id, state: 'paid', extras: { copay: { price: 49 }, prescriptions } },
      { patient_id: kid.id, state: 'scheduled' },
    ]);
    expect((await practice.requests()).filter(({ path }) => path.endsWith('/charge'))).toHaveLength(1);
    expect(await readVisitDocuments()).toMatchObject([
      { reason: { response: 'Hives since Monday' } },
      { reason: { response: 'Are the hives gone?' } },
    ]);
    expect(await readNotes()).toEqual(notes);

    const { phh } = await readDocument(kid.healthDocumentID);
    const allergies = expect.arrayContaining(['Peanuts', 'Latex']);
    expect(phh).toEqual({ allergies_general: allergies, allergies_medications: ['none'] });
    expect(phh?.allergies_general).toHaveLength(2);
    expect((await platform.readDocument(ann.healthDocumentID)).text).toBe('');
    const users = (await practice.storedUsers()).map(({ id, extras }) => [id, extras]);
    expect(Object.fromEntries(users)).toMatchObject({
      [kid.id]: { card: { last4: '4242' }, pharmacy: { name: 'NOB HILL PHARM 0077' } },
      [ann.id]: { card: { last4: '4444' } },
    });
  });
});
