import { APIError } from '#/api/api-error';
import { toAvailability } from '#/core/domain/availability';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import { createResolvable } from '#/core/utils/promises';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import type { StorePatch } from '#/store/data-store';
import { reload } from '#/store/reload';
import { createStandInApplication } from '#/testing/stand-in-application';
import { ChatChannel } from './chat-channel';
import { PracticeChannel } from './practice-channel';
import { UserChannel } from './user-channel';

const person = (id: number, role: string, more?: Partial<UserRecord>): UserRecord => ({
  id,
  role,
  email: `${id}@example.test`,
  ...more,
});
const PATIENT = person(1, 'patient');
const CHILD = person(2, 'patient', { is_dependent: true, creator_user_id: 1 });
const PROVIDER = person(3, 'physician', { is_available: true, full_name_with_prefix: 'Dr. Ray' });
const VISIT = {
  id: 10,
  obfuscated_id: 'abc',
  state: 'submitted',
  patient_id: 1,
  preferred_physician_id: 3,
  visit_type_id: 7,
};
const OFFLINE = new APIError('', { response: { status: 500, isUnanswered: true } });
const NO_RECORDS = { addresses: [], users: [], phi: [], pharmacies: [], visits: [] };

let errorLog: jest.SpyInstance;
beforeEach(() => {
  jest.useFakeTimers();
  replaceFacility(platform, { isDebugMode: () => false });
  jest.spyOn(console, 'info').mockImplementation(() => {});
  errorLog = jest.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const pass = (milliseconds = 50) => jest.advanceTimersByTimeAsync(milliseconds);

/** All three workers on one channel, whose events the test sends. */
function listenAs(user: UserRecord, data?: StorePatch['data']) {
  const standIn = createStandInApplication();
  const { store, api } = standIn;
  const app = { ...standIn, getStore: () => store, triggerAnalyticsEvent: jest.fn(), emit: jest.fn() };
  const change = (patch: StorePatch['data']) => void store.multiDispatchUpdate({ data: patch });
  const session = { currentUserID: user.id, masterUserID: user.creator_user_id ?? user.id };
  const signIn = () => change({ users: [PATIENT, CHILD, PROVIDER], visits: [VISIT], session });
  signIn();
  change(data);

  const listeners = new Map<string, (data: unknown) => void>();
  const channel = {
    bind(name: string, listener: (data: unknown) => void) {
      const earlier = listeners.get(name);
      listeners.set(name, (payload) => [earlier?.(payload), listener(payload)]);
    },
    unbind: (name: string) => void listeners.delete(name),
  };
  const listen = () => {
    const workers = [UserChannel, PracticeChannel, ChatChannel].map((Worker) => new Worker(channel, app));
    for (const worker of workers) worker.start();
    return workers;
  };
  let workers = listen();

  const send = (name: string, payload: unknown, milliseconds?: number) => {
    listeners.get(name)?.(payload);
    return pass(milliseconds);
  };
  const stored = () => store.getState().data;
  return {
    app,
    api,
    store,
    change,
    send,
    stored,
    events: [...listeners.keys()],
    visit: () => stored().visits.abc?.data,
    /** The same person signs out and in again. */
    signInAgain() {
      store.resetState();
      for (const worker of workers) worker.stop();
      signIn();
      workers = listen();
    },
  };
}

test.each([
  [null],
  ['text'],
  [[1]],
  [{}],
  [{ id: {}, visit_id: [], user_id: true, userID: {}, visit_attendee: 1, attachment: 'x', to_state: 4 }],
  [{ id: '__proto__', visit_id: 10, physician_id: 3, attachment: {} }],
])('no event with the payload %j changes anything, and later events still run', async (payload) => {
  const { app, send, stored, events, visit } = listenAs(PATIENT);
  const before = stored();
  const changesState = /^(deniedJoin|backToWaiting|quickVisitComplete|pusher:.*)$/;
  for (const name of events.filter((event) => !changesState.test(event))) await send(name, payload, 5000);

  expect(stored()).toEqual(before);
  expect(app.logout).not.toHaveBeenCalled();
  await send('visitStateChanged', { visit_id: 10, to_state: 'active' });
  expect(visit()?.state).toBe('active');
});

test.each([
  ['a patient', 'their own', PATIENT, { patient_id: 1 }, true],
  ['a patient', "a dependent's", PATIENT, { patient_id: 2 }, true],
  ['a guarantor acting for a dependent', 'their own', CHILD, { patient_id: 1 }, true],
  ['a patient', "a stranger's", PATIENT, { patient_id: 9, provider_id: 3 }, false],
  ['a provider', 'an unassigned', PROVIDER, { patient_id: 9, provider_id: null }, true],
  ['a provider', "a colleague's", PROVIDER, { patient_id: 9, provider_id: 8 }, false],
  ['a provider', "a colleague's scheduled", PROVIDER, { provider_id: 8, to_state: 'scheduled' }, false],
])('%s and %s new visit', async (_who, _whose, user, ids, isLoaded) => {
  const { api, send, stored } = listenAs(user);
  jest.spyOn(api.ombrixAPI, 'getVisit').mockResolvedValue({ ...NO_RECORDS, visits: [{ id: 11 }] });
  await send('visitStateChanged', { visit_id: 11, to_state: 'submitted', ...ids });
  expect(11 in stored().visits).toBe(isLoaded);
});

test.each([
  ['their own', 1, 3],
  ["a colleague's", 0, 8],
])('that %s patient has canceled, a provider is told %i times', async (_whose, times, preferred_physician_id) => {
  const { app, send } = listenAs(PROVIDER, { visits: [{ ...VISIT, preferred_physician_id }] });
  await send('visitStateChanged', { visit_id: 10, to_state: 'canceled', initiator_id: PATIENT.id });
  expect(app.toasts).toHaveLength(times);
});

test.each([
  ['visitStateChanged', 'a booked', { visit_id: 11, provider_id: 8, to_state: 'scheduled' }, true],
  ['visitStateChanged', 'a waiting', { visit_id: 11, provider_id: 8, to_state: 'submitted' }, false],
  ['visitPhysicianChanged', 'a handed over', { visit_id: 11, preferred_physician_id: 8 }, true],
  ['visitPhysicianChanged', 'a held', { visit_id: 10, preferred_physician_id: 3 }, false],
])('%s: of %s visit among colleagues the app is told, and loads nothing', async (event, _which, payload, isTold) => {
  const { app, api, send } = listenAs(PROVIDER);
  const getVisit = jest.spyOn(api.ombrixAPI, 'getVisit');
  await send(event, payload);
  expect(app.emit.mock.calls).toEqual(isTold ? [['appointmentPlaced']] : []);
  expect(getVisit).not.toHaveBeenCalled();
});

test('a provider hears of a charge with its amount', async () => {
  const { api, send, visit } = listenAs(PROVIDER);
  const paid = { ...VISIT, state: 'paid', copay: { price: 49 } };
  jest.spyOn(api.ombrixAPI, 'getVisit').mockResolvedValue({ ...NO_RECORDS, visits: [paid] });
  await send('visitStateChanged', { visit_id: 10, to_state: 'paid' });
  expect(visit()?.copay).toEqual({ price: 49 });
});

test('a visit that is booked anew has its new hour, though the first request for it fails', async () => {
  const { api, send, visit } = listenAs(PATIENT, {
    visits: [{ ...VISIT, state: 'unscheduled', scheduled_at: '09:00' }],
  });
  const booked = { ...VISIT, state: 'scheduled', scheduled_at: '15:00' };
  const answer = { ...NO_RECORDS, visits: [booked] };
  jest.spyOn(api.ombrixAPI, 'getVisit').mockRejectedValueOnce(OFFLINE).mockResolvedValue(answer);
  await send('visitStateChanged', { visit_id: 10, to_state: 'scheduled' }, 4000);
  expect(visit()).toMatchObject({ state: 'scheduled', scheduled_at: '15:00' });
});

test('a visit goes back to a state that it was in before', async () => {
  const { send, visit } = listenAs(PATIENT, { visits: [{ ...VISIT, state: 'active', from_state: 'pending' }] });
  for (const to_state of ['submitted', 'pending']) await send('visitStateChanged', { visit_id: 10, to_state });
  expect(visit()?.state).toBe('pending');
});

test('events that come during a slow load are applied after it, in their order, and hold up no other visit', async () => {
  const { api, send, stored, visit } = listenAs(PATIENT);
  const answer = createResolvable<Awaited<ReturnType<typeof api.ombrixAPI.getVisit>>>();
  const getVisit = jest.spyOn(api.ombrixAPI, 'getVisit').mockReturnValue(answer);
  for (const to_state of ['submitted', 'confirmed', 'pending']) {
    await send('visitStateChanged', { visit_id: 11, patient_id: 1, to_state });
  }
  await send('visitStateChanged', { visit_id: 10, to_state: 'pending' });
  expect(visit()?.state).toBe('pending');
  answer.resolve({ ...NO_RECORDS, visits: [{ id: 11, state: 'submitted' }] });
  await pass();
  expect(stored().visits[11]?.data?.state).toBe('pending');
  expect(getVisit).toHaveBeenCalledTimes(1);
});

test('an event whose request fails is repeated, those about its visit wait, and the others go on', async () => {
  const { api, send, stored } = listenAs(PATIENT);
  const getVisit = jest.spyOn(api.ombrixAPI, 'getVisit').mockImplementation(async ({ visitID }) => {
    if (visitID === 11 && getVisit.mock.calls.length < 4) throw OFFLINE;
    return { ...NO_RECORDS, visits: [{ id: Number(visitID), state: 'submitted' }] };
  });
  const tell = (visit_id: number, to_state: string) => send('visitStateChanged', { visit_id, patient_id: 1, to_state });
  await tell(11, 'submitted');
  await tell(11, 'confirmed');
  await tell(12, 'submitted');
  expect([11 in stored().visits, 12 in stored().visits]).toEqual([false, true]);
  await pass(4000);
  expect(stored().visits[11]?.data?.state).toBe('confirmed');
});

test.each([
  [403, false],
  [429, true],
])('an event that the server answers with %i is repeated: %s', async (status, isRepeated) => {
  const { api, send } = listenAs(PATIENT);
  const answer = new APIError('', { response: { status } });
  const getVisit = jest.spyOn(api.ombrixAPI, 'getVisit').mockRejectedValue(answer);
  await send('visitStateChanged', { visit_id: 11, patient_id: 1, to_state: 'submitted' }, 60_000);
  expect(getVisit.mock.calls.length > 1).toBe(isRepeated);
});

test.each([
  ['permittedJoin', {}],
  ['visitStateChanged', { patient_id: 1, to_state: 'submitted' }],
])('%s without the id of its visit is dropped', async (name, ids) => {
  const { api, send } = listenAs(PATIENT);
  const getVisit = jest.spyOn(api.ombrixAPI, 'getVisit');
  await send(name, { obfuscated_id: 'new', ...ids }, 60_000);
  expect(getVisit).toHaveBeenCalledTimes(1);
});

test('a chat message whose text loads only at the second try counts once', async () => {
  const chatSession = { vaultID: 'v', chatRecords: [{ user_id: 3, document_id: 'theirs' }] };
  const { api, send, stored } = listenAs(PATIENT, { session: { visit: { chatSession } } });
  const document = { messages: [{ datetime: 1, message: 'Good day' }] };
  jest
    .spyOn(api.zemloxAPI, 'getDocument')
    .mockRejectedValueOnce(OFFLINE)
    .mockResolvedValue({ id: 'theirs', vaultID: 'v', vaultAccessToken: 't', document });
  await send('client-messageReceived', { userID: 3 }, 1500);
  expect(stored().session.visit.chatSession).toMatchObject({ unreadMessages: 1, chatRecords: [{ document }] });
});

test('nothing that was under way at a sign-out is written after it', async () => {
  const { api, store, send, stored } = listenAs(PATIENT);
  const answer = createResolvable<Awaited<ReturnType<typeof api.ombrixAPI.getVisit>>>();
  jest.spyOn(api.ombrixAPI, 'getVisit').mockReturnValue(answer);
  await send('visitStateChanged', { visit_id: 11, patient_id: 1, to_state: 'submitted' });
  await send('avatarUploadComplete', { user_id: 1, thumb: 'new.png' });
  await send('visitAttendeeAttemptingJoin', { visit_attendee: { id: 5 }, user: { id: 6 } });

  store.resetState();
  const empty = stored();
  answer.resolve({ ...NO_RECORDS, visits: [{ id: 11 }] });
  await pass(5000);
  expect(stored()).toEqual(empty);
});

test('whoever is handed over from a call no longer waits for anybody', async () => {
  const { api, send, visit } = listenAs(PROVIDER, { visits: [{ ...VISIT, prefers_first_available: true }] });
  const handedOver = { ...VISIT, preferred_physician_id: 8, prefers_first_available: false };
  const getVisit = jest.spyOn(api.ombrixAPI, 'getVisit').mockResolvedValue({ ...NO_RECORDS, visits: [handedOver] });
  jest.spyOn(api.ombrixAPI, 'getVisitTypeMemberships').mockResolvedValue({ data: { users: [] }, meta: {} } as never);
  // A colleague takes the patient, and may yet give them back to all.
  await send('visitPhysicianChanged', { visit_id: 10, preferred_physician_id: 9 });
  expect(getVisit).not.toHaveBeenCalled();
  await send('visitStateChanged', { visit_id: 10, to_state: 'pending' });
  await send('visitPhysicianChanged', { visit_id: 10, preferred_physician_id: 8 });
  expect(visit()).toMatchObject({ preferred_physician_id: 8, prefers_first_available: false });
});

test.each([
  ['visitStateChanged', { to_state: 'pending' }, { state: 'pending' }],
  ['visitPhysicianChanged', { preferred_physician_id: 3 }, { preferred_physician_id: 3 }],
  ['visitAttachmentAdded', { attachment: { blob_id: 'a' } }, { attachments: [{ blob_id: 'a' }] }],
  ['chatSessionUserAdded', { chat_session_id: 4 }, { chat_session_id: 4 }],
  ['quickVisitComplete', { obfuscated_id: 'new' }, { state: 'completed' }],
])('a late list with a visit that came meanwhile takes back nothing that %s has told', async (name, event, told) => {
  const { app, change, send, stored } = listenAs(PATIENT);
  const visit = { id: 11, obfuscated_id: 'new', state: 'submitted', preferred_physician_id: 9, attachments: [] };
  const list = createResolvable<{ visits: VisitRecord[] }>();
  const loading = reload(app, () => list);
  change({ visits: [visit] });
  await send(name, { visit_id: 11, ...event });
  list.resolve({ visits: [{ ...visit, chat_session_id: null }] });
  await pass();
  await loading;
  expect(stored().visits[11]?.data).toEqual({ ...visit, chat_session_id: null, ...told });
});

test('a patient whom a colleague takes before the list with them comes is with the colleague', async () => {
  const { app, send, stored } = listenAs(PROVIDER);
  const list = createResolvable<{ visits: VisitRecord[] }>();
  const loading = reload(app, () => list);
  await send('visitPhysicianChanged', { visit_id: '11', preferred_physician_id: 8 });
  await send('visitStateChanged', { visit_id: '11', provider_id: 8, to_state: 'pending' });
  expect(stored().visits[11]).toBeUndefined();
  list.resolve({ visits: [{ ...VISIT, id: 11 }] });
  await pass();
  await loading;
  expect(stored().visits[11]?.data).toEqual({ ...VISIT, id: 11, preferred_physician_id: 8, state: 'pending' });
});

test.each([
  ['permittedJoin', 'active'],
  ['deniedJoin', 'canceled'],
])('%s, told while a guest asks how things stand, outlasts the answer', async (name, state) => {
  const own = { kind: 'quick', state: 'pending', obfuscated_id: 'q', preferred_physician_id: 'q+provider' };
  const { api, send, stored } = listenAs(PATIENT, { visits: [own], session: { visit: { obfuscatedID: 'q' } } });
  const answer = createResolvable<Awaited<ReturnType<typeof api.ombrixAPI.getQuickVisitInitial>>>();
  jest.spyOn(api.ombrixAPI, 'getQuickVisitInitial').mockReturnValue(answer);
  const visit = { ...own, id: 11, state: 'active', preferred_physician_id: 3 };
  jest.spyOn(api.ombrixAPI, 'getVisit').mockResolvedValue({ ...NO_RECORDS, visits: [visit], visit });
  await send('pusher:subscription_succeeded', {}, 10);
  await send(name, { visit_id: 11, obfuscated_id: 'q' });
  answer.resolve({ id: 11, state: 'pending' });
  await pass();
  expect(stored().visits.q?.data?.state).toBe(state);
});

describe('a change made during the wait stays', () => {
  test('a new picture', async () => {
    const { send, change, stored } = listenAs(PATIENT);
    await send('avatarUploadComplete', { user_id: 1, thumb: 'new.png' }, 1400);
    expect(stored().users[1]?.data?.thumb_url).toBeUndefined();
    change({ users: [{ id: 1, email: 'newer@example.test' }] });
    await pass(200);
    expect(stored().users[1]?.data).toMatchObject({ thumb_url: 'new.png', email: 'newer@example.test' });
  });

  test('a new provider, even one who fails to load', async () => {
    const { api, send, visit } = listenAs(PATIENT);
    const answer = createResolvable<never>();
    jest.spyOn(api.ombrixAPI, 'getVisitTypeMemberships').mockReturnValue(answer);
    await send('visitPhysicianChanged', { visit_id: 10, preferred_physician_id: 8 });
    await send('visitStateChanged', { visit_id: 10, to_state: 'active' });
    answer.reject(new Error('offline'));
    await pass();
    expect(visit()).toMatchObject({ preferred_physician_id: 8, state: 'active' });
    expect(errorLog).toHaveBeenCalledWith('Error loading provider for visit: ', expect.anything(), expect.anything());
  });

  test('a chat message', async () => {
    const [theirs, mine] = [
      { user_id: 3, document_id: 'theirs' },
      { user_id: 1, document_id: 'mine' },
    ];
    const chat = (chatRecords: (typeof mine)[]) => ({
      session: { visit: { chatSession: { vaultID: 'v', chatRecords } } },
    });
    const saying = (message: string) => ({ document: { messages: [{ datetime: 1, message }] } });
    const { api, send, change, stored } = listenAs(PATIENT, chat([theirs, mine]));
    const answer = createResolvable<Awaited<ReturnType<typeof api.zemloxAPI.getDocument>>>();
    jest.spyOn(api.zemloxAPI, 'getDocument').mockReturnValue(answer);

    await send('client-messageReceived', { userID: 3 });
    change(chat([theirs, { ...mine, ...saying('Hello') }]));
    answer.resolve({ id: 'theirs', vaultID: 'v', vaultAccessToken: 't', ...saying('Good day') });
    await pass();
    expect(stored().session.visit.chatSession).toMatchObject({
      unreadMessages: 1,
      chatRecords: [saying('Good day'), saying('Hello')],
    });
  });

  test('a provider who is back on call before an older answer comes', async () => {
    const { app, send, stored } = listenAs(PATIENT, { users: [{ id: 3, ...toAvailability(true) }] });
    const list = createResolvable<{ users: UserRecord[] }>();
    const loading = reload(app, () => list);
    await send('providerAvailabilityChanged', { physician_id: 3, is_available: true }, 300);
    list.resolve({ users: [{ id: 3, ...toAvailability(false) }] });
    await pass();
    await loading;
    expect(stored().users[3]?.data?.is_available).toBe(true);
  });

  test('a guest who is let in while the list of guests is under way', async () => {
    const { app, send, stored } = listenAs(PROVIDER);
    const knock = { id: 5, visit_id: 10, status: 'waiting_for_permission' } as const;
    const list = createResolvable<{ visit_attendees: VisitAttendeeRecord[] }>();
    const loading = reload(app, () => list);
    await send('visitAttendeeAllowed', { visit_attendee: { ...knock, status: 'allowed' }, user: { id: 6 } });
    list.resolve({ visit_attendees: [knock] });
    await pass();
    await loading;
    expect(stored().visit_attendees[5]?.data?.status).toBe('allowed');
  });

  test('a guest who is let in before their knock shows', async () => {
    const { send, stored } = listenAs(PROVIDER);
    const guest = (status: string) => ({ visit_attendee: { id: 5, visit_id: 10, status }, user: { id: 6 } });
    await send('visitAttendeeAttemptingJoin', guest('waiting_for_permission'));
    expect(stored().visit_attendees).toEqual({});
    await send('visitAttendeeAllowed', guest('allowed'), 5000);
    expect(stored().visit_attendees[5]?.data?.status).toBe('allowed');
  });

  test('catching up after a reconnection', async () => {
    const { api, send, visit } = listenAs(PATIENT);
    const answer = createResolvable<Awaited<ReturnType<typeof api.ombrixAPI.getScheduledVisitsForPatients>>>();
    jest.spyOn(api.ombrixAPI, 'getScheduledVisitsForPatients').mockReturnValue(answer);
    jest.spyOn(api.ombrixAPI, 'getProvidersBulk').mockResolvedValue({ data: { users: [] }, meta: { total: 0 } });
    await send('pusher:subscription_succeeded', {});
    await send('pusher:subscription_succeeded', {}, 300);
    await send('visitStateChanged', { visit_id: 10, to_state: 'active' });
    answer.resolve({ users: [], visits: [{ ...VISIT, state: 'pending', chat_session_id: 4 }] });
    await pass();
    expect(visit()).toMatchObject({ state: 'active', chat_session_id: 4 });
  });
});

test.each([
  ['patient', 1],
  ['attendee', 0],
])('who has been cut off as %s asks %i times which providers are available', async (role, times) => {
  const user = person(5, role);
  const { api, send } = listenAs(user, { users: [user] });
  jest.spyOn(api.ombrixAPI, 'getScheduledVisitsForPatients').mockResolvedValue({ users: [], visits: [] });
  const ask = jest.spyOn(api.ombrixAPI, 'getProvidersBulk');
  ask.mockResolvedValue({ data: { users: [] }, meta: { total: 0 } });
  await send('pusher:subscription_succeeded', {}, 300);
  expect(ask).not.toHaveBeenCalled();
  await send('pusher:subscription_succeeded', {}, 300);
  expect(ask).toHaveBeenCalledTimes(times);
});

test.each([
  ['impending', 1],
  ['submitted', 0],
])('20 s after an appointment is due, a visit that is %s gives %i alerts', async (to_state, alerts) => {
  const { app, send } = listenAs(PATIENT);
  await send('visitStateChanged', { visit_id: 10, to_state: 'impending' }, 19_000);
  if (!alerts) await send('visitStateChanged', { visit_id: 10, to_state });
  expect(app.emit).not.toHaveBeenCalled();
  await pass(1100);
  const alert = ['visitImpending', { visit: expect.objectContaining({ id: 10 }), user: PROVIDER }];
  expect(app.emit.mock.calls).toEqual(Array(alerts).fill(alert));
});

test('whoever signs in again is alerted again', async () => {
  const { app, send, signInAgain } = listenAs(PATIENT);
  for (const alerts of [1, 2]) {
    await send('visitStateChanged', { visit_id: 10, to_state: 'impending' }, 21_000);
    expect(app.emit).toHaveBeenCalledTimes(alerts);
    signInAgain();
  }
});

test('a provider going off call, announced twice, sends the patient who is requesting them back once', async () => {
  const { app, send, stored } = listenAs(PATIENT, { session: { visit: { providerID: 3 } } });
  Object.assign(app.navigation, { getCurrentFlow: () => 'requestVisit' });
  await send('providerAvailabilityChanged', { physician_id: 3, is_available: false }, 200);
  await send('providerAvailabilityChanged', { physician_id: 3, is_available: false }, 200);
  expect(stored().users[3]?.data?.is_available).toBe(true);
  await pass(100);
  expect(stored().users[3]?.data?.is_available).toBe(false);
  expect(app.alerts).toMatchObject([{ title: 'Provider Offline', message: expect.stringContaining('Dr. Ray') }]);

  void app.alerts[0]?.onClose?.({});
  await pass();
  expect(stored().session.visit.providerID).toBeNull();
  expect(app.navigation.navigateTo).toHaveBeenCalledWith({ flow: 'requestVisit', reset: true });
});

test('a patient who is called to a visit before reading that the provider went off call stays in it', async () => {
  const { app, change, send, stored } = listenAs(PATIENT, { session: { visit: { providerID: 3 } } });
  Object.assign(app.navigation, { getCurrentFlow: () => 'requestVisit' });
  await send('providerAvailabilityChanged', { physician_id: 3, is_available: false }, 300);
  change({ session: { visit: { visitID: 10, obfuscatedID: 'abc' } } });
  void app.alerts[0]?.onClose?.({});
  await pass();
  expect(stored().session.visit.visitID).toBe(10);
  expect(app.navigation.navigateTo).not.toHaveBeenCalled();
});

test('an attachment is listed once, until it is removed', async () => {
  const { send, visit } = listenAs(PATIENT);
  for (const blob_id of ['a', 'b', 'a']) await send('visitAttachmentAdded', { visit_id: 10, attachment: { blob_id } });
  expect(visit()?.attachments).toEqual([{ blob_id: 'a' }, { blob_id: 'b' }]);
  await send('visitAttachmentRemoved', { visit_id: 10, attachment: { blob_id: 'a' } });
  expect(visit()?.attachments).toEqual([{ blob_id: 'b' }]);
});

test.each([
  [3, 0],
  [2, 1],
  [1, 1],
])('a sign-out of user %i, while the guarantor acts for a dependent', async (user_id, signOuts) => {
  const { app, send } = listenAs(CHILD);
  await send('userSignOut', { user_id });
  expect(app.logout).toHaveBeenCalledTimes(signOuts);
});

test('a guest who is let in after a hold learns who the provider is', async () => {
  const ownRecord = { kind: 'quick', state: 'pending', obfuscated_id: 'q', preferred_physician_id: 'q+provider' };
  const { api, send, stored } = listenAs(PATIENT, { visits: [ownRecord] });
  const visit = { id: 11, obfuscated_id: 'q', state: 'active', preferred_physician_id: PROVIDER.id };
  jest.spyOn(api.ombrixAPI, 'getVisit').mockResolvedValue({ ...NO_RECORDS, visits: [visit] });
  for (const name of ['backToWaiting', 'permittedJoin']) await send(name, { visit_id: 11, obfuscated_id: 'q' });
  expect(stored().visits.q?.data).toMatchObject(visit);
});

test("after a restart, a quick visit's patient is whoever was let in, not whom it was meant for", async () => {
  const quick = { ...VISIT, kind: 'quick', state: 'active' };
  const { api, store, send } = listenAs(PROVIDER, {
    visits: [quick],
    session: { visit: { visitID: VISIT.id, patientID: VISIT.patient_id } },
  });
  const dynamic_data = { attendees: { existing: [PATIENT], permitted: [6] } };
  jest.spyOn(api.ombrixAPI, 'getQuickVisitInitial').mockResolvedValue({ id: VISIT.id, dynamic_data });
  jest.spyOn(api.ombrixAPI, 'getAttendeeInfo').mockResolvedValue({ id: 6, full_name: 'Gus Lee' });
  await send('pusher:subscription_succeeded', {});
  expect(store.selectors.getCurrentVisitPatient(store.getState())?.full_name).toBe('Gus Lee');
});

test("a quick visit's guest is announced to the provider, and the visit follows the decision", async () => {
  const { api, send, stored, visit } = listenAs(PROVIDER, { session: { visit: { visitID: 10 } } });
  jest.spyOn(api.ombrixAPI, 'getAttendeeInfo').mockResolvedValue({ id: 6 });
  await send('attendeeWaiting', { visit_id: 10, attendee_id: 6 });
  expect(stored().session.visit.patientID).toBe(6);
  await send('backToWaiting', { visit_id: 10 });
  expect(visit()).toEqual({
    ...VISIT,
    state: 'pending',
    dynamic_data: { attendees: { waiting_to_join: [{ id: 6 }] } },
  });
});
