/*
 * Puts one patient between two calls: his own visit with a colleague, and another patient's visit
 * to which he is invited. He moves between them by the invitation link, by cancelling the wait, by
 * answering a call and by being removed. Since a page alone can't tell which call he is in, the
 * platform is asked who is in each visit's room. The steps build on one another, and each starts
 * where the one before left him.
 */
import { addressOf, expect, test } from '../harness/journey';
import { answerRequest, closeSideBar, invite, openSideBar, readInvitation } from '../steps/guests';
import { shownPage } from '../steps/sign-in';
import { dialog, joinCall, pressControl, videoPage } from '../steps/video-visit';
import { watchDevices } from '../video-visit/devices';

test('an invited patient finds the way back into a call of their own, and is called while they wait', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { multiparty_visits_enabled: true },
    people: {
      ann: {},
      bob: { first_name: 'Bob', last_name: 'Brook' },
      doc: { role: 'physician' },
      colleague: { role: 'physician' },
    },
    visits: {
      host: { state: 'active', patient: 'ann', provider: 'doc' },
      own: { state: 'active', patient: 'bob', provider: 'colleague' },
    },
  });
  const { bob, doc, colleague } = practice.people;
  const { host, own } = practice.visits;
  // Gives the ids of the users in a visit's room, in the order the platform lists them.
  const usersIn = async ({ id }: { id: number }) =>
    (await platform.call<{ userID: number }[]>('GET', `/video/${id}`)).map(({ userID }) => userID);

  const provider = await openPhone(practice, { as: doc, inCall: host, prepare: watchDevices() });
  await openSideBar(provider);
  await invite(provider, bob.email);
  await closeSideBar(provider);
  const link = await readInvitation(practice);
  // His phone is set up for his own call but opens on the link to the other one, so he starts out
  // waiting there.
  const guest = await openPhone(practice, { as: bob, inCall: own, link, prepare: watchDevices() });
  const waitingPage = shownPage(guest, 'AttendeeWaitingPage');
  const isAsked = dialog(provider, 'Bob Brook would like access to the visit.');
  await expect(isAsked).toBeVisible();

  await waitingPage.getByRole('button', { name: 'Cancel' }).click();
  // The exact list is compared. The colleague never opens a phone here, so Bob is alone in the
  // room.
  await expect.poll(() => usersIn(own)).toEqual([bob.id]);
  // Cancelling also withdraws the question from the provider's screen, so nobody is let in who has
  // already left.
  await expect(isAsked).toBeHidden();

  await test.step('his own provider puts him on hold, and calls while he waits elsewhere', async () => {
    await guest.goto(addressOf(link));
    await expect(waitingPage).toBeVisible();
    // The visit goes back to submitted for the hold and then to pending for the call, which has to
    // reach him on the waiting page of the other visit.
    await platform.moveVisit(own, 'submitted', colleague);
    await platform.moveVisit(own, 'pending', colleague);
    await joinCall(guest);
    await expect.poll(() => usersIn(own)).toEqual([bob.id]);
  });

  await test.step('let in after all, he is removed, reads so, and finds his own call at home', async () => {
    // Following the link again takes him out of his own call and asks the provider anew.
    await guest.goto(addressOf(link));
    await answerRequest(provider, 'Bob Brook', 'Allow');
    await expect.poll(() => usersIn(host)).toEqual([doc.id, bob.id]);
    await pressControl(provider, 'Attendees');
    await provider
      .getByTestId('sideBar')
      .getByRole('group', { name: 'Bob Brook' })
      .getByRole('button', { name: 'Remove' })
      .click();
    await dialog(provider, 'end attendee connection?').getByRole('button', { name: 'Yes' }).click();
    await expect(videoPage(guest)).toBeHidden();
    await expect(guest.getByText('Your meeting has ended')).toBeVisible();
    // Removal from the other visit leaves his own untouched, so the home page still offers it to
    // join.
    await shownPage(guest, 'UpcomingVisitPage').getByRole('button', { name: 'Join Now!' }).click();
    await expect.poll(() => usersIn(own)).toEqual([bob.id]);
  });
});
