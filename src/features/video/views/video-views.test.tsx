import { screen, userEvent } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { APIError } from '#/api/api-error';
import type { VideoEventName, VideoEventPayloads } from '#/features/video/video-session-manager/video-event-types';
import { replaceFacility } from '#/phone/facility';
import { video } from '#/phone/video/video';
import { mediaAccessDenied } from '#/phone/video/video-types';
import { pass } from '#/testing/fake-time';
import { installMemoryVideo, type MemoryVideo } from '#/testing/memory-video';
import { renderComponent } from '#/testing/render';
import { createStandInApplication, type StandInApplication } from '#/testing/stand-in-application';
import { VideoPublisherView } from './video-publisher-view';
import { VideoSessionView } from './video-session-view';
import { VideoSubscriberView } from './video-subscriber-view';

const [PATIENT, PROVIDER, GUEST, VISIT, OTHER_VISIT] = [1, 2, 3, 70, 71];
const visits = [VISIT, OTHER_VISIT].map((id) => ({ id, patient_id: PATIENT, preferred_physician_id: PROVIDER }));
const users = [{ id: PATIENT }, { id: PROVIDER }, { id: GUEST, email: 'guest@example.test', phone_cell: '2025550134' }];
const state = { data: { users, visits, session: { currentUserID: PATIENT, visit: { visitID: VISIT } } } };

const NOTHING_NEW = { addresses: [], users: [], phi: [], pharmacies: [], visits: [] };

let room: MemoryVideo;
let app: StandInApplication;
const fetchSession = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  room = installMemoryVideo(PATIENT);
  app = createStandInApplication();
  fetchSession
    .mockReset()
    .mockImplementation(async ({ visitID }) => ({ session: `room-${visitID}`, token: 'a-token' }));
  jest.spyOn(app.api.ombrixAPI, 'getVisitTokBoxInfo').mockImplementation(fetchSession);
  jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue(NOTHING_NEW);
});

afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

const shown = (testID: string) => screen.queryAllByTestId(testID, { includeHiddenElements: true }).length;

async function enterCall(views?: ReactElement, currentUserID = PATIENT) {
  const session = { ...state.data.session, currentUserID };
  const options = { app, state: { data: { ...state.data, session } } };
  const result = renderComponent(<VideoSessionView>{views}</VideoSessionView>, options);
  await pass(100);
  return result;
}

function record<Name extends VideoEventName>(name: Name) {
  const events: VideoEventPayloads[Name][] = [];
  app.on(name, (...[event]) => events.push(event as VideoEventPayloads[Name]));
  return events;
}

describe('the session', () => {
  test('is fetched again with growing pauses until it comes', async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    for (let failure = 0; failure < 3; failure++) fetchSession.mockRejectedValueOnce(new Error('Offline'));
    await enterCall();

    const calls = [];
    for (let second = 0; second < 9; second++) {
      calls.push(fetchSession.mock.calls.length);
      await pass(1000);
    }
    expect(calls).toEqual([1, 2, 2, 3, 3, 3, 3, 4, 4]);
    expect(room.connectedWith).toMatchObject({ sessionId: 'room-70', token: 'a-token' });
  });

  test('of a legacy visit uses the legacy key', async () => {
    fetchSession.mockResolvedValue({ session: 'room', token: 'a-token', legacy_video: true });
    await enterCall();
    expect(room.connectedWith?.apiKey).toBe(app.getConfigManager().getConfig().services?.OpenTok.apiKeyLegacy);
  });

  test('is left at once for another visit, and a late answer for an earlier visit is dropped', async () => {
    const { updateStore } = await enterCall(<VideoPublisherView />);
    let answerLate = (_info: object) => {};
    fetchSession.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));

    await updateStore({ data: { session: { visit: { visitID: OTHER_VISIT } } } });
    await pass(100);
    expect([room.connectedWith, room.publishing]).toEqual([undefined, undefined]);

    await updateStore({ data: { session: { visit: { visitID: VISIT } } } });
    await pass(100);
    answerLate({ session: 'room-71', token: 'late' });
    await pass(100);
    expect(room.connectedWith?.sessionId).toBe('room-70');
  });

  test.each([
    ['networkDisconnected', PATIENT, true],
    ['forceDisconnected', PATIENT, true],
    ['forceDisconnected', PROVIDER, true],
    ['networkDisconnected', GUEST, true],
    ['forceDisconnected', GUEST, false],
  ] as const)('ended as %s releases the camera of user %i; joined again: %s', async (reason, userID, rejoins) => {
    const ends = record('videoPublisherStreamDestroyed');
    await enterCall(<VideoPublisherView />, userID);
    room.disconnect(reason);
    expect(room.publishing).toBeUndefined();
    expect(ends).toMatchObject([{ reason, stream: { userID } }]);

    await pass(1000);
    await pass(100);
    expect(Boolean(room.publishing)).toBe(rejoins);
  });

  test('turns a guest away when the server refuses them, and not while it is busy or out of reach', async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    const refusal = new APIError('Forbidden', { response: { status: 403, body: {} } });
    const isBusy = new APIError('Too many requests', { response: { status: 429, body: {} } });
    for (const failure of [isBusy, new Error('Offline'), refusal]) fetchSession.mockRejectedValueOnce(failure);
    const ends = record('videoSessionDisconnected');
    await enterCall(undefined, GUEST);
    await pass(1000);
    expect(ends).toEqual([]);
    await pass(2000);
    expect(ends).toMatchObject([{ session: { reason: 'forceDisconnected' } }]);
  });

  test('is closed to the guest of a quick visit during a hold, and opens at once after it', async () => {
    const { updateStore } = await enterCall();
    const user = { id: PATIENT, role: 'patient', guest: true };
    const moveTo = async (visitState: string) => {
      await updateStore({ data: { users: [user], visits: [{ id: VISIT, kind: 'quick', state: visitState }] } });
      await pass(100);
    };
    await moveTo('active');
    room.disconnect('forceDisconnected');
    await moveTo('pending');
    fetchSession.mockClear();
    await pass(60_000);
    expect([fetchSession.mock.calls, room.connectedWith]).toEqual([[], undefined]);
    await moveTo('active');
    expect(room.connectedWith).toBeDefined();
  });

  test('leaves nothing behind when the views go', async () => {
    const { unmount } = await enterCall(<VideoPublisherView />);
    const provider = room.join(PROVIDER);
    expect(app.videoSessionManagerGetStreams(VISIT)).toHaveLength(2);

    unmount();
    expect([room.connectedWith, room.publishing, provider.reception()]).toEqual([undefined, undefined, undefined]);
    expect(app.videoSessionManagerGetStreams()).toEqual([]);
    expect(app.videoSessionManagerGetVideoSessionByVisit(VISIT)).toBeUndefined();
  });

  const grantSlowly = () => new Promise<void>((resolve) => setTimeout(resolve, 1500));
  test.each([
    ['granted at once', async () => {}, false, [true]],
    ['granted slowly', grantSlowly, false, [false, true]],
    ['granted slowly, by a question over the app', grantSlowly, true, [true]],
    ['refused', () => Promise.reject(mediaAccessDenied()), true, [false]],
    ['failing otherwise', () => Promise.reject(new Error('No camera')), false, []],
  ])('reports media access %s, and connects', async (_name, requestMediaAccess, coversAppWithQuestion, expected) => {
    replaceFacility(video, { requestMediaAccess, coversAppWithQuestion });
    const reports = record('videoSessionMediaPermissionsChanged');
    await enterCall();
    await pass(2000);
    expect(reports.map(({ value }) => value)).toEqual(expected);
    expect(room.connectedWith).toBeDefined();
  });

  test('learns of access that was given in the settings as the app comes back', async () => {
    // After camera and microphone comes a question about headsets, whose answer brings the app to the front once more.
    const askAboutHeadsets = () => new Promise<void>((resolve) => setTimeout(resolve, 150));
    const requestMediaAccess = jest.fn(askAboutHeadsets).mockRejectedValueOnce(mediaAccessDenied());
    let isGiven = false;
    replaceFacility(video, { requestMediaAccess, hasMediaAccess: async () => isGiven });
    const reports = record('videoSessionMediaPermissionsChanged');
    await enterCall();
    for (isGiven of [false, true, true]) {
      app.emit('cameToFront');
      await pass(100);
    }
    await pass(100);
    expect(reports.map(({ value }) => value)).toEqual([false, true]);
    expect(requestMediaAccess).toHaveBeenCalledTimes(2);
  });
});

describe('signals', () => {
  const envelope = (eventName: string, initiatorUser = PROVIDER) => ({
    eventName,
    initiatorUser,
    data: { initiatorUser },
  });
  const MUTE = 'moderatorUpdateAttendeeProperty';
  const REMOVE = 'moderatorCloseAttendeeConnection';

  test.each([
    ['a mute from the provider', PROVIDER, MUTE, envelope(MUTE), true],
    ['an ordinary signal from a guest', GUEST, 'wave', envelope('wave', GUEST), true],
    ["a guest's mute in the provider's name", GUEST, MUTE, envelope(MUTE), false],
    ["a guest's removal", GUEST, `signal:${REMOVE}`, envelope('wave'), false],
    ["a guest's removal under a harmless type", GUEST, 'wave', envelope(REMOVE), false],
    ["a guest's end of a phone call", GUEST, 'sipCallStopped', envelope('sipCallStopped'), false],
    ['differing initiators', PROVIDER, MUTE, { ...envelope(MUTE), data: {} }, false],
    ['a text that is no JSON', PROVIDER, MUTE, 'mute', false],
  ])('%s', async (_name, sender, type, payload, isDelivered) => {
    jest.spyOn(console, 'warn').mockImplementation(() => {});
    const signals = record('videoSessionSignal');
    await enterCall();
    room.join(sender).signal(type, payload);
    expect(signals).toMatchObject(isDelivered ? [{ eventName: type, data: payload, from: { userID: sender } }] : []);
  });

  test('are wrapped, and come back to their sender', async () => {
    const signals = record('videoSessionSignal');
    await enterCall();
    const data = { initiatorUser: PATIENT, value: true };
    app.videoSessionManagerSendSignal(app.videoSessionManagerGetVideoSessionByVisit(VISIT), 'wave', data);
    expect(signals.map((signal) => signal.data)).toEqual([{ eventName: 'wave', initiatorUser: PATIENT, data }]);
  });
});

describe('the views', () => {
  test('receive every stream but those of the own user, before anything shows it', async () => {
    await enterCall();
    expect(room.join(PROVIDER).reception()).toMatchObject({ audioVolume: 100 });
    expect(room.join(PATIENT).reception()).toBeUndefined();
  });

  test.each([
    [{ muteAudio: true }, { publishAudio: false, publishVideo: true }],
    [{ moderatorMuteAudio: true }, { publishAudio: false, publishVideo: true }],
    [{ muteVideo: true }, { publishAudio: true, publishVideo: false }],
    [{ sipActive: true }, { publishAudio: false, publishVideo: false }],
    [{ videoSourceDirection: 'back' }, { publishAudio: true, publishVideo: true, cameraPosition: 'back' }],
  ])('publish by the attendee record %j', async (flags, expected) => {
    const { updateStore } = await enterCall(<VideoPublisherView />);
    const attendee = { id: `patient:${VISIT}`, user_id: PATIENT, visit_id: VISIT, ...flags };
    await updateStore({ data: { visit_attendees: [attendee] } });
    expect(room.publishing).toMatchObject(expected);
    expect([shown('mutedBadge'), shown('noVideo')]).toEqual([+!expected.publishAudio, +!expected.publishVideo]);
  });

  test("follow the other side's camera and microphone", async () => {
    await enterCall(<VideoSubscriberView userID={PROVIDER} fullScreen />);
    const look = () => ['subscriberVideo', 'noVideo', 'mutedBadge'].filter(shown);
    expect(look()).toEqual(['noVideo']);

    const provider = room.join(PROVIDER, { hasAudio: false });
    expect(look()).toEqual(['subscriberVideo', 'mutedBadge']);
    provider.change({ hasAudio: true, hasVideo: false });
    expect(look()).toEqual(['subscriberVideo', 'noVideo']);
    expect(provider.reception()?.audioVolume).toBe(100);
    provider.leave();
    expect(look()).toEqual(['noVideo']);
  });

  test('move the picture to a silent preview while the side bar is open, and keep the sound', async () => {
    const { updateStore } = await enterCall(
      <>
        <VideoSubscriberView userID={PROVIDER} fullScreen />
        <VideoSubscriberView userID={PROVIDER} audioVolume={0} testID="preview" />
      </>,
    );
    const provider = room.join(PROVIDER);
    expect(screen.getByTestId('preview')).not.toContainElement(screen.getByTestId('subscriberVideo'));

    await updateStore({ ui: { sideBarIsOpen: true } });
    expect(screen.getByTestId('preview')).toContainElement(screen.getByTestId('subscriberVideo'));
    expect(provider.reception()?.audioVolume).toBe(100);
  });

  test('show a phone participant by the last four digits, without badge or pin', async () => {
    await enterCall(<VideoSubscriberView userID={GUEST} fullScreen showPin />);
    room.join(GUEST, { data: 'sip=true', hasAudio: false, hasVideo: false });
    expect(screen.getByText('(XXX) XXX-0134')).toBeOnTheScreen();
    expect([shown('mutedBadge'), screen.queryByRole('button')]).toEqual([0, null]);
  });

  test('pin and unpin their user', async () => {
    const { store } = await enterCall(<VideoSubscriberView userID={PROVIDER} fullScreen showPin />);
    for (const pinned of [PROVIDER, null]) {
      await userEvent.press(screen.getByRole('button'));
      await pass(10);
      expect(store.selectors.getCurrentVisitVideoSessionPinnedUserID(store.getState())).toBe(pinned);
    }
  });

  test('mark their own user as talking until a second of quiet has passed', async () => {
    await enterCall(<VideoSubscriberView userID={PROVIDER} fullScreen showAudioLevel showTalking />);
    const provider = room.join(PROVIDER);
    const steps = [
      [0, 0.9, 0],
      [500, 0.19, 0],
      [0, 0.2, 1],
      [999, 0, 1],
      [1, 0, 0],
      [499, 0.9, 0],
      [1, 0.9, 1],
    ] as const;
    for (const [pause, audioLevel, borders] of steps) {
      await pass(pause);
      provider.report('audioLevel', { audioLevel });
      expect(shown('talkingBorder')).toBe(borders);
    }
  });

  test('announce the active speaker, also after a loud speaker of an earlier connection', async () => {
    const changes = record('videoSessionTalkingStreamChanged');
    await enterCall(
      <>
        <VideoPublisherView />
        <VideoSubscriberView userID={PROVIDER} fullScreen />
      </>,
    );
    const provider = room.join(PROVIDER);
    room.speak(0.065);
    await pass(300);
    provider.report('audioLevel', { audioLevel: 0.9 });
    expect(changes).toMatchObject([{ stream: { userID: PATIENT }, _stream: undefined }]);

    await pass(300);
    provider.report('audioLevel', { audioLevel: 0.9 });
    expect(changes[1]).toMatchObject({ stream: { userID: PROVIDER }, _stream: { userID: PATIENT } });

    room.disconnect('networkDisconnected');
    await pass(1000);
    await pass(100);
    room.speak(0.1);
    expect(changes[2]).toMatchObject({ stream: { userID: PATIENT } });
  });
});
