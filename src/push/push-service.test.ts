import { waitFor } from '@testing-library/react-native';
import type { ChannelType } from '#/core/records/session';
import type { PushClient } from '#/phone/network/push-client';
import { signIn, usePracticePlatform } from '#/testing/practice-api';
import { usePushServer } from '#/testing/push';
import { createStandInApplication } from '#/testing/stand-in-application';
import { TestSwitches } from '../../practice/test-switches/client';
import {
  checkConnection,
  getChannelSubscriptions,
  initializePusherService,
  subscribeToChannel,
  unsubscribeFromChannel,
} from './push-service';

const platform = usePracticePlatform();
usePushServer(platform);

const until = (check: () => unknown) => waitFor(check, { timeout: 10_000, interval: 10 });
const subscribed = (pusher: PushClient, name: string) =>
  until(() => expect(pusher.channel(name).subscribed).toBe(true));

let info: jest.SpyInstance;
beforeEach(() => {
  info = jest.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => jest.restoreAllMocks());

async function makePractice() {
  const switches = new TestSwitches(platform.origin);
  const practice = await switches.makePractice({
    people: { pat: { first_name: 'Pat', last_name: 'Lee' }, doc: { role: 'physician' } },
    visits: { waiting: { state: 'submitted' } },
  });
  return { switches, practice, visit: practice.visits.waiting, ...practice.people };
}

/** The client connects first and the person signs in afterwards, as in the app. */
async function connect(email: string) {
  const standIn = createStandInApplication();
  const app = { ...standIn, getStore: () => standIn.store, triggerAnalyticsEvent: jest.fn(), emit: jest.fn() };
  await app.api.start();
  const pusher = initializePusherService({ app, pusherKey: 'local' });
  await until(() => expect(pusher.connection.state).toBe('connected'));

  const user = await signIn(app.api, email);
  const { store } = app;
  await store.multiDispatchUpdate({
    data: { users: [user], session: { masterUserID: user.id, currentUserID: user.id } },
  });
  return {
    app,
    pusher,
    store,
    visitState: (id: number) => store.selectors.getVisit(store.getState(), id)?.state,
    async join(channelName: string, channelType: ChannelType) {
      subscribeToChannel({ channelName, channelType, pusher, app });
      await subscribed(pusher, channelName);
    },
  };
}

test("a patient's cancellation reaches the provider, and the log holds nothing of the event", async () => {
  const { switches, practice, visit, pat, doc } = await makePractice();
  const { app, store, join, visitState } = await connect(doc.email);
  await join(practice.channel, 'practice');

  await switches.moveVisit(visit, 'confirmed', doc);
  await until(() => expect(visitState(visit.id)).toBe('confirmed'));
  await switches.moveVisit(visit, 'canceled', pat);

  await until(() =>
    expect(app.toasts).toEqual([{ type: 'error', message: 'Your patient, Pat Lee, has canceled your visit.' }]),
  );
  expect(visitState(visit.id)).toBe('canceled');
  expect(store.selectors.getVisit(store.getState(), visit.id)?.canceled_by).toBe(pat.id);
  expect(info).toHaveBeenCalledWith(
    expect.stringMatching(/^Starting websocket transaction \[\d+-\d{16}\] - visitState/),
  );
  expect(JSON.stringify(info.mock.calls)).not.toContain(visit.obfuscated_id);
});

test('what changed between the loading of a visit and the first subscription shows', async () => {
  const { switches, practice, visit, pat, doc } = await makePractice();
  const { app, store, join, visitState } = await connect(pat.email);
  await store.multiDispatchUpdate({ data: await app.api.ombrixAPI.getVisit({ visitID: visit.id }) });
  await switches.moveVisit(visit, 'pending', doc);
  await join(practice.channel, 'practice');
  await until(() => expect(visitState(visit.id)).toBe('pending'));
});

test('what changed while the connection was down shows once it is back', async () => {
  const { switches, practice, visit, pat, doc } = await makePractice();
  const { app, pusher, store, join, visitState } = await connect(doc.email);
  await store.multiDispatchUpdate({ data: await app.api.ombrixAPI.getVisit({ visitID: visit.id }) });
  await join(practice.channel, 'practice');

  pusher.disconnect();
  await until(async () => expect(await switches.countSubscribers(practice.channel)).toBe(0));
  await switches.moveVisit(visit, 'canceled', pat);
  const added = await practice.addVisit({ state: 'submitted' });
  pusher.connect();

  await until(() => {
    expect([visitState(visit.id), visitState(added.id)]).toEqual(['canceled', 'submitted']);
    expect(app.toasts).toHaveLength(1);
  });
  expect(getChannelSubscriptions({ pusher }).sort()).toEqual(['general', practice.channel].sort());
});

test('a provider who goes off call on one device is off call on the others, also after a lost connection', async () => {
  const switches = new TestSwitches(platform.origin);
  const { channel, people } = await switches.makePractice({ people: { doc: { role: 'physician' } } });
  const { pusher, store, join, app } = await connect(people.doc.email);
  await join(channel, 'practice');
  await until(() => expect(app.emit).toHaveBeenCalledWith('practiceJoined'));
  const isOnCall = () => Boolean(store.selectors.getCurrentUser(store.getState())?.available_last_confirmed_at);
  const toggle = (available: boolean) =>
    app.api.ombrixAPI.toggleProviderAvailability({ userID: people.doc.id, available });

  expect(isOnCall()).toBe(true);
  await toggle(false);
  await until(() => expect(isOnCall()).toBe(false));
  pusher.disconnect();
  await until(async () => expect(await switches.countSubscribers(channel)).toBe(0));
  await toggle(true);
  pusher.connect();
  await until(() => expect(isOnCall()).toBe(true));
});

test('a lost connection costs few requests, however many visits of colleagues wait, run or have ended since', async () => {
  const switches = new TestSwitches(platform.origin);
  const visits = Object.fromEntries(Array.from({ length: 30 }, (_, n) => [`v${n}`, { state: 'submitted' } as const]));
  const practice = await switches.makePractice({
    people: { pat: {}, max: { role: 'physician' }, ivy: { role: 'physician' } },
    visits,
  });
  const { pusher, store, join, visitState, app } = await connect(practice.people.ivy.email);
  await store.multiDispatchUpdate({
    data: await app.api.ombrixAPI.getVisitsByStatus({ status: 'waiting', limit: 30 }),
  });
  await join(practice.channel, 'practice');
  const countRequests = async () => (await practice.requests()).length;
  await until(() => expect(app.emit).toHaveBeenCalledWith('practiceJoined'));
  app.emit.mockClear();

  const before = await countRequests();
  pusher.disconnect();
  await until(async () => expect(await switches.countSubscribers(practice.channel)).toBe(0));
  const all = Object.values(practice.visits);
  const [ended, running] = [all.slice(0, 10), all.slice(10, 20)];
  await Promise.all(ended.map((visit) => switches.moveVisit(visit, 'completed')));
  await Promise.all(running.map((visit) => switches.moveVisit(visit, 'active')));
  pusher.connect();
  await until(() => expect(app.emit).toHaveBeenCalledWith('practiceJoined'));

  expect(all.map(({ id }) => visitState(id))).toEqual(
    [ended.map(() => 'completed'), running.map(() => 'active'), Array(10).fill('submitted')].flat(),
  );
  expect((await countRequests()) - before).toBeLessThanOrEqual(10);
});

test('the chat admits its participants by the token of their session, and nobody else', async () => {
  const { visit, pat, doc } = await makePractice();
  const channelName = `presence-visit-chat-${visit.obfuscated_id}`;
  const [patient, provider, stranger] = await Promise.all([
    connect(pat.email),
    connect(doc.email),
    connect('patient@example.test'),
  ]);
  await Promise.all([patient.join(channelName, 'chat'), provider.join(channelName, 'chat')]);

  const refused = jest.fn();
  subscribeToChannel({ channelName, channelType: 'chat', ...stranger })?.bind('pusher:subscription_error', refused);
  patient.pusher.channel(channelName).trigger('client-typingNotice', { userID: pat.id, isTyping: true });

  await until(() => {
    expect(provider.store.getState().data.session.visit.chatSession.typingNotice).toEqual({
      userID: pat.id,
      isTyping: true,
    });
    expect(refused).toHaveBeenCalled();
  });
});

test('a channel that is left and joined again before it was confirmed handles each event once', async () => {
  const { switches, pat } = await makePractice();
  const { app, pusher, store, join } = await connect(pat.email);
  const request = { channelName: pat.channel, channelType: 'user', pusher, app } as const;

  subscribeToChannel(request);
  unsubscribeFromChannel(request);
  expect(getChannelSubscriptions({ pusher })).toEqual(['general']);
  await join(pat.channel, 'user');
  expect(subscribeToChannel(request)).toBeUndefined();

  await switches.push(pat.channel, 'userSignOut', { user_id: pat.id });
  await switches.push(pat.channel, 'reportRunUpdate', { id: 5, status: 'done' });
  await until(() => expect(store.getState().data.reports[5]?.data?.status).toBe('done'));
  expect(app.logout).toHaveBeenCalledTimes(1);
});

test.each([
  ['connected', true, 0],
  ['connected', false, 1],
  ['unavailable', false, 1],
])('back at the front, a client that is %s and hears something (%s) connects anew %i times', (state, hears, times) => {
  jest.useFakeTimers();
  const listeners = new Set<() => void>();
  const connection = {
    state,
    bind: (_name: string, listener: () => void) => listeners.add(listener),
    unbind: (_name: string, listener: () => void) => listeners.delete(listener),
    send_event: () => hears && setTimeout(() => listeners.forEach((listener) => listener()), 500),
  };
  const client = { connection, connect: jest.fn(), disconnect: jest.fn() };
  checkConnection(client as unknown as PushClient);
  jest.advanceTimersByTime(10_000);
  expect(client.connect).toHaveBeenCalledTimes(times);
  expect(listeners.size).toBe(0);
  jest.useRealTimers();
});
