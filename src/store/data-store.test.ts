import { appState } from '#/phone/device/app-state';
import { replaceFacility } from '#/phone/facility';
import { DataStore, type Selectors, type StoreActions } from './data-store';
import { MAX_RECORDED_ACTIONS } from './recorded-actions';

let store: DataStore;
let actions: StoreActions;
let selectors: Selectors;

const data = () => store.getState().data;
const dispatch: (...args: Parameters<DataStore['dispatch']>) => void = (action) => void store.dispatch(action);

beforeEach(() => {
  jest.useFakeTimers();
  store = new DataStore();
  ({ actions, selectors } = store);
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

describe('notices', () => {
  test('a burst gives one notice, 5 ms after its last change, and then completes', async () => {
    const initial = store.getState();
    const subscriber = jest.fn();
    const completed = jest.fn();
    store.subscribe(subscriber);

    const first = store.dispatch(actions.updateSessionSelectedState('NY'));
    void first.then(completed);
    await jest.advanceTimersByTimeAsync(2);
    expect(store.dispatch(actions.updateUISideBarIsOpen(true))).toBe(first);
    await jest.advanceTimersByTimeAsync(4);
    expect(subscriber).not.toHaveBeenCalled();
    expect(completed).not.toHaveBeenCalled();

    await jest.advanceTimersByTimeAsync(1);
    expect(subscriber.mock.calls).toEqual([[store.getState(), initial, store]]);
    expect(completed).toHaveBeenCalled();
    expect(store.finalizeDispatch()).toBeUndefined();
  });

  test('while the app is away from the front, where no timer fires, subscribers hear all the same', async () => {
    replaceFacility(appState, { isAway: () => true });
    const subscriber = jest.fn();
    store.subscribe(subscriber);
    dispatch(actions.updateSessionSelectedState('NY'));
    await store.dispatch(actions.updateUISideBarIsOpen(true));
    expect(subscriber).toHaveBeenCalledTimes(1);
  });

  test('a subscriber that throws holds up neither the others nor the completion', async () => {
    const logged = jest.spyOn(console, 'error').mockImplementation(() => {});
    const later = jest.fn();
    store.subscribe(() => {
      throw new Error('broken');
    });
    store.subscribe(later);

    const completion = store.dispatch(actions.updateUISideBarIsOpen(true));
    jest.runAllTimers();
    await completion;
    expect(later).toHaveBeenCalledTimes(1);
    expect(logged).toHaveBeenCalledTimes(1);
  });

  test("a subscriber's own dispatch completes with the next notice, which a removed subscriber misses", async () => {
    const completed = jest.fn();
    const removed = jest.fn();
    const endFirst = store.subscribe(() => {
      endFirst();
      endSecond();
      void store.dispatch(actions.updateUISideBarIsOpen(false)).then(completed);
    });
    const endSecond = store.subscribe(removed);

    dispatch(actions.updateUISideBarIsOpen(true));
    await jest.advanceTimersByTimeAsync(5);
    expect(completed).not.toHaveBeenCalled();
    await jest.advanceTimersByTimeAsync(5);
    expect(completed).toHaveBeenCalled();
    expect(removed).toHaveBeenCalledTimes(1);
  });

  test('a tree that reaches no leaf gives only the completion that is already pending', () => {
    const answer = { users: undefined, meta: { total: 0 } };
    expect(store.multiDispatchUpdate({ data: answer })).toBeUndefined();
    const pending = store.dispatch(actions.resetUI());
    expect(store.multiDispatchUpdate({ data: answer })).toBe(pending);
  });
});

describe('actions', () => {
  test('resets run before sets and updates, and a null reaches every leaf below it', () => {
    void store.multiDispatchUpdate({
      data: { users: [{ id: 1 }], session: { visit: { patientID: 1, chatSession: { unreadMessages: 3 } } } },
    });
    void store.multiDispatch({
      update: { data: { users: [{ id: 3 }], session: { visit: { visitID: 9 } } } },
      set: { data: { users: [{ id: 2 }] } },
      reset: { data: { session: { visit: null } } },
    });
    expect(Object.keys(data().users)).toEqual(['2', '3']);
    expect(data().session.visit).toMatchObject({ visitID: 9, patientID: null, chatSession: { unreadMessages: 0 } });
  });

  test('set replaces a branch, update keeps its other fields, and intent parameters are never merged', () => {
    dispatch(actions.setSessionMFA({ optionType: 'voice', data: { patientid: 4 } }));
    dispatch(actions.updateSessionMFA({ optionType: 'email' }));
    expect(data().session.mfa).toEqual({ optionType: 'email', data: { patientid: 4 } });
    dispatch(actions.setSessionMFA({ data: {} }));
    expect(data().session.mfa).toEqual({ optionType: 'SMS', data: {} });

    dispatch(actions.updateUIIntentParams({ enroll: true }));
    dispatch(actions.updateUIIntentParams({ email: 'a@example.test' }));
    expect(store.resolve('ui.intentParams')).toEqual({ email: 'a@example.test' });
  });

  test('nothing that was written into an initial value survives a reset', () => {
    data().session.visit.chatSession.chatRecords.push({ user_id: 1 });
    store.resetState();
    expect(data().session.visit.chatSession.chatRecords).toEqual([]);
    expect(store.recordedActions).toEqual([]);
  });
});

describe('collections', () => {
  test('an update merges shallowly and leaves the other records as they are', () => {
    dispatch(actions.updateUsers([{ id: 1, first_name: 'Ann', address_ids: [4, 5] }, { id: 2 }]));
    const before = data();
    dispatch(actions.updateUsers({ id: 1, address_ids: [6] }));
    expect(data().users[1]?.data).toEqual({ id: 1, first_name: 'Ann', address_ids: [6] });
    expect(store.resolve('data.users.1.data.address_ids[0]')).toBe(6);
    expect(data().users[2]).toBe(before.users[2]);
    expect(data().session).toBe(before.session);

    dispatch(actions.updateUsers(1));
    expect(data().users[1]).toMatchObject({ awaitingData: true, data: null });
    expect(selectors.getAllUsers(store.getState())).toEqual([{ id: 2 }]);
  });

  test.each([{ id: 5 }, { obfuscated_id: 'x' }])('a visit changed or removed by %j is so under both keys', (key) => {
    dispatch(actions.updateVisits({ id: 5, obfuscated_id: 'x', state: 'submitted' }));
    dispatch(actions.updateVisits({ ...key, state: 'active' }));
    const visit = { id: 5, obfuscated_id: 'x', state: 'active' };
    expect([data().visits[5]?.data, data().visits.x?.data]).toEqual([visit, visit]);
    expect(selectors.getVisits(store.getState())).toEqual([visit]);

    dispatch(actions.updateVisits(key, true));
    expect(data().visits).toEqual({});
  });

  test('an attachment is listed once after its upload, and removed whole', () => {
    const uploaded = { fileName: 'rash.jpg', blob_id: 'b1' };
    dispatch(actions.updateSessionVisitAttachments({ fileName: 'rash.jpg' }));
    dispatch(actions.updateSessionVisitAttachments(uploaded));
    expect(selectors.getCurrentVisitAttachments(store.getState())).toEqual([uploaded]);
    dispatch(actions.updateSessionVisitAttachments([uploaded], true));
    expect(data().session.visit.attachments).toEqual({});
  });

  test('preferences and plans stand under their own keys', () => {
    dispatch(actions.updatePreferences({ id: 42, owner_type: 'Practice', owner_id: 7, name: 'triggers' }));
    dispatch(actions.updatePlans([{}, { object: 'addon', id: 3 }]));
    expect(selectors.getPreferenceByID(store.getState(), 'Practice:7:triggers')?.id).toBe('Practice:7:triggers');
    expect(Object.keys(data().plans)).toEqual(['none_0', 'addon_3']);
  });

  test('a health record keeps its document and its vault, and never a token', () => {
    dispatch(actions.updatePHI({ id: 'd', vaultID: 'v', vaultAccessToken: 'secret' }));
    expect(data().phi.d).toMatchObject({ awaitingData: true, ts: 0 });
    dispatch(actions.updatePHI({ documentID: 'd', document: { notes: 'Rest' } }));
    dispatch(actions.updatePHI({ id: 'd' }));
    expect(data().phi.d).toEqual({
      ts: expect.any(Number),
      id: 'd',
      documentID: 'd',
      vaultID: 'v',
      awaitingData: false,
      document: { notes: 'Rest' },
    });
  });

  test('records without a key, nulls and missing collections change nothing', () => {
    const before = store.getState();
    void store.multiDispatchUpdate({
      data: {
        users: [null, { first_name: 'Nobody' }],
        visits: { state: 'active' },
        preferences: [{ value: 1 }],
        phi: [null, { vaultID: 'v' }],
        practices: null,
        session: { notificationChannels: [null] },
      },
    });
    expect(store.getState()).toBe(before);
  });
});

describe('the recorded actions', () => {
  test('hold no credentials, and replay to the same records', () => {
    const user = { id: 1, email: 'a@example.test' };
    const secrets = { secure_authentication_token: 'hush', vault_access_token: 'hush', vault_secret_key: 'hush' };
    dispatch(actions.updateUsers([{ ...user, ...secrets, dependents: [{ id: 2, ...secrets }] }]));
    dispatch(actions.updateSessionCurrentUserAuthData({ password: 'hush' }));
    dispatch(actions.updateSession({ currentUserAuthData: { password: 'hush' }, currentUserID: 1 }));
    dispatch(actions.updateSessionResetPasswordToken('hush'));
    dispatch(actions.updateUIIntentParams({ token: 'hush' }));
    dispatch(actions.updatePHI([{ id: 'd', document: { insurance: { policy_number: 'hush' } } }]));

    expect(JSON.stringify(store.recordedActions)).not.toContain('hush');
    expect(JSON.stringify(selectors.getSessionForDispatch(store.getState()))).not.toContain('hush');
    expect(selectors.getCurrentUser(store.getState())).toMatchObject(secrets);

    const replayed = new DataStore();
    void replayed.multiDispatch(store.recordedActions);
    expect(selectors.getCurrentUser(replayed.getState())).toEqual({ ...user, dependents: [{ id: 2 }] });
  });

  test('are the latest ones', () => {
    for (let count = 0; count <= MAX_RECORDED_ACTIONS; count++) dispatch(actions.updateUIForceFullUpdateCounter(count));
    expect(store.recordedActions).toHaveLength(MAX_RECORDED_ACTIONS);
    expect(store.recordedActions[0]?.payload).toBe(1);
  });
});

// Checked by the compiler: a misspelt name or a wrong payload must not pass.
type Refused<Given, Accepted> = Given extends Accepted ? never : true;
[true, true, true, true] satisfies [
  Refused<'updateUser', keyof StoreActions>,
  Refused<'getUsr', keyof Selectors>,
  Refused<{ id: 1; email: 2 }, Parameters<StoreActions['updateUsers']>[0]>,
  Refused<number, Parameters<StoreActions['updateSessionSelectedState']>[0]>,
];
