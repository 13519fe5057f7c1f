import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { chooseFromMenu, pressBrowserBack } from '../steps/navigation';
import { GOOD_CARD, giveCard, replaceCard } from '../steps/payment-cards';
import { shownPage } from '../steps/sign-in';
import { answer, dialog, joinCall } from '../steps/video-visit';
import { openWaitingVisit } from '../steps/waiting-room';
import { makePayingClinic, PENNILESS } from './paying-clinic';

const NOTICE = 'Card authorization error, please add a new payment card to proceed.';

test.beforeEach(({ provokes }) => provokes(FAILED_REQUEST));

test("a start refused for a dependent's card asks the guarantor for a new one, and then succeeds", async ({
  platform,
  openPhone,
}) => {
  const practice = await makePayingClinic(platform, {
    kid: { extras: { card: PENNILESS } },
    visits: { due: { state: 'impending', patient: 'kid', visitType: 'paid' } },
  });
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const card = shownPage(page, 'CreditCardPage');
  await answer(page, 'Visit is starting', 'Start');
  await expect(page.getByRole('alert')).toContainText(NOTICE);
  await expect(card.getByLabel('Card Number')).toHaveValue('xxxx xxxx xxxx 0341');

  await replaceCard(card);
  await expect(card.getByLabel('Name on Card')).toHaveValue(kid.fullName);
  await giveCard(card, GOOD_CARD);
  await answer(page, 'Visit is starting', 'Start');
  await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'submitted' }]);
  const users = await practice.storedUsers();
  expect(users.find(({ id }) => id === kid.id)?.extras.card).toMatchObject({ last4: '4242' });
  expect(users.find(({ id }) => id === ann.id)?.extras.card).toBeUndefined();
});

test('a patient who is refused at the door of the call comes back to it with a new card', async ({
  platform,
  openPhone,
}) => {
  const practice = await makePayingClinic(platform, {
    ann: { extras: { card: PENNILESS } },
    visits: { waiting: { state: 'submitted', patient: 'ann', visitType: 'paid' } },
  });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const provider = await openPhone(practice, { as: doc });
  const info = await openWaitingVisit(provider, ann.fullName);
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await joinCall(page);
  const card = shownPage(page, 'CreditCardPage');
  await replaceCard(card);
  await giveCard(card, GOOD_CARD);
  await joinCall(page);
  await expect.poll(async () => (await practice.storedVisits())[0]?.state).toBe('active');
});

for (const [patient, contact] of [
  ['ann', () => '(503) 555-0142'],
  // A child without a number of her own.
  ['kid', (guarantor: { email: string }) => guarantor.email],
] as const) {
  test(`a provider whose start is refused for the card of ${patient} reads whom to reach, and stays`, async ({
    platform,
    openPhone,
  }) => {
    const practice = await makePayingClinic(platform, {
      kid: { phone_cell: null },
      visits: { waiting: { state: 'submitted', patient, visitType: 'paid' } },
    });
    await practice.failNext('PUT /transition/confirm', { status: 422, body: { errors: ['preauth-error'] } });
    const { ann, doc, [patient]: waiting } = practice.people;
    const page = await openPhone(practice, { as: doc });
    const info = await openWaitingVisit(page, waiting.fullName);
    await info.getByRole('button', { name: 'Start Visit' }).click();
    const notice = page.getByRole('alert');
    await expect(notice).toContainText(`The payment card for ${waiting.fullName} was refused`);
    await expect(notice).toContainText(contact(ann));
    await expect(info).toContainText(waiting.fullName);
    expect(await practice.storedVisits()).toMatchObject([{ state: 'submitted' }]);
  });
}

test('a patient who is called elsewhere in the app is asked to join again once the card pays', async ({
  platform,
  openPhone,
}) => {
  const practice = await makePayingClinic(platform, { ann: { extras: { card: PENNILESS } } });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await chooseFromMenu(page, 'SettingsPage');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const visit = await practice.addVisit({ state: 'submitted', patient: 'ann', visitType: 'paid' });
  await platform.moveVisit(visit, 'pending', doc);
  await joinCall(page);
  const card = shownPage(page, 'CreditCardPage');
  await replaceCard(card);
  await giveCard(card, GOOD_CARD);
  await joinCall(page);
  await expect.poll(async () => (await practice.storedVisits())[0]?.state).toBe('active');
});

test('a patient away from home whose due appointment is refused is asked again once the card pays', async ({
  platform,
  openPhone,
}) => {
  const practice = await makePayingClinic(platform, {
    ann: { extras: { card: PENNILESS } },
    visits: { due: { state: 'scheduled', patient: 'ann', visitType: 'paid' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await chooseFromMenu(page, 'SettingsPage');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await platform.moveVisit(practice.visits.due, 'impending');
  await answer(page, 'Visit is starting', 'Start');
  const card = shownPage(page, 'CreditCardPage');
  await replaceCard(card);
  await giveCard(card, GOOD_CARD);
  await answer(page, 'Visit is starting', 'Start');
  await expect(shownPage(page, 'VideoChatPage')).toBeVisible();
  expect(await practice.storedVisits()).toMatchObject([{ state: 'submitted' }]);
});

test('a patient who is refused at the door of the call and leaves the card by the menu is called there', async ({
  platform,
  openPhone,
}) => {
  const practice = await makePayingClinic(platform, {
    ann: { extras: { card: PENNILESS } },
    visits: { waiting: { state: 'submitted', patient: 'ann', visitType: 'paid' } },
  });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await platform.moveVisit(practice.visits.waiting, 'pending', doc);
  await joinCall(page);
  await expect(shownPage(page, 'CreditCardPage')).toBeVisible();
  await chooseFromMenu(page, 'SettingsPage');
  await joinCall(page);
  await expect(shownPage(page, 'CreditCardPage')).toBeVisible();
});

test('the call that waits lies over an appointment to confirm', async ({ platform, openPhone }) => {
  const practice = await makePayingClinic(platform, {
    ann: { extras: { card: PENNILESS } },
    visits: { proposed: { state: 'scheduled', patient: 'ann', needs_patient_confirmation: true } },
  });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await expect(dialog(page, 'Confirm Visit')).toBeVisible();
  await pressBrowserBack(page);
  await chooseFromMenu(page, 'SettingsPage');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const visit = await practice.addVisit({ state: 'submitted', patient: 'ann', visitType: 'paid' });
  await platform.moveVisit(visit, 'pending', doc);
  await joinCall(page);
  await expect(shownPage(page, 'CreditCardPage')).toBeVisible();

  await chooseFromMenu(page, 'UpcomingVisitPage');
  await answer(page, 'Ready to Join', 'Later');
  await expect(dialog(page, 'Confirm Visit')).toBeVisible();
});
