import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { pickUser } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';
import { answer, dialog, expectCall, hearsSomebody, joinCall, pressControl, videoPage } from '../steps/video-visit';
import { openWaitingVisit, visitRows, waitingRoom } from '../steps/waiting-room';
import { heldDevices, watchDevices } from './devices';
import { expectDevicesReleased, PEOPLE, stageVisit } from './visit-setting';

test('the provider declines, and the waiting patient is told', async ({ platform, openPhone }) => {
  const { open, storedVisit } = await stageVisit(platform, 'submitted');
  const [patient, provider] = await Promise.all([open(openPhone, 'ann'), open(openPhone, 'doc')]);
  await expect.poll(() => heldDevices(patient)).toEqual(['audio', 'video', 'wake lock']);

  const info = await openWaitingVisit(provider, 'Ann Archer');
  await info.getByRole('button', { name: 'Decline Visit' }).click();
  await answer(provider, 'cancel this visit?', 'Yes');

  await expect(patient.getByText('Your provider has declined your visit.')).toBeVisible();
  await expect(videoPage(patient)).toBeHidden();
  await expect(patient.getByRole('dialog')).toHaveCount(0);
  await expectDevicesReleased(patient);
  expect((await storedVisit())?.state).toBe('canceled');
});

test('a patient whose cancellation fails keeps the place in line, and tries again', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, open, storedVisit } = await stageVisit(platform, 'submitted');
  const patient = await open(openPhone, 'ann');
  await answer(patient, 'Your visit has been submitted', 'Okay');
  await expect(patient.getByTestId('publisherVideo')).toBeVisible();
  const cancel = async () => {
    await pressControl(patient, 'Cancel');
    await answer(patient, 'lose your spot in line', 'Yes');
  };

  provokes(/transition\/cancel/);
  await practice.failNext('PUT /transition/cancel');
  await cancel();
  await expect(patient.getByRole('alert')).toContainText('told to fail');
  await expect(videoPage(patient)).toContainText(/Waiting for .*Dana Reyes to join the call/);

  await cancel();
  await expect(videoPage(patient)).toBeHidden();
  await expectDevicesReleased(patient);
  expect(await storedVisit()).toMatchObject({ state: 'canceled', canceled_by: practice.people.ann.id });
});

test('the provider requeues, the patient is put on hold, and they meet again', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, open } = await stageVisit(platform, 'active', { settings: { reassign_provider_enabled: false } });
  const [patient, provider] = await Promise.all([open(openPhone, 'ann'), open(openPhone, 'doc')]);
  await expectCall(patient, provider);
  const requeue = async () => {
    await pressControl(provider, 'Requeue Patient');
    await answer(provider, 'want to requeue this visit?', 'Yes');
  };

  provokes(/transition\/requeue/);
  await practice.failNext('PUT /transition/requeue');
  await requeue();
  await expect(provider.getByRole('alert')).toContainText('told to fail');
  await expectCall(patient, provider);

  await requeue();
  await answer(patient, 'Your provider has placed you on hold', 'Got It');
  await expectDevicesReleased(provider);

  const info = await openWaitingVisit(provider, 'Ann Archer');
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await expect(provider.getByTestId('subscriberAudio')).toHaveCount(1);
  expect(await hearsSomebody(provider)).toBe(false);
  await joinCall(patient);
  await expectCall(patient, provider);
});

test('a wait that the patient may not cancel is ended by the provider', async ({ platform, openPhone }) => {
  const settings = { forbid_patient_cancelations: true, reassign_provider_enabled: false };
  const { open, storedVisit } = await stageVisit(platform, 'pending', { settings });
  const provider = await open(openPhone, 'doc');
  await pressControl(provider, 'Requeue Visit');
  await answer(provider, 'want to requeue this visit?', 'Yes');
  await expect(waitingRoom(provider)).toBeVisible();
  expect((await storedVisit())?.state).toBe('submitted');

  const patient = await open(openPhone, 'ann');
  await expect(videoPage(patient)).toContainText(/Waiting for .*Dana Reyes to join the call/);
  await expect(videoPage(patient).getByRole('button', { name: 'Cancel' })).toHaveCount(0);
});

test('a patient who was out of reach when the provider called is called afterwards, even if a request fails', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/ERR_INTERNET_DISCONNECTED|WebSocket is already/, FAILED_REQUEST, /told to fail/);
  const { practice, visit, open } = await stageVisit(platform, 'submitted');
  const { ann, doc } = practice.people;
  const patient = await open(openPhone, 'ann');
  await answer(patient, 'Your visit has been submitted', 'Okay');

  await patient.context().setOffline(true);
  await platform.dropConnections(ann);
  await platform.moveVisit(visit, 'pending', doc);
  await practice.failNext('GET /visits/*');
  await patient.context().setOffline(false);
  await expect(dialog(patient, 'Ready to Join')).toBeVisible();
});

test('the provider reassigns, and the patient is told who takes over', async ({ platform, openPhone }) => {
  const { practice, open, inRoom, storedVisit } = await stageVisit(platform, 'active');
  const [patient, provider, colleague] = await Promise.all([
    open(openPhone, 'ann'),
    open(openPhone, 'doc'),
    open(openPhone, 'colleague'),
  ]);
  await expect(provider.getByTestId('subscriberVideo')).toBeVisible();

  await pressControl(provider, 'Requeue Patient');
  await answer(provider, 'What would you like to do?', 'Reassign');
  await pickUser(dialog(provider, 'Search for a provider'), 'Enter Provider Name', 'Omar', 'Omar Haddad');
  await answer(provider, 'Search for a provider', 'Assign');

  await expect(dialog(patient, 'You have been assigned to:')).toContainText('Omar Haddad');
  await answer(patient, 'You have been assigned to:', 'Got It');
  await expect(videoPage(patient)).toContainText(/Waiting for .*Omar Haddad to join the call/);
  // The former provider is out of the room before having answered the notice.
  await expect.poll(inRoom).toMatchObject([{ userID: practice.people.ann.id }]);
  await answer(provider, 'successfully assigned to:', 'Okay');
  await expect(waitingRoom(provider)).toBeVisible();
  await expect(visitRows(waitingRoom(provider))).toHaveCount(0);
  await expectDevicesReleased(provider);

  await openWaitingVisit(colleague, 'Ann Archer');
  await shownPage(colleague, 'VisitInfoPage').getByRole('button', { name: 'Start Visit' }).click();
  await joinCall(patient);
  await expectCall(patient, colleague);
  expect(await storedVisit()).toMatchObject({ state: 'active', preferred_physician_id: practice.people.colleague.id });
});

test('a patient who has waited long for a scheduled visit leaves the queue for another time', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: PEOPLE,
    visitTypes: { general: { settings: { timing_reschedule_prompt_interval_seconds: 1 } } },
    visits: { late: { state: 'submitted', patient: 'ann', provider: 'doc', scheduled_at: new Date().toISOString() } },
  });
  const patient = await openPhone(practice, { as: practice.people.ann, prepare: watchDevices() });
  await answer(patient, 'like to reschedule', 'Reschedule');

  await expect(shownPage(patient, 'ScheduleVisitPage')).toBeVisible();
  expect((await practice.storedVisits())[0]?.state).toBe('unscheduled');
  await expectDevicesReleased(patient);
});
