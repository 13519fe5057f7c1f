import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { answer, dialog, endCall, joinCall, videoPage } from '../steps/video-visit';
import { openWaitingVisit } from '../steps/waiting-room';
import { heldDevices, watchDevices } from './devices';
import { stageVisit } from './visit-setting';

const IN_CALL = ['audio', 'video', 'wake lock'];

test('a device on which the joining failed stays out of the call that another one joins', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, open } = await stageVisit(platform, 'pending');
  const tablet = await openPhone(practice, { as: practice.people.ann, prepare: watchDevices() });
  provokes(/transition\/start/, FAILED_REQUEST);
  await practice.failNext('PUT /transition/start', { status: 422 });
  await joinCall(tablet);
  await expect(tablet.getByRole('alert')).toContainText('told to fail');

  const phone = await open(openPhone, 'ann');
  await joinCall(phone);
  await expect.poll(() => heldDevices(phone)).toEqual(IN_CALL);
  // Only a running call has a way home, so the tablet has heard of it.
  await expect(dialog(tablet, 'Ready to Join').getByRole('button', { name: 'Upcoming Visits' })).toBeVisible();
  await expect.poll(() => heldDevices(tablet)).toEqual(['wake lock']);
});

for (const isBackInTime of [true, false]) {
  test(`a phone that missed a hold ${isBackInTime ? 'and is back for the next call' : 'and the next call too'} asks before it joins`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(/ERR_INTERNET_DISCONNECTED|WebSocket/, FAILED_REQUEST);
    const { practice, visit, open } = await stageVisit(platform, 'pending');
    const { ann, doc } = practice.people;
    const phone = await open(openPhone, 'ann');
    await joinCall(phone);
    await expect.poll(() => heldDevices(phone)).toEqual(IN_CALL);
    // By then it knows when the call began.
    await expect.poll(() => phone.evaluate(() => Object.values(localStorage).join())).toMatch(/"callStart":"/);
    await phone.context().setOffline(true);
    await platform.dropConnections(ann);
    await platform.call('POST', `/video/${visit.id}/drop`, { userID: ann.id });

    await platform.moveVisit(visit, 'submitted', doc);
    await platform.moveVisit(visit, 'pending', doc);
    if (isBackInTime) {
      await phone.context().setOffline(false);
      await expect(dialog(phone, 'Ready to Join')).toBeVisible();
    }
    const tablet = await openPhone(practice, { as: ann, prepare: watchDevices() });
    await joinCall(tablet);
    await expect.poll(() => heldDevices(tablet)).toEqual(IN_CALL);
    if (!isBackInTime) await phone.context().setOffline(false);

    await expect(dialog(phone, 'Ready to Join').getByRole('button', { name: 'Upcoming Visits' })).toBeVisible();
    await expect.poll(() => heldDevices(phone)).toEqual(['wake lock']);
  });
}

test('a patient who hangs up just after a hold is back in the queue, and knows it', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/transition\/end/);
  const { practice, visit, open } = await stageVisit(platform, 'active');
  const { doc } = practice.people;
  const patient = await open(openPhone, 'ann');
  await expect.poll(() => heldDevices(patient)).toEqual(IN_CALL);
  await patient.route(/transition\/end/, async (route) => {
    await platform.moveVisit(visit, 'submitted', doc);
    await route.continue();
  });
  await endCall(patient);

  await answer(patient, 'Your provider has placed you on hold', 'Got It');
  await expect(videoPage(patient)).toContainText(/Waiting for .*Dana Reyes to join the call/);
  await expect(patient.getByRole('alertdialog')).toHaveCount(0);
  await platform.moveVisit(visit, 'pending', doc);
  await joinCall(patient);
  await expect.poll(() => heldDevices(patient)).toEqual(IN_CALL);
});

test("the provider's second device can't decline a visit that the first has started", async ({
  platform,
  openPhone,
}) => {
  const { practice, visit, open } = await stageVisit(platform, 'submitted');
  const desk = await open(openPhone, 'doc');
  const info = await openWaitingVisit(desk, 'Ann Archer');
  await expect(info.getByRole('button', { name: 'Decline Visit' })).toBeVisible();
  await platform.moveVisit(visit, 'pending', practice.people.doc);
  await platform.moveVisit(visit, 'active', practice.people.ann);
  await expect(info.getByRole('button', { name: 'Decline Visit' })).toHaveCount(0);
});
