/*
 * Plays whole video calls between separate phones and checks both what the pages show and what the
 * server holds. Most tests take a visit from `stageVisit`, "pending" before the patient has joined
 * or "active" during the call, and open one page for each person. They then read three sources:
 * the pictures and dialogs, the members of the room on the server, and the devices the browser
 * keeps in use. Since sound, pictures and room change on their own time, most of these checks
 * poll.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { UNREACHABLE } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { shownPage, signIn } from '../steps/sign-in';
import {
  answer,
  dialog,
  endCall,
  expectCall,
  expectMovingPicture,
  hearsSomebody,
  joinCall,
  pressControl,
  videoPage,
} from '../steps/video-visit';
import { openWaitingVisit } from '../steps/waiting-room';
import { framesReceived, heldDevices, setDeviceTrouble, watchDevices } from './devices';
import { expectDevicesReleased, PEOPLE, stageVisit } from './visit-setting';

test('nobody is seen or heard before the patient has joined, even after a failed try', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, open, inRoom, storedVisit } = await stageVisit(platform, 'pending');
  const [patient, provider] = await Promise.all([open(openPhone, 'ann'), open(openPhone, 'doc')]);
  await expect(videoPage(provider)).toContainText('Waiting for Ann Archer to join the call.');
  await expectMovingPicture(provider.getByTestId('publisherVideo'));

  provokes(/transition\/start/);
  // Makes the first attempt to join fail with a 402, and the visit stays "pending". The second
  // `joinCall` at the end of the test gets through.
  await practice.failNext('PUT /transition/start', { status: 402, body: { message: 'preauth-error' } });
  await joinCall(patient);
  await expect(patient.getByRole('alert')).toBeVisible();
  expect((await storedVisit())?.state).toBe('pending');

  const sent = (userID: number, hasVideo: boolean) => ({ userID, hasVideo, hasAudio: false });
  const { ann, doc } = practice.people;
  // Both are in the room already, though the call hasn't begun. The provider sends a picture, the
  // patient none, and neither sends sound. The order in which they came in doesn't matter.
  await expect.poll(inRoom).toEqual(expect.arrayContaining([sent(ann.id, false), sent(doc.id, true)]));
  await expectMovingPicture(patient.getByTestId('publisherVideo'));
  // The patient's phone does receive the provider's frames, so the missing `subscriberVideo` below
  // means that the page holds the picture back, not that nothing arrives. The provider receives
  // nothing at all.
  await expect.poll(() => framesReceived(patient)).toBeGreaterThan(5);
  expect(await framesReceived(provider)).toBe(0);
  for (const phone of [patient, provider]) {
    expect(await hearsSomebody(phone)).toBe(false);
    await expect(phone.getByTestId('subscriberVideo')).toHaveCount(0);
  }

  await joinCall(patient);
  await expectCall(patient, provider);
  await expect(patient.getByRole('dialog')).toHaveCount(0);
});

test('either side reloads or loses the room in the middle of the call, and is back in it as it was', async ({
  platform,
  openPhone,
}) => {
  const { practice, visit, open, inRoom } = await stageVisit(platform, 'active');
  const [patient, provider] = await Promise.all([open(openPhone, 'ann'), open(openPhone, 'doc')]);
  await expectCall(patient, provider);
  const { ann, doc } = practice.people;
  const userOf = (phone: Page) => (phone === patient ? ann : doc).id;

  for (const phone of [patient, provider]) {
    // Switched off before the reload, so that coming back "as it was" differs from a fresh start
    // with both on.
    for (const name of ['Disable Microphone', 'Disable Video']) await pressControl(phone, name);
    await phone.reload();
    // Checks the room on the server rather than the buttons, since a page could show a muted
    // microphone and still send sound.
    await expect.poll(inRoom).toContainEqual({ userID: userOf(phone), hasAudio: false, hasVideo: false });
    // A browser plays no sound until the page has been touched.
    await videoPage(phone).click();
    for (const name of ['Enable Microphone', 'Enable Video']) await pressControl(phone, name);
    await expectCall(patient, provider);
  }
  // The server throws the patient out of the room without any press on the phone, so the page has
  // to come back by itself.
  await platform.call('POST', `/video/${visit.id}/drop`, { userID: ann.id });
  // The pattern has two entries, so it also fails if the patient is still missing or is listed
  // twice.
  await expect.poll(inRoom).toMatchObject([{ hasAudio: true }, { hasAudio: true }]);
  await expectCall(patient, provider);
});

test('a call that one device has joined goes on without the other, until it is asked to join', async ({
  platform,
  openPhone,
}) => {
  const { practice, open, inRoom } = await stageVisit(platform, 'pending');
  const [phone, provider] = await Promise.all([open(openPhone, 'ann'), open(openPhone, 'doc')]);
  // A second device of the same patient, signed in beside the phone. `watchDevices` lets the test
  // read later what this page holds.
  const tablet = await openPhone(practice, { as: practice.people.ann, prepare: watchDevices() });
  await expect(dialog(tablet, 'Ready to Join')).toBeVisible();
  // Phone, tablet and provider. The tablet has to be in the room before the phone joins, or the
  // test wouldn't show that it is left out of the call.
  await expect.poll(inRoom).toHaveLength(3);
  await joinCall(phone);
  await expectCall(phone, provider);

  // The first round looks at the tablet as the call began without it, the second after a reload
  // during the call. Both times it must go on asking and hold neither camera nor microphone.
  for (const isRestarted of [false, true]) {
    if (isRestarted) await tablet.reload();
    await expect(dialog(tablet, 'Ready to Join')).toBeVisible();
    await expect.poll(() => heldDevices(tablet)).toEqual(['wake lock']);
  }
  // Declines the question by going to the list of visits. From there "Join Now!" is the request to
  // join, and only then are the camera and the microphone taken.
  await answer(tablet, 'Ready to Join', 'Upcoming Visits');
  await shownPage(tablet, 'UpcomingVisitPage').getByRole('button', { name: 'Join Now!' }).click();
  await expect.poll(() => heldDevices(tablet)).toEqual(['audio', 'video', 'wake lock']);
});

test("a picture that was pinned in one call doesn't cover the next patient", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: { multiparty_visits_enabled: true },
    people: PEOPLE,
    visits: {
      first: { state: 'active', patient: 'ann', provider: 'doc' },
      next: { state: 'submitted', patient: 'ann', provider: 'doc' },
    },
  });
  const { first, next } = practice.visits;
  const provider = await openPhone(practice, { as: practice.people.doc, inCall: first, prepare: watchDevices() });
  const ownPicture = provider.getByTestId('selfView');
  // 120px is the small picture in a corner of the call, 390px the one that fills the width. The
  // test tells a pinned picture from a loose one by this alone.
  await expect(ownPicture).toHaveCSS('width', '120px');
  await videoPage(provider).click();
  await ownPicture.getByTestId('pinUser').click();
  await expect(ownPicture).toHaveCSS('width', '390px');
  await endCall(provider);
  await expect(shownPage(provider, 'VisitSummaryPage')).toBeVisible();

  await chooseFromMenu(provider, 'WaitingRoomPage');
  const info = await openWaitingVisit(provider, 'Ann Archer');
  await info.getByRole('button', { name: 'Start Visit' }).click();
  // Wide again while the provider waits for the next patient, so this width says nothing about the
  // pin. Only the step to "active" shows whether the pin has outlived the first call.
  await expect(ownPicture).toHaveCSS('width', '390px');
  await platform.moveVisit(next, 'active');
  await expect(ownPicture).toHaveCSS('width', '120px');
});

test('the controls fade, and the Tab key or a touch on the picture brings them back', async ({
  platform,
  openPhone,
}) => {
  const { open } = await stageVisit(platform, 'pending');
  const provider = await open(openPhone, 'doc');
  await expect(provider.getByTestId('publisherVideo')).toBeVisible();
  const controls = provider.getByTestId('callControls');
  await expect(controls).toHaveCSS('opacity', '0');

  // Tab is pressed until the focus lands on a control, so the test doesn't depend on how many
  // other stops come before.
  await expect(async () => {
    await provider.keyboard.press('Tab');
    await expect(controls.locator(':focus')).toHaveCount(1, { timeout: 100 });
  }).toPass();
  await expect(controls).toHaveCSS('opacity', '1');
  // Takes the focus off the controls altogether. They must fade again, or the touch below would
  // have nothing to bring back.
  await provider.keyboard.press('Tab');
  await provider.locator(':focus').blur();
  await expect(controls).toHaveCSS('opacity', '0');

  // They stay for two seconds only, so the watch begins before the touch.
  const element = await controls.elementHandle();
  await Promise.all([
    provider.waitForFunction((view) => view && getComputedStyle(view).opacity !== '0', element),
    videoPage(provider).click(),
  ]);
});

test('a refused camera brings the help, one that is busy lets the sound out, and a free one makes the call', async ({
  platform,
  openPhone,
}) => {
  const { open } = await stageVisit(platform, 'active');
  // Only the patient's devices are refused, and from the first load on, so the help has to appear
  // without a press.
  const [patient, provider] = await Promise.all([
    open(openPhone, 'ann', watchDevices('refused')),
    open(openPhone, 'doc'),
  ]);
  const help = dialog(patient, 'Share your camera!');
  await expect(help).toContainText('so your provider can see you');
  await help.getByRole('button', { name: 'Close' }).click();
  // Asking again while the camera is still refused has to bring the help back, even though it was
  // closed a moment ago.
  await pressControl(patient, 'Enable Video');
  await help.getByRole('button', { name: 'Close' }).click();

  // From here the camera alone fails. The provider has to hear the patient while seeing the sign
  // for no video, so a failed camera must not hold the microphone back.
  await setDeviceTrouble(patient, 'busy camera');
  await pressControl(patient, 'Enable Video');
  await expect(provider.getByTestId('noVideo')).toBeVisible();
  await expect.poll(() => hearsSomebody(provider)).toBe(true);
  await help.getByRole('button', { name: 'Close' }).click();

  // Called without a trouble, this lifts the earlier one, and the same button now makes a full
  // call.
  await setDeviceTrouble(patient);
  await pressControl(patient, 'Enable Video');
  await expectCall(patient, provider);
});

test('the notice about permissions shows only while one is missing', async ({ platform, openPhone }) => {
  const { practice, visit: inCall } = await stageVisit(platform, 'active');
  const link = 'ombrix://navigate?flow=visit&page=VideoPermissionsNoticePage';
  const { ann, doc } = practice.people;
  // Opens the same link as the patient does below, but with no permission missing. The picture has
  // to come up in place of the notice.
  const provider = await openPhone(practice, { as: doc, inCall, link });
  await expectMovingPicture(provider.getByTestId('publisherVideo'));

  const patient = await openPhone(practice, {
    as: ann,
    inCall,
    link,
    prepare: watchDevices('refused'),
  });
  const notice = shownPage(patient, 'VideoPermissionsNoticePage');
  await expect(notice).toContainText(`${practice.name} will now ask for your permission`);
  // Lifted before "OK!" is pressed, because that press makes the page ask for the devices.
  await setDeviceTrouble(patient);
  await notice.getByRole('button', { name: 'OK!' }).click();
  await expectMovingPicture(patient.getByTestId('subscriberVideo'));
});

test("a guarantor holds a dependent's visit as its patient would", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ...PEOPLE, kid: { guarantor: 'ann' } },
    visits: { visit: { state: 'active', patient: 'kid', provider: 'doc' } },
  });
  const inCall = practice.visits.visit;
  const provider = await openPhone(practice, { as: practice.people.doc, inCall, prepare: watchDevices() });
  // Opened without `as` or `inCall`: the guarantor signs in by hand, and the call of the dependent
  // has to find her from there.
  const guarantor = await openPhone(practice, { prepare: watchDevices() });
  await signIn(guarantor, practice.people.ann);
  await joinCall(guarantor);
  await expectCall(guarantor, provider);

  // Sound goes first and is checked alone, then the picture, so that each control is seen to stop
  // its own part.
  await pressControl(guarantor, 'Disable Microphone');
  await expect.poll(() => hearsSomebody(provider)).toBe(false);
  await pressControl(guarantor, 'Disable Video');
  await expect(provider.getByTestId('noVideo')).toBeVisible();
  // Pressed while the picture is off. The list has to match exactly, so a camera held twice or a
  // microphone lost on the way would show.
  await pressControl(guarantor, 'Flip Camera');
  await expect.poll(() => heldDevices(guarantor)).toEqual(['audio', 'video', 'wake lock']);

  await pressControl(guarantor, 'End Call');
  // "No" keeps the call going, which `endCall` then ends in earnest. The provider presses nothing
  // and still has to reach the summary.
  await answer(guarantor, 'connection with your provider', 'No');
  await endCall(guarantor);
  await expect(shownPage(guarantor, 'VisitSurveyPage')).toBeVisible();
  await expect(shownPage(provider, 'VisitSummaryPage')).toBeVisible();
  await expectDevicesReleased(guarantor, provider);
});

test('hanging up works without a network, and so does the end of a session', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, open } = await stageVisit(platform, 'active');
  const [patient, provider] = await Promise.all([open(openPhone, 'ann'), open(openPhone, 'doc')]);
  await expectCall(patient, provider);

  provokes(/transition\/end/);
  // Drops five answers in a row, so that a request sent again fails as well.
  await practice.failNext('PUT /transition/end', { answer: 'drop', times: 5 });
  await endCall(provider);
  // The provider leaves the call although the server never took the end of the visit. The failure
  // is told on the summary page, and "No" there also clears the alert.
  await expect(shownPage(provider, 'VisitSummaryPage')).toBeVisible();
  await expect(provider.getByRole('alert')).toBeVisible();
  await answer(provider, 'could not be ended', 'No');
  await expect(provider.getByRole('alert')).toHaveCount(0);

  const { ann } = practice.people;
  // Ends the patient's session from the server in the middle of her call. Signing out has to free
  // her camera and microphone as hanging up does.
  await platform.push(ann.channel, 'userSignOut', { user_id: ann.id });
  await expect(shownPage(patient, 'LoginPage')).toBeVisible();
  await expectDevicesReleased(patient, provider);
});

test('a provider who hangs up offline reads that the visit is still open, and ends it once online', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { open, storedVisit } = await stageVisit(platform, 'active');
  const provider = await open(openPhone, 'doc');
  await expect(provider.getByTestId('publisherVideo')).toBeVisible();
  const question = 'Your visit with Ann Archer could not be ended';

  provokes(/ERR_INTERNET_DISCONNECTED/);
  await provider.context().setOffline(true);
  await endCall(provider);
  // The picture and the devices go at once, without waiting for a server that can't be reached.
  await expect(videoPage(provider)).toHaveCount(0);
  await expectDevicesReleased(provider);
  // Keeps the very element of the first question. "Yes" fails offline and brings a second question
  // with the same words, so a locator couldn't tell whether the old one had closed or the new one
  // had come.
  const firstQuestion = await dialog(provider, question).elementHandle();
  await answer(provider, question, 'Yes');
  await firstQuestion?.waitForElementState('hidden');
  await expect(dialog(provider, question)).toBeVisible();
  await expect(provider.getByRole('alert')).toContainText(UNREACHABLE);

  await provider.context().setOffline(false);
  await answer(provider, question, 'Yes');
  // A list with one entry asks for exactly one toast, so a leftover from the failed attempts would
  // fail here.
  await expect(provider.getByTestId('toast')).toHaveText(['Your visit with Ann Archer has ended.']);
  await expect(dialog(provider, question)).toHaveCount(0);
  expect((await storedVisit())?.state).toBe('completed');
});
