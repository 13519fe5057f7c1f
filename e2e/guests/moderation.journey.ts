/*
 * Has the provider mute and unmute a guest, then everybody, and at last remove the guest. Each
 * change is checked on two sides: the notice on the phones concerned, and what the platform
 * reports about the audio sent in the visit's room. The guest must have joined before the ids are
 * worked out, since the room is where the guest's id comes from.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { answerRequest, attendeeRow, expectConference, giveName, openSideBar, sideBar } from '../steps/guests';
import { shownPage } from '../steps/sign-in';
import { answer } from '../steps/video-visit';
import { holdCall, JOIN_REFUSED } from './call-setting';

const MUTED = 'The visit officiator has muted you.';

test('the provider mutes a guest, then all, unmutes them, and removes the guest', async ({
  platform,
  openPhone,
  provokes,
}) => {
  test.slow();
  provokes(JOIN_REFUSED);
  const { practice, visit, patient, provider, inviteGuest } = await holdCall(platform, openPhone);
  const guest = await inviteGuest('gus@example.test');
  await giveName(guest, 'Gus', 'Lee');
  await answerRequest(provider, 'Gus Lee', 'Allow');
  await expectConference(patient, provider, guest);

  // Maps each user id in the room to whether that person sends audio, such as { 7: true, 8: false
  // }.
  const sends = async () => {
    const room = await platform.call<{ userID: number; hasAudio: boolean }[]>('GET', `/video/${visit.id}`);
    return Object.fromEntries(room.map(({ userID, hasAudio }) => [userID, hasAudio]));
  };
  const { ann, doc } = practice.people;
  // The guest isn't among the practice's planned people, so the id is found by elimination:
  // whoever in the room is neither Ann nor the provider. Object keys are strings, hence the
  // conversions.
  const guestID = Number(Object.keys(await sends()).find((id) => ![ann.id, doc.id].includes(Number(id))));
  // Each of the two phones belongs in one of the lists. expectMuted([guest], [patient]) expects
  // false for the guest and true for Ann. The provider is expected to be heard every time, even
  // under Mute all.
  async function expectMuted(muted: Page[], heard: Page[]) {
    const ids = new Map([
      [guest, guestID],
      [patient, ann.id],
    ]);
    for (const phone of muted) await expect(phone.getByText(MUTED)).toBeVisible();
    for (const phone of heard) await expect(phone.getByText(MUTED)).toBeHidden();
    const expected = [...ids].map(([phone, id]) => [id, heard.includes(phone)]);
    // Polled, because the room may follow a press on the button only after a moment.
    await expect.poll(sends).toMatchObject({ ...Object.fromEntries(expected), [doc.id]: true });
  }

  await openSideBar(provider);
  await expect(attendeeRow(provider, 'Ann Archer').getByRole('button', { name: 'Remove' })).toHaveCount(0);
  await attendeeRow(provider, 'Gus Lee').getByRole('button', { name: 'Mute' }).click();
  await expectMuted([guest], [patient]);
  await attendeeRow(provider, 'Gus Lee').getByRole('button', { name: 'Unmute' }).click();
  await expectMuted([], [guest, patient]);
  await sideBar(provider).getByRole('switch', { name: 'Mute all' }).click();
  await expectMuted([guest, patient], []);
  await sideBar(provider).getByRole('switch', { name: 'Mute all' }).click();
  await expectMuted([], [guest, patient]);

  await attendeeRow(provider, 'Gus Lee').getByRole('button', { name: 'Remove' }).click();
  await answer(provider, 'end attendee connection?', 'Yes');
  await expect(shownPage(guest, 'AttendeeThanksPage')).toContainText(/your meeting has ended/i);
  await expect(attendeeRow(provider, 'Gus Lee')).toBeHidden();
  // One audio is left on the patient's phone, the provider's; the guest's must be gone.
  await expect(patient.getByTestId('subscriberAudio')).toHaveCount(1);
  await guest.reload();
  await expect(shownPage(guest, 'LoginPage')).toBeVisible();
});
