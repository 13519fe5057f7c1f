import { inspect } from 'node:util';
import { act, screen, userEvent } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { APIError } from '#/api/api-error';
import type { VisitRecord } from '#/core/records/visit';
import { STORED_KEYS } from '#/core/stored-keys';
import { replaceFacility } from '#/phone/facility';
import { wakeLock } from '#/phone/screen/wake-lock';
import { storage } from '#/phone/storage/storage';
import type { StoreDataPayload } from '#/store/data-store';
import { pass } from '#/testing/fake-time';
import { installMemoryVideo } from '#/testing/memory-video';
import { renderWithModals } from '#/testing/render-with-modals';
import { createStandInApplication } from '#/testing/stand-in-application';
import { DISMISSAL } from '#/ui/toolkit/dialogs/modal/modal-result';
import { noteJoinedCall } from '#/ui/visits/joined-call';
import { VideoChatOpenTok } from './opentok/video-chat-opentok';

const [PATIENT, PROVIDER, GUEST, COLLEAGUE, VISIT, VISIT_TYPE] = [1, 2, 3, 4, 70, 80];
const person = (id: number, role: string, full_name: string) => ({ id, role, full_name, email: `${id}@example.test` });
const USERS = [
  { ...person(PATIENT, 'patient', 'Ann Archer'), vault_access_token: 'secret-token' },
  person(PROVIDER, 'physician', 'Dana Reyes'),
  { ...person(GUEST, 'attendee', 'attendee 3'), phone_cell: '2025550134' },
  person(COLLEAGUE, 'physician', 'Omar Haddad'),
];
const CHILD = { ...person(9, 'patient', 'Kit Archer'), is_dependent: true, creator_user_id: PATIENT };
const ROUTES = [
  'updateVisitState',
  'completeQuickVisit',
  'removeVisitAttendee',
  'allowVisitAttendee',
  'startSIPCall',
] as const;
const QUICK = { kind: 'quick', patient_id: null };

let log: jest.SpyInstance;
beforeEach(() => {
  jest.useFakeTimers();
  log = jest.spyOn(console, 'log').mockImplementation(() => {});
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

const isShown = (text: RegExp) => screen.queryByText(text) !== null;
async function press(name: string) {
  await userEvent.press(screen.getByRole('button', { name }));
  await pass(500);
}

/** The session's credentials, the session and the publisher come one after the other. */
async function connect() {
  for (let step = 0; step < 3; step++) await pass(100);
}

async function enterVisit(
  userID: number,
  fields: Partial<VisitRecord>,
  data: StoreDataPayload = {},
  { hasJoined = true } = {},
) {
  const app = createStandInApplication();
  const api = app.api.ombrixAPI;
  const requests: [string, unknown][] = [];
  for (const route of ROUTES) {
    jest.spyOn(api, route).mockImplementation(async (args) => void requests.push([route, args]) as never);
  }
  jest.spyOn(api, 'logVisitEvent').mockResolvedValue({});
  jest.spyOn(api, 'getVisit').mockRejectedValue(new Error('Not asked for here'));
  jest.spyOn(api, 'getQuickVisitInitial').mockResolvedValue({ id: VISIT, channel: 'quick-channel' });
  jest.spyOn(api, 'getVisitTokBoxInfo').mockResolvedValue({ session: 'room', token: 'secret-token' });

  const visit = { id: VISIT, obfuscated_id: 'abc', patient_id: PATIENT, preferred_physician_id: PROVIDER, ...fields };
  const sessionVisit = { visitID: VISIT, visitTypeID: VISIT_TYPE, video: { joinedVisitID: hasJoined ? VISIT : null } };
  const session = { currentUserID: userID, masterUserID: userID, visit: sessionVisit };
  const channels = [{ id: 1, user_id: userID, kind: 'sms', is_active: true }];
  const state = { data: { users: USERS, visits: [visit], channels, session, ...data } };
  const room = installMemoryVideo(userID);
  const host = { onCompleteVisit: jest.fn(), onRequeueVisit: jest.fn() };
  const view = renderWithModals(<VideoChatOpenTok {...host} />, { app, state });
  await connect();

  async function changeVisit(changes: Partial<VisitRecord>) {
    // Whoever is in the call has joined it anew after each wait.
    const joins = hasJoined && changes.state === 'active';
    const joinedNow = joins ? { visit: { video: { joinedVisitID: VISIT } } } : undefined;
    await view.updateStore({ data: { session: joinedNow, visits: [{ id: VISIT, ...changes }] } });
    await pass(500);
  }
  return { ...view, host, room, requests, changeVisit };
}

test('the guest of a quick visit waits, is let in, is put on hold and is told of the end', async () => {
  const { changeVisit, requests, room } = await enterVisit(PATIENT, { ...QUICK, state: 'submitted' });
  await pass(1000);
  expect(isShown(/automatically be placed in the visit/)).toBe(true);

  await changeVisit({ state: 'active' });
  expect(isShown(/Leave Visit/)).toBe(false);
  await press('Disable Microphone');
  expect(room.publishing?.publishAudio).toBe(false);

  await changeVisit({ state: 'pending' });
  expect(isShown(/has put you on hold/)).toBe(true);
  await changeVisit({ state: 'completed' });
  expect(isShown(/has ended this visit/)).toBe(true);
  expect([requests, room.publishing, room.connectedWith]).toEqual([[], undefined, undefined]);
});

test('each waiting guest of a quick visit has a prompt until they are answered, also in the call', async () => {
  const { app, changeVisit, stack } = await enterVisit(PROVIDER, { ...QUICK, state: 'submitted' });
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const permit = jest.spyOn(app.api.ombrixAPI, 'permitAttendee').mockResolvedValue({});
  const deny = jest.spyOn(app.api.ombrixAPI, 'denyAttendee').mockResolvedValue({});
  expect(isShown(/Waiting for Attendee/)).toBe(true);
  const [gus, eve] = [
    { id: 11, full_name: 'Gus Lee' },
    { id: 12, full_name: 'Eve Moss' },
  ];
  await changeVisit({ dynamic_data: { attendees: { waiting_to_join: [gus, eve] } } });
  expect(isShown(/Eve Moss/)).toBe(true);
  await press('Allow');
  expect(permit).toHaveBeenCalledWith({ visitID: VISIT, attendeeID: eve.id });
  expect([isShown(/Gus Lee/), stack.getModals().length]).toEqual([true, 1]);

  act(() => stack.popAllModals());
  for (let step = 0; step < 3; step++) await pass(500);
  await press('Decline');
  expect(deny).toHaveBeenCalledWith({ visitID: VISIT, attendeeID: gus.id });
  expect(stack.getModals()).toEqual([]);

  await changeVisit({ dynamic_data: { attendees: { waiting_to_join: [gus], permitted: [eve.id] } } });
  expect(isShown(/Gus Lee/)).toBe(true);
  await changeVisit({ dynamic_data: { attendees: { waiting_to_join: [], permitted: [eve.id] } } });
  expect(stack.getModals()).toEqual([]);
});

test('a guest who has just arrived is not on hold, and leaves the device signed out', async () => {
  const { app } = await enterVisit(PATIENT, { ...QUICK, state: 'pending' }, { users: [{ id: PATIENT, guest: true }] });
  jest.spyOn(console, 'info').mockImplementation(() => {});
  await pass(1000);
  expect([isShown(/put you on hold/), isShown(/automatically be placed in the visit/)]).toEqual([false, true]);
  await press('Leave Visit');
  expect(app.logout).toHaveBeenCalledTimes(1);
});

test('a refused admission leaves the prompt for another try, and the microphone closed', async () => {
  const dynamic_data = { attendees: { waiting_to_join: [{ id: PATIENT }] } };
  const { app, room, stack } = await enterVisit(PROVIDER, { ...QUICK, state: 'submitted', dynamic_data });
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const slowRefusal = () => new Promise<never>((_resolve, reject) => setTimeout(reject, 2000, new Error('Refused')));
  jest.spyOn(app.api.ombrixAPI, 'permitAttendee').mockImplementationOnce(slowRefusal).mockResolvedValue({});
  await press('Allow');
  expect(room.publishing?.publishAudio).toBe(false);

  await pass(2000);
  await press('Allow');
  expect([room.publishing?.publishAudio, stack.getModals()]).toEqual([true, []]);
});

test.each<[string, Partial<VisitRecord>[]]>([
  ['at once', [{ state: 'submitted', preferred_physician_id: COLLEAGUE }]],
  ['after the requeue', [{ state: 'submitted' }, { preferred_physician_id: COLLEAGUE }]],
  ['before the requeue', [{ preferred_physician_id: COLLEAGUE }, { state: 'submitted' }]],
])('a patient whose provider changes %s is told so once', async (_name, changes) => {
  const { changeVisit, stack } = await enterVisit(PATIENT, { state: 'active' });
  for (const change of changes) await changeVisit(change);
  expect([isShown(/You have been assigned to/), stack.getModals().length]).toEqual([true, 1]);
  expect(inspect(log.mock.calls, { depth: null })).not.toMatch(/secret-token|Archer/);
});

test('sound flows neither way outside the active state, whatever the other side sends', async () => {
  const { changeVisit, room } = await enterVisit(PATIENT, { state: 'pending' });
  const provider = room.join(PROVIDER);
  const flows = () => [room.publishing?.publishAudio, provider.reception()?.subscribeToAudio];
  expect(flows()).toEqual([false, false]);
  await changeVisit({ state: 'active' });
  expect(flows()).toEqual([true, true]);
  await changeVisit({ state: 'submitted' });
  expect(flows()).toEqual([false, false]);
});

test("the patient's picture is withheld outside the active state", async () => {
  const { changeVisit, room } = await enterVisit(PATIENT, { state: 'submitted' });
  const withheld = [room.publishing?.withholdVideo];
  for (const state of ['pending', 'active', 'submitted']) {
    await changeVisit({ state });
    withheld.push(room.publishing?.withholdVideo);
  }
  expect(withheld).toEqual([true, true, false, true]);
});

test.each([
  ['patient', PATIENT, 'pending', true],
  ['provider', PROVIDER, 'pending', false],
  ['provider', PROVIDER, 'active', false],
])(
  "a %s's second device (user %i, %s) joins the running call only at a press",
  async (_role, userID, state, isReady) => {
    const { changeVisit, room } = await enterVisit(userID, { state }, {}, { hasJoined: false });
    expect(room.publishing !== undefined).toBe(isReady);
    await changeVisit({ state: 'active' });
    await pass(500);
    expect([room.connectedWith, room.publishing, isShown(/Ready to Join/)]).toEqual([undefined, undefined, true]);
    await press('Join Now!');
    await connect();
    expect([room.publishing?.publishAudio, isShown(/Ready to Join/)]).toEqual([true, false]);
  },
);

test.each(['pending', 'active'])(
  "a provider's second device has a way out of a call that is %s, which goes on",
  async (state) => {
    const { app, requests } = await enterVisit(PROVIDER, { state }, {}, { hasJoined: false });
    await press('Back to Waiting Room');
    expect(app.navigation.navigateTo).toHaveBeenCalledWith({ flow: 'providerHome', reset: true });
    expect([requests, isShown(/Ready to Join/)]).toEqual([[], false]);
  },
);

test('a provider who restarts in the middle of a start can still call the patient', async () => {
  const { app, requests } = await enterVisit(PROVIDER, { state: 'confirmed' });
  jest.spyOn(app.api.ombrixAPI, 'updateVisitState').mockImplementation(async (args) => {
    requests.push(['updateVisitState', args]);
    return 'pending';
  });
  await press('Start Visit');
  expect(requests).toEqual([['updateVisitState', { visitID: VISIT, state: 'initiate' }]]);
  expect(screen.getByRole('button', { name: 'Requeue Visit' })).toBeTruthy();
});

test.each<[string, Partial<VisitRecord>]>([
  ['requeued', { state: 'submitted' }],
  ['reassigned', { preferred_physician_id: COLLEAGUE }],
])("a call that is %s from another phone ends on all of its provider's devices", async (_how, change) => {
  for (const hasJoined of [true, false]) {
    const { changeVisit, host, room, unmount } = await enterVisit(PROVIDER, { state: 'active' }, {}, { hasJoined });
    await changeVisit(change);
    await connect();
    expect([room.connectedWith, room.publishing, host.onRequeueVisit.mock.calls]).toEqual([
      undefined,
      undefined,
      [[true]],
    ]);
    unmount();
  }
});

test.each([
  ['goes on with it, as silent as before', '2030-01-01T10:00:00.000Z', 1],
  ['asks before it joins a later one', '2030-01-01T10:20:00.000Z', 0],
])('after a restart, a device that was in the call %s', async (_how, started_at, connections) => {
  const note = { joinedVisitID: VISIT, callStart: '2030-01-01T10:00:00Z', visitID: VISIT, muteAudio: true };
  await storage.setItem(STORED_KEYS.joinedCall, JSON.stringify(note));
  const visit = { state: 'active', started_at };
  const { room, changeVisit, stack } = await enterVisit(PATIENT, visit, {}, { hasJoined: false });
  const publishing = connections ? { publishAudio: false, publishVideo: true } : undefined;
  expect(room.publishing).toEqual(publishing && expect.objectContaining(publishing));
  expect(stack.getModals()).toHaveLength(1 - connections);
  if (!connections) return;
  await press('Enable Microphone');
  await changeVisit({ state: 'submitted' });
  expect(await storage.getItem(STORED_KEYS.joinedCall)).toBeNull();
});

test("a provider's device that missed a hold doesn't wait in the room for the next call", async () => {
  const { room, store, changeVisit } = await enterVisit(PROVIDER, { state: 'active' });
  void noteJoinedCall(store, VISIT, '2030-01-01T10:00:00Z');
  expect(room.publishing).toBeTruthy();
  await changeVisit({ state: 'pending' });
  expect(room.publishing).toBeUndefined();
});

test('a device learns when its call began, though the first answers are lost', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { app } = await enterVisit(PATIENT, { state: 'active' }, {}, { hasJoined: false });
  const visit = { id: VISIT, state: 'active', started_at: '2030-01-01T10:00:00.000Z' };
  const getVisit = jest.spyOn(app.api.ombrixAPI, 'getVisit');
  getVisit.mockRejectedValueOnce(new APIError('', { response: { status: 503 } }));
  getVisit.mockResolvedValue({ visits: [visit], visit } as never);
  void noteJoinedCall(app.store, VISIT);
  for (let step = 0; step < 3; step++) await pass(500);
  expect(await storage.getItem(STORED_KEYS.joinedCall)).toContain(visit.started_at);
});

test('the join prompt comes back after the back button', async () => {
  const { stack, changeVisit } = await enterVisit(PATIENT, { state: 'pending' });
  act(() => stack.popAllModals());
  await pass(500);
  await pass(500);
  expect(stack.getModals()).toHaveLength(1);
  await changeVisit({ state: 'active' });
  await pass(1000);
  expect(stack.getModals()).toEqual([]);
});

test.each([0, DISMISSAL.result])(
  'a provider who leaves an open visit at that, by %i, reads no more of it',
  async (result) => {
    const { app } = await enterVisit(PROVIDER, { state: 'active' });
    jest
      .spyOn(app.api.ombrixAPI, 'updateVisitState')
      .mockRejectedValue(new APIError('', { response: { status: 500 } }));
    await press('End Call');
    await press('Yes');
    expect([app.confirms.length, app.toasts.length]).toEqual([1, 1]);
    await app.confirms[0]?.onClose?.({ result });
    expect(app.toasts).toEqual([]);
  },
);

test('a long wait for a scheduled visit offers another time, again after each "I\'ll wait"', async () => {
  const visit_types = [{ id: VISIT_TYPE, timing_reschedule_prompt_interval_seconds: 300 }];
  const visit = { state: 'submitted', scheduled_at: '2030-01-01T10:00:00Z', visit_type_id: VISIT_TYPE };
  const { changeVisit } = await enterVisit(PATIENT, visit, { visit_types });
  const isOffered = () => isShown(/like to reschedule/);
  await pass(298_000);
  await changeVisit({ attachments: [] });
  expect(isOffered()).toBe(false);
  await pass(2000);
  await press("I'll wait");
  await pass(300_000);
  expect(isOffered()).toBe(true);

  await press("I'll wait");
  await changeVisit({ state: 'active' });
  await pass(300_000);
  expect(isOffered()).toBe(false);
});

test.each(['unscheduled', 'scheduled'])(
  'a guest may come before the patient, has no say in the time, and goes when the visit is %s',
  async (state) => {
    const visit_types = [{ id: VISIT_TYPE, timing_reschedule_prompt_interval_seconds: 1 }];
    const visit = { state: 'impending', scheduled_at: '2030-01-01T10:00:00Z', visit_type_id: VISIT_TYPE };
    const { changeVisit, requests, host } = await enterVisit(GUEST, visit, { visit_types });
    expect(isShown(/Waiting for Ann Archer/)).toBe(true);

    await changeVisit({ state: 'submitted' });
    await pass(5000);
    expect(isShown(/like to reschedule/)).toBe(false);

    await changeVisit({ state });
    expect(host.onCompleteVisit).toHaveBeenCalledWith(true);
    expect(requests).toEqual([['removeVisitAttendee', { visitID: VISIT, attendeeID: GUEST }]]);
  },
);

test('a guest who is a patient elsewhere is not asked to start the visit, and can leave the wait', async () => {
  const BOB = 5;
  const users = [...USERS, person(BOB, 'patient', 'Bob Brook')];
  const { stack, requests } = await enterVisit(BOB, { state: 'pending' }, { users });
  expect(stack.getModals()).toEqual([]);
  await press('Cancel');
  expect(requests).toEqual([['removeVisitAttendee', { visitID: VISIT, attendeeID: BOB }]]);
});

test('a request for access is asked again after a transition closed it, and when another device makes it', async () => {
  const request = { id: 9, user_id: GUEST, visit_id: VISIT, status: 'waiting_for_permission' as const };
  const { changeVisit, requests, updateStore } = await enterVisit(
    PATIENT,
    { state: 'active' },
    { visit_attendees: [{ ...request, user_agent: 'tablet' }] },
  );
  const isAsked = () => isShown(/\(XXX\) XXX-0134 would like access/);
  await pass(3500);
  expect(isAsked()).toBe(true);
  await changeVisit({ state: 'submitted' });
  expect(isAsked()).toBe(false);

  await pass(4000);
  await updateStore({ data: { visit_attendees: [{ id: 9, user_agent: 'phone' }] } });
  expect(isAsked()).toBe(false);
  await pass(4000);
  await press('Allow');
  await pass(4000);
  expect(isAsked()).toBe(false);
  expect(requests).toEqual([['allowVisitAttendee', { visitID: VISIT, attendeeID: 9, attendeeAgent: 'phone' }]]);
});

describe('moderation', () => {
  const envelope = (eventName: string, data: object) =>
    [eventName, { eventName, initiatorUser: PROVIDER, data: { initiatorUser: PROVIDER, ...data } }] as const;

  test.each([
    ['the provider', PROVIDER, 'muteAudio', true],
    ["a guest in the provider's name", GUEST, 'muteAudio', false],
    ['the provider, for another property', PROVIDER, 'muteVideo', false],
  ])('a mute from %s', async (_name, sender, property, isMuted) => {
    jest.spyOn(console, 'warn').mockImplementation(() => {});
    const { room } = await enterVisit(PATIENT, { state: 'active' });
    room
      .join(sender)
      .signal(...envelope('moderatorUpdateAttendeeProperty', { property, value: true, targetUsers: PATIENT }));
    await pass(10);
    expect([room.publishing?.publishAudio, isShown(/has muted you/)]).toEqual([!isMuted, isMuted]);
  });

  test.each([
    ['the muted person', GUEST, [false, true]],
    ['the provider', PROVIDER, [false, false]],
    ['somebody else', COLLEAGUE, [true, true]],
  ])('a new connection of %s', async (_name, userID, isMuted) => {
    const { room, store } = await enterVisit(
      PATIENT,
      { state: 'active' },
      { visit_attendees: [{ id: 9, user_id: GUEST, visit_id: VISIT, status: 'allowed' }] },
    );
    const mute = { property: 'muteAudio', value: true, targetUsers: [GUEST, PATIENT] };
    room.join(PROVIDER).signal(...envelope('moderatorUpdateAttendeeProperty', mute));
    room.join(userID);
    const attendees = [GUEST, PATIENT].map((id) =>
      store.selectors.getVisitAttendeeForUser(store.getState(), VISIT, id),
    );
    expect(attendees.map((attendee) => attendee?.moderatorMuteAudio)).toEqual(isMuted);
  });

  test.each([
    [PROVIDER, 1],
    [PATIENT, 0],
  ])('a repeated removal makes user %i send %i requests', async (userID, count) => {
    const { room, requests } = await enterVisit(userID, { state: 'active' });
    const provider = room.join(PROVIDER);
    const removal = envelope('moderatorCloseAttendeeConnection', { attendeeID: GUEST, connectionID: 'c-1' });
    provider.signal(...removal);
    provider.signal(...removal);
    expect(requests).toHaveLength(count);
  });

  test('the provider is told of a removal that failed, and can repeat it', async () => {
    const { room, app } = await enterVisit(PROVIDER, { state: 'active' });
    const remove = jest.spyOn(app.api.ombrixAPI, 'removeVisitAttendee').mockRejectedValue(new Error('Out of reach'));
    const provider = room.join(PROVIDER);
    const removal = envelope('moderatorCloseAttendeeConnection', { attendeeID: GUEST, connectionID: 'c-1' });
    provider.signal(...removal);
    await pass(10);
    expect(app.toasts.at(-1)?.message).toMatch(/0134 could not be removed and is still in the call/);
    provider.signal(...removal);
    expect(remove).toHaveBeenCalledTimes(2);
  });

  test('a guarantor in the call is muted with the patient', async () => {
    const visit = { state: 'active', patient_id: CHILD.id };
    const { room } = await enterVisit(PATIENT, visit, { users: [...USERS, CHILD] });
    const mute = { property: 'muteAudio', value: true, targetUsers: [CHILD.id] };
    room.join(PROVIDER).signal(...envelope('moderatorUpdateAttendeeProperty', mute));
    await pass(10);
    expect([room.publishing?.publishAudio, isShown(/has muted you/)]).toEqual([false, true]);
  });

  test.each(['with', 'without'])('a removed guest %s a stream leaves and is signed out', async (stream) => {
    const { room, requests, host, app } = await enterVisit(GUEST, { state: 'active' });
    if (stream === 'without')
      act(() => void app.emit('videoSessionMediaPermissionsChanged', { type: 'hasMediaPermissions', value: false }));
    room.disconnect('forceDisconnected');
    await pass(10);
    expect(host.onCompleteVisit).toHaveBeenCalledTimes(1);
    expect(app.logout).toHaveBeenCalled();
    expect(requests).toEqual([['removeVisitAttendee', { visitID: VISIT, attendeeID: GUEST }]]);
  });
});

test('a picture that the network dropped lets the provider call the telephone, whose end removes the caller', async () => {
  const { room, requests } = await enterVisit(PROVIDER, { state: 'active' });
  const patient = room.join(PATIENT);
  patient.report('videoDisableWarning');
  patient.report('videoDisabled', { reason: 'publishVideo' });
  expect([isShown(/Ann Archer is having network issues/), isShown(/Call Patient Now/)]).toEqual([true, false]);

  patient.report('videoDisabled', { reason: 'quality' });
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await press('Call Patient Now');
  expect(isShown(/Audio Connected/)).toBe(true);
  room.join(GUEST, { data: 'sip=true' }).leave();
  await pass(10);
  expect(isShown(/Audio Connected/)).toBe(false);
  expect(requests).toMatchObject([
    ['startSIPCall', {}],
    ['removeVisitAttendee', { attendeeID: GUEST }],
  ]);
});

test.each([
  ['the patient', PATIENT, { state: 'active' }],
  ['the guarantor of the patient', PATIENT, { state: 'active', patient_id: CHILD.id }],
  ['the guest of a quick visit', GUEST, { ...QUICK, state: 'active' }],
])('while %s is missing from the running call, the provider reads so', async (_who, userID, visit) => {
  const { room } = await enterVisit(PROVIDER, visit, { users: [...USERS, CHILD] });
  const isWaiting = () => isShown(/Waiting for .* to join the call/);
  await pass(2000);
  expect(isWaiting()).toBe(false);
  await pass(1000);
  expect(isWaiting()).toBe(true);
  // In a running call it would cancel or requeue.
  expect(isShown(/Requeue Visit/)).toBe(false);

  const somebody = room.join(userID);
  expect(isWaiting()).toBe(false);
  somebody.leave();
  await pass(3000);
  expect(isWaiting()).toBe(true);
});

test('a camera that fails brings the help and another try, and the sound goes out', async () => {
  const { room } = await enterVisit(PATIENT, { state: 'active' });
  room.loseCamera();
  await pass(500);
  expect([isShown(/Share your camera/), room.publishing?.publishAudio]).toEqual([true, true]);
  await press('Close');
  expect(screen.getByTestId('noVideo')).toBeTruthy();
  await press('Enable Video');
  expect([screen.queryByTestId('noVideo'), room.publishing?.publishVideo]).toEqual([null, true]);
  expect(screen.getByRole('button', { name: 'Disable Video' })).toBeTruthy();

  room.loseCamera();
  await pass(500);
  await press('Close');
  room.disconnect('networkDisconnected');
  await pass(1000);
  await connect();
  expect(screen.getByRole('button', { name: 'Disable Video' })).toBeTruthy();
});

/** How the pictures of the others lie, in the order in which they came. */
function lookAtPictures() {
  return screen.getAllByTestId('subscriberVideo').map((video) => {
    const layers = [];
    for (let view = video.parent; view; view = view.parent) layers.push(StyleSheet.flatten(view.props.style) ?? {});
    const order = layers.map(({ zIndex }) => zIndex).join();
    return { order, isInSight: !layers.some(({ transform }) => transform) };
  });
}
const shownPictures = () => lookAtPictures().map(({ isInSight }) => isInSight);

test('of several people one is in sight, and pinning another leaves the order of the videos alone', async () => {
  const { room, updateStore } = await enterVisit(PROVIDER, { state: 'active' });
  const [, , guest] = [COLLEAGUE, PATIENT, GUEST].map((person) => room.join(person));
  const before = lookAtPictures();
  expect(shownPictures()).toEqual([false, true, false]);

  await updateStore({ data: { session: { visit: { video: { pinnedUserID: GUEST } } } } });
  expect(shownPictures()).toEqual([false, false, true]);
  expect(lookAtPictures().map(({ order }) => order)).toEqual(before.map(({ order }) => order));
  guest?.leave();
  expect(shownPictures()).toEqual([false, true]);
});

test("a patient's other device, asleep since before the call, doesn't cover the one that they talk with", async () => {
  const { room } = await enterVisit(PROVIDER, { state: 'active' });
  const [phone] = [0, 1].map(() => room.join(PATIENT, { hasVideo: false, hasAudio: false }));
  phone?.change({ hasVideo: true, hasAudio: true });
  expect(shownPictures()).toEqual([true, false]);
  phone?.change({ hasVideo: false });
  expect(shownPictures()).toEqual([true, false]);
});

test('session, screen and chat channel are held for as long as the visit shows', async () => {
  const release = jest.fn();
  replaceFacility(wakeLock, { activate: () => release });
  const { app, store, unmount } = await enterVisit(PATIENT, { state: 'active', chat_session_id: 5 });
  const channels = () => store.selectors.getNotificationChannelNames(store.getState());
  await pass(600_000);
  expect([channels(), release.mock.calls]).toEqual([['presence-visit-chat-abc'], []]);

  unmount();
  await pass(600_000);
  expect([channels(), release.mock.calls]).toEqual([[], [[]]]);
  expect(app.keepAliveHeartbeat).toHaveBeenCalledTimes(2);
});
