import { expect, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { answer, dialog, joinCall, pressControl, videoPage } from '../steps/video-visit';
import { heldDevices, watchDevices } from './devices';
import { FAMILY } from './visit-setting';

const IN_CALL = ['audio', 'video', 'wake lock'];

/** Lea waits for Omar Haddad, and Tom's call with Dana Reyes runs. Their mother has both. */
const TWO_VISITS = {
  people: FAMILY,
  visits: {
    waiting: { state: 'submitted', patient: 'lea', provider: 'colleague' },
    running: { state: 'active', patient: 'tom', provider: 'doc' },
  },
} as const;

test('a mother reaches both visits of her children, and is called to one while the other goes on', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice(TWO_VISITS);
  const { ann, colleague } = practice.people;
  const { waiting, running } = practice.visits;
  const phone = await openPhone(practice, { as: ann, inCall: running, prepare: watchDevices() });
  await expect.poll(() => heldDevices(phone)).toEqual(IN_CALL);
  await phone.reload();
  await expect.poll(() => heldDevices(phone)).toEqual(IN_CALL);

  const tablet = await openPhone(practice, { as: ann, prepare: watchDevices() });
  await answer(tablet, 'Ready to Join', 'Upcoming Visits');
  const home = shownPage(tablet, 'UpcomingVisitPage');
  await expect(home.getByRole('button', { name: 'Tom Archer: Join Now!' })).toBeVisible();
  await home.getByRole('button', { name: 'Lea Archer: Waiting Room' }).click();
  await answer(tablet, 'Your visit has been submitted', 'Okay');
  await expect(videoPage(tablet)).toContainText(/Waiting for .*Omar Haddad to join the call/);
  await pressControl(tablet, 'Upcoming Visits');
  await expect(home).toBeVisible();

  await platform.moveVisit(waiting, 'pending', colleague);
  for (const device of [phone, tablet]) await expect(dialog(device, 'Ready to Join')).toContainText('Lea Archer');
  await joinCall(tablet);
  await expect.poll(() => heldDevices(tablet)).toEqual(IN_CALL);
  await expect(dialog(phone, 'Ready to Join')).toHaveCount(0);
  expect(await heldDevices(phone)).toEqual(IN_CALL);
  expect((await practice.storedVisits()).map(({ state }) => state)).toEqual(['active', 'active']);
});

test('who is called out of one call into another gets there with one press', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice(TWO_VISITS);
  const { ann, colleague } = practice.people;
  const { waiting, running } = practice.visits;
  const phone = await openPhone(practice, { as: ann, inCall: running, prepare: watchDevices() });
  await expect.poll(() => heldDevices(phone)).toEqual(IN_CALL);
  const inRoom = ({ id }: { id: number }) => platform.call<object[]>('GET', `/video/${id}`);
  await expect.poll(() => inRoom(running)).toHaveLength(1);

  await platform.moveVisit(waiting, 'pending', colleague);
  await joinCall(phone);
  await expect.poll(() => inRoom(waiting)).toMatchObject([{ userID: ann.id, hasAudio: true }]);
  expect(await inRoom(running)).toEqual([]);
  await expect(phone.getByRole('dialog')).toHaveCount(0);
});
