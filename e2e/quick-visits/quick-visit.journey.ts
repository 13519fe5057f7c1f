import type { TestSwitches } from '../../practice/test-switches/client';
import { addressOf, expect, test } from '../harness/journey';
import { FAILED_REQUEST, loseAnswer, refuseOnceLeft } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { joinQuickVisit, openQuickVisitForm, readQuickVisitLink } from '../steps/quick-visits';
import { shownPage } from '../steps/sign-in';
import { answer, dialog, endCall, expectCall } from '../steps/video-visit';
import { tapVisit, visitRows, waitingRoom } from '../steps/waiting-room';
import { watchDevices } from '../video-visit/devices';
import { expectDevicesReleased } from '../video-visit/visit-setting';

const makePractice = (platform: TestSwitches) =>
  platform.makePractice({
    preferences: { quickvisits_enabled: true, multiparty_visits_enabled: true },
    people: {
      ann: { first_name: 'Ann', last_name: 'Archer' },
      doc: { role: 'physician', first_name: 'Dana', last_name: 'Reyes' },
    },
  });

test('a provider types a name and an address, lets the guest in, and ends the visit for both', async ({
  platform,
  openPhone,
  provokes,
}) => {
  test.slow();
  provokes(FAILED_REQUEST, /told to fail/);
  const practice = await makePractice(platform);
  const provider = await openPhone(practice, { as: practice.people.doc, prepare: watchDevices() });
  const form = await openQuickVisitForm(provider);
  await form.getByLabel('Attendee name').fill('Ann');
  await expect(form.getByRole('option')).toBeVisible();
  await form.getByRole('button', { name: 'Start Visit' }).click();
  await expect(provider.getByText('Please choose a patient, or type')).toBeVisible();
  const name = form.getByRole('textbox', { name: 'Attendee name' });
  await name.clear();
  await name.pressSequentially('gus lee (gus@example.test)', { delay: 30 });
  await form.getByRole('button', { name: 'Start Visit' }).click();
  await expect(dialog(provider, 'Waiting for Attendee to Join')).toContainText('Gus Lee');

  const guest = await openPhone(practice, {
    link: await readQuickVisitLink(practice),
    prepare: async (page) => {
      await watchDevices()(page);
      await page.route('**/get_quick_initial*', (route) => route.abort(), { times: 1 });
    },
  });
  await shownPage(guest, 'AttendeeErrorPage').getByRole('button', { name: 'Try Again' }).click();
  // What a push event sets off fails on both sides at first.
  await practice.failNext('GET /attendee_for_visit');
  await joinQuickVisit(guest, ['Gus', 'Lee'], 'gus@example.test');
  await expect(dialog(guest, 'Waiting for your provider')).toContainText('Dana Reyes');
  await practice.failNext('GET /visits/*');
  await answer(provider, 'Attendee is Ready to Join', 'Allow');
  await expectCall(provider, guest);
  for (const phone of [provider, guest]) {
    await expect(phone.getByRole('alertdialog')).toHaveCount(0);
    await expect(phone.getByRole('button', { name: 'Flip Camera' })).toBeVisible();
    await expect(phone.getByRole('button', { name: 'Attendees', exact: true })).toHaveCount(0);
  }
  await test.step('the provider reloads in the middle of the call', async () => {
    await provider.reload();
    await expectCall(provider, guest);
  });
  await test.step('the visit is put on hold from elsewhere, and the provider lets the guest in again', async () => {
    for (const visit of await practice.storedVisits())
      await platform.moveVisit(visit, 'submitted', practice.people.doc);
    await expect(dialog(guest, 'has put you on hold')).toContainText('Dana Reyes');
    await answer(provider, 'Attendee is Ready to Join', 'Allow');
    await expectCall(provider, guest);
  });

  await endCall(provider);
  await expect(waitingRoom(provider)).toBeVisible();
  await expect(dialog(guest, 'has ended this visit')).toContainText('Dana Reyes');
  await answer(guest, 'has ended this visit', 'Leave Visit');
  await expect(shownPage(guest, 'LoginPage')).toBeVisible();
  await expectDevicesReleased(provider, guest);
});

test('a provider picks a patient, comes back to the visit from the waiting room, and declines the guest', async ({
  platform,
  openPhone,
}) => {
  test.slow();
  const practice = await makePractice(platform);
  const provider = await openPhone(practice, { as: practice.people.doc, prepare: watchDevices() });
  const form = await openQuickVisitForm(provider);
  await form.getByLabel('Attendee name').fill('arch');
  await form.getByRole('option').click();
  await form.getByRole('button', { name: 'Start Visit' }).click();
  await answer(provider, 'Waiting for Attendee to Join', 'Back to Waiting Room');
  await expect(visitRows(waitingRoom(provider), 'Ann Archer')).toBeVisible();

  const guest = await openPhone(practice, { link: await readQuickVisitLink(practice), prepare: watchDevices() });
  await joinQuickVisit(guest, ['Ann', 'Archer'], practice.people.ann.email);
  await tapVisit(visitRows(waitingRoom(provider), 'Ann Archer'));
  await answer(provider, 'Attendee is Ready to Join', 'Decline');
  await expect(dialog(guest, 'has ended this visit')).toContainText('Dana Reyes');
  await expect(dialog(provider, 'Waiting for Attendee to Join')).toContainText('Ann Archer');
});

test('a guest joins where a patient was signed in, of whom nothing stays', async ({ platform, openPhone }) => {
  test.slow();
  const practice = await makePractice(platform);
  const { ann, doc } = practice.people;
  const provider = await openPhone(practice, { as: doc, prepare: watchDevices() });
  const form = await openQuickVisitForm(provider);
  await form.getByLabel('Attendee name').fill('gus lee (gus@example.test)');
  await form.getByRole('button', { name: 'Start Visit' }).click();

  const link = await readQuickVisitLink(practice);
  const guest = await openPhone(practice, { as: ann, link, prepare: watchDevices() });
  await shownPage(guest, 'WhoAreYouPage').getByRole('button', { name: 'Cancel' }).click();
  await expect(shownPage(guest, 'ChoosePatientPage')).toBeVisible();
  await guest.goto(addressOf(link));
  await expect(shownPage(guest, 'WhoAreYouPage').getByLabel('First Name')).toHaveValue('Ann');
  await joinQuickVisit(guest, ['Gus', 'Lee'], 'gus@example.test');
  await answer(provider, 'Attendee is Ready to Join', 'Allow');
  await expectCall(provider, guest);
  await expect.poll(() => platform.countSubscribers(ann.channel)).toBe(0);
  const device = JSON.stringify(await guest.context().storageState({ indexedDB: true }));
  expect(device).not.toContain(ann.token);
  const told = JSON.stringify([await practice.analytics(), await practice.errorReports()]);
  const guestToken = /"_ombrixSessionToken","value":"([^"]+)"/.exec(device)?.[1] ?? 'missing';
  expect(device).toContain(guestToken);
  expect(told).not.toContain(guestToken);

  await guest.reload();
  await expect(shownPage(guest, 'LoginPage')).toBeVisible();
});

test('a start whose answer is lost leads into the visit that it opened, and invites once', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await makePractice(platform);
  const provider = await openPhone(practice, { as: practice.people.doc, prepare: watchDevices() });
  const form = await openQuickVisitForm(provider);
  await form.getByLabel('Attendee name').fill('gus lee (gus@example.test)');
  await provider.route('**/visits.json', loseAnswer);
  await form.getByRole('button', { name: 'Start Visit' }).click();
  await expect(dialog(provider, 'Waiting for Attendee to Join')).toContainText('Gus Lee');
  expect(await practice.storedVisits()).toHaveLength(1);
});

test('a quick visit that was not opened is named until that person is invited', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await makePractice(platform);
  const provider = await openPhone(practice, { as: practice.people.doc, prepare: watchDevices() });
  const notice = provider.getByRole('alert').filter({ hasText: 'Gus Lee: Not now.' });
  const invite = async (attendee: string) => {
    const form = await openQuickVisitForm(provider);
    await form.getByLabel('Attendee name').fill(attendee);
    await form.getByRole('button', { name: 'Start Visit' }).click();
  };

  await refuseOnceLeft(provider, 'QuickVisitProviderSelectAttendeePage', 'visits.json');
  await invite('gus lee (gus@example.test)');
  await chooseFromMenu(provider, 'WaitingRoomPage');
  await expect(notice).toBeVisible();
  for (const [attendee, count] of [
    ['Eve Moss', 1],
    ['Gus Lee', 0],
  ] as const) {
    await invite(`${attendee} (${attendee.slice(0, 3)}@example.test)`);
    await expect(dialog(provider, 'Waiting for Attendee to Join')).toContainText(attendee);
    await expect(notice).toHaveCount(count);
    await answer(provider, 'Waiting for Attendee to Join', 'Back to Waiting Room');
  }
});
