/*
 * Follows people invited into a running call to three different ends: let in by name, denied, and
 * let in after signing in to an account. holdCall supplies a patient and a provider already in a
 * call, and inviteGuest opens a third phone on the invitation. From there the guest waits until
 * the provider answers, and the provider's answer has to match the name or number that the request
 * shows.
 */
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { answerRequest, expectConference, giveName } from '../steps/guests';
import { shownPage, signIn } from '../steps/sign-in';
import { endCall, expectCall, pressControl } from '../steps/video-visit';
import { expectDevicesReleased } from '../video-visit/visit-setting';
import { holdCall, JOIN_REFUSED } from './call-setting';

test('a guest who was invited by e-mail gives a name, waits, and joins the call until the provider ends it', async ({
  platform,
  openPhone,
  provokes,
}) => {
  // Three phones in one call take long to start, so the usual time limit is tripled.
  test.slow();
  provokes(JOIN_REFUSED);
  const { patient, provider, inviteGuest } = await holdCall(platform, openPhone);
  const guest = await inviteGuest('gus@example.test');
  await giveName(guest, 'Gus', 'Lee');
  await expect(shownPage(guest, 'AttendeeWaitingPage')).toBeVisible();
  await answerRequest(provider, 'Gus Lee', 'Allow');
  await expectConference(patient, provider, guest);

  await test.step('the guest reloads in the middle of the call', async () => {
    await guest.reload();
    // The provider isn't asked a second time: somebody already let in comes straight back after a
    // reload.
    await expectConference(patient, provider, guest);
  });

  await endCall(provider);
  await expect(shownPage(guest, 'AttendeeThanksPage')).toContainText(/your meeting has ended/i);
  await expectDevicesReleased(guest);
  await shownPage(provider, 'VisitSummaryPage').getByText('Visit Details').click();
  await expect(shownPage(provider, 'VisitInfoPage')).toContainText('Gus Lee - (attendee)');
});

test('a guest who was invited by text message is denied, and reads so', async ({ platform, openPhone, provokes }) => {
  test.slow();
  provokes(JOIN_REFUSED, FAILED_REQUEST);
  const { practice, provider, inviteGuest } = await holdCall(platform, openPhone);
  // Set before the invitation is followed, because opening the link already sends the join
  // request. That one gets no answer and leads to the error page; Try Again sends the next, which
  // gets through.
  await practice.failNext('POST /attendees/*/join', { answer: 'drop' });
  const guest = await inviteGuest('5035550177');
  await shownPage(guest, 'AttendeeErrorPage').getByRole('button', { name: 'Try Again' }).click();
  await expect(shownPage(guest, 'AttendeeWaitingPage')).toBeVisible();
  // This guest never gave a name, so the request shows the number with all but its last four
  // digits masked: 5035550177 reads (XXX) XXX-0177.
  await answerRequest(provider, '(XXX) XXX-0177', 'Deny');
  await expect(shownPage(guest, 'AttendeeDenyPage')).toContainText('The organizer has denied your request');

  // Gathers cookies, local storage and IndexedDB with the analytics and error reports into one
  // string. The code from the newest message sent must appear nowhere in it.
  const device = await guest.context().storageState({ indexedDB: true });
  const told = JSON.stringify([device, await practice.analytics(), await practice.errorReports()]);
  expect(told).not.toContain(String((await practice.outbox()).at(-1)?.code));
  await guest.reload();
  await expect(shownPage(guest, 'LoginPage')).toBeVisible();
});

test('an invited person with an account signs in where somebody else was signed in, and joins', async ({
  platform,
  openPhone,
  provokes,
}) => {
  test.slow();
  provokes(JOIN_REFUSED);
  const { practice, patient, provider, inviteGuest } = await holdCall(platform, openPhone);
  const { bob, stranger } = practice.people;
  // The second argument signs the phone in as somebody else before the link is followed.
  const guest = await inviteGuest(bob.email, stranger);
  const form = shownPage(guest, 'AttendeeJoinPage');
  await expect(form).toContainText('You are signed in as Stranger Sample.');
  await giveName(guest, 'Bob', 'Brook');
  // The address comes from the invitation; nobody has typed it on this phone.
  await expect(shownPage(guest, 'LoginPage').getByLabel('Email Address')).toHaveValue(bob.email);
  await signIn(guest, bob);
  await expect(shownPage(guest, 'AttendeeWaitingPage')).toBeVisible();
  await answerRequest(provider, 'Bob Brook', 'Allow');
  await expectConference(patient, provider, guest);

  await test.step('the guest leaves and is at home, while the call goes on', async () => {
    await pressControl(guest, 'End Call');
    await expect(guest.getByText('Your meeting has ended')).toBeVisible();
    // A guest who hangs up leaves alone; only the provider's End Call in the first test ends it
    // for the others.
    await expectCall(patient, provider);
  });
});
