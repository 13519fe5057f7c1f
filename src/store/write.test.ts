import { APIError } from '#/api/api-error';
import { SessionEndedError } from '#/core/session-ended-error';
import { appState } from '#/phone/device/app-state';
import { createStandInApplication } from '#/testing/stand-in-application';
import { getFailedChange, getNoticeKey } from './follow-change';
import { settle, type Tries, write } from './write';

const LOST = new APIError('', { response: { status: 500, body: {}, isUnanswered: true } });
const BROKEN = new APIError('Out of order', { response: { status: 500, body: {} } });
const A_PAGE = new APIError('', { response: { status: 200, body: '<h1>Welcome to our Wi-Fi</h1>' } });
const REFUSED = new APIError('No', { response: { status: 422, body: {} } });

const UNKNOWN = { error_codes: ['outcome_unknown'] };

beforeEach(() => void jest.useFakeTimers({ doNotFake: ['queueMicrotask'] }));
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

interface Form {
  former?: { id: string }[];
}

/** A server that holds a list of names, and the form that adds one. */
function setUp() {
  const app = createStandInApplication();
  const { store, api } = app;
  void store.dispatch(store.actions.updateSessionMasterUserID(1));
  const writer = { getStore: () => store, getAPI: () => api, popToast: app.popToast };
  const stored: string[] = [];
  const send = jest.fn(async (name: string) => void stored.push(name));
  const load = jest.fn(async () => stored);
  const add = (name: string, finish = async () => {}) =>
    write<string>(writer, {
      subject: 'names',
      send: async (done) => {
        await (done ? finish() : api.withinSession(send(name)));
        return done ?? name;
      },
      find: async () => (await load()).find((one) => one === name),
    });
  /** The same with a form that may be corrected. Names of the same first letter are the same person's. */
  const enter = (form: object, name: string, { former = [] }: Form = {}) =>
    write<string, string>(writer, {
      subject: 'names',
      item: { name, isSame: (earlier, isSameForm) => isSameForm || earlier.startsWith(name.charAt(0)) },
      form,
      wish: name,
      former,
      send: async (done) => {
        if (done) stored[stored.indexOf(done)] = name;
        else await send(name);
        return name;
      },
      find: async ({ wishes, isNew }) => (await load()).find((one) => wishes.includes(one) && isNew({ id: one })),
    });
  /** The connection breaks, but the server goes on, and is done so many milliseconds later. */
  const finishLate = (delay: number) =>
    send.mockImplementationOnce(async (name) => {
      setTimeout(() => stored.push(name), delay);
      throw LOST;
    });
  const isBusy = () => store.selectors.isBeingWritten(store.getState(), 'names');
  /** Shows a failure as components do. */
  const tell = (work: Promise<unknown>) =>
    work.catch((error: unknown) => {
      const key = getNoticeKey(getFailedChange(error) ?? { subject: 'unknown' });
      app.pushToast({ type: 'error', message: '', change: { key, messageElsewhere: '' } });
    });
  const notices = () => app.toasts.map(({ change }) => change?.key);
  return { writer, store, api, stored, send, load, add, enter, finishLate, isBusy, tell, notices };
}

/** Lets the clock run until the outcome is known. */
async function outcomeOf(work: Promise<unknown>, limit = 10_000) {
  const outcome = work.catch((error: unknown) => error);
  await jest.advanceTimersByTimeAsync(limit);
  return outcome;
}

test.each([LOST, A_PAGE])('what was done counts although %s came in place of its answer', async (failure) => {
  const { stored, send, add, isBusy } = setUp();
  send.mockImplementationOnce(async (name) => {
    stored.push(name);
    throw failure;
  });
  expect(await add('Ann')).toBe('Ann');
  expect([stored, isBusy()]).toEqual([['Ann'], false]);
});

test('what was not done says so, and can be tried again', async () => {
  const { stored, send, load, add } = setUp();
  send.mockRejectedValueOnce(REFUSED).mockRejectedValueOnce(BROKEN).mockRejectedValueOnce(LOST);
  await expect(add('Ann')).rejects.toBe(REFUSED);
  expect(load).not.toHaveBeenCalled();
  await expect(add('Ann')).rejects.toBe(BROKEN);
  expect(await outcomeOf(add('Ann'))).toMatchObject({ error_codes: ['not_done'] });
  await outcomeOf(add('Ann'));
  expect(stored).toEqual(['Ann']);
});

test.each([0, 1500, 5000])('a server that is done %i ms after the connection broke has done it once', async (delay) => {
  const { stored, send, add, finishLate } = setUp();
  finishLate(delay);
  expect(await outcomeOf(add('Ann'))).toBe('Ann');
  expect([stored, send.mock.calls.length]).toEqual([['Ann'], 1]);
});

test('what comes while the next try looks is not done again, either', async () => {
  const { stored, send, load, add, finishLate } = setUp();
  finishLate(5000);
  load.mockRejectedValueOnce(LOST);
  expect(await outcomeOf(add('Ann'), 0)).toMatchObject(UNKNOWN);
  expect(await outcomeOf(add('Ann'))).toBe('Ann');
  expect([stored, send.mock.calls.length]).toEqual([['Ann'], 1]);
});

test('a locked phone, which fires no timer, holds nothing up and sees what comes late', async () => {
  const { stored, send, load, add } = setUp();
  jest.spyOn(appState, 'isAway').mockReturnValue(true);
  const start = Date.now();
  send.mockRejectedValueOnce(LOST);
  load.mockImplementation(async () => {
    // Each answer takes its time, and the server is done after a while.
    jest.setSystemTime(Date.now() + 300);
    return Date.now() > start + 5000 ? ['Ann'] : stored;
  });
  expect(await add('Ann')).toBe('Ann');
  expect(send).toHaveBeenCalledTimes(1);
});

test('a press that waited while the phone slept is asked again, and what was open before stays known', async () => {
  const { stored, send, load, add, finishLate } = setUp();
  finishLate(0);
  load.mockRejectedValueOnce(LOST);
  const first = outcomeOf(add('Ann'));
  const second = add('Ann').catch((error: unknown) => error);
  jest.setSystemTime(Date.now() + 3_600_000);
  await first;
  expect(await second).toMatchObject(UNKNOWN);
  expect(await outcomeOf(add('Ann'))).toBe('Ann');
  expect([stored, send.mock.calls.length]).toEqual([['Ann'], 1]);
});

test('whoever leaves the form and comes back corrects what it has made, and makes no second one', async () => {
  const { stored, send, load, enter, finishLate } = setUp();
  finishLate(0);
  load.mockRejectedValueOnce(LOST);
  expect(await outcomeOf(enter({}, 'Ann'))).toMatchObject(UNKNOWN);
  await outcomeOf(enter({}, 'Anna', { former: [{ id: 'Ann' }] }));
  expect([stored, send.mock.calls.length]).toEqual([['Anna'], 1]);
});

test('somebody else is entered beside them, without waiting; and they are still known when they come again', async () => {
  const { stored, load, enter, finishLate } = setUp();
  finishLate(0);
  load.mockRejectedValueOnce(LOST);
  const form = {};
  expect(await outcomeOf(enter(form, 'Ann'))).toMatchObject(UNKNOWN);
  expect(await outcomeOf(enter({}, 'Bob'), 0)).toBe('Bob');
  await outcomeOf(enter(form, 'Xena'));
  expect(stored).toEqual(['Xena', 'Bob']);
});

test('a failure is told until that very thing is done, if under another name', async () => {
  const { send, load, enter, finishLate, tell, notices } = setUp();
  const form = {};
  send.mockRejectedValueOnce(REFUSED);
  await tell(enter({}, 'Xena'));
  finishLate(0);
  load.mockRejectedValueOnce(LOST);
  await outcomeOf(tell(enter(form, 'Ann')));
  await enter({}, 'Bob');
  expect(notices()).toEqual(['names: Xena', 'names: Ann']);
  await outcomeOf(enter(form, 'Eve'));
  expect(notices()).toEqual(['names: Xena']);
  await enter({}, 'Xena');
  expect(notices()).toEqual([]);
});

test('a check that fails or knows the outcome sends nothing, and one that is old is made again', async () => {
  const { writer, send } = setUp();
  const check = jest.fn<Promise<string | undefined>, []>(async () => 'settled otherwise');
  const change = { subject: 'name', find: async () => undefined, check, send: async () => `${await send('Ann')}` };
  expect(await write<string>(writer, change)).toBe('settled otherwise');
  check.mockRejectedValueOnce(REFUSED);
  await expect(write<string>(writer, change)).rejects.toBe(REFUSED);
  expect(send).not.toHaveBeenCalled();
  // The phone sleeps during the first.
  check.mockImplementationOnce(async () => {
    jest.setSystemTime(Date.now() + 3_600_000);
    return undefined;
  });
  expect(await write<string>(writer, change)).toBe('settled otherwise');
  expect(send).not.toHaveBeenCalled();
});

test('an open change is settled by looking: found, it is over; nothing is ever sent', async () => {
  const { writer, store, send, load, enter, finishLate } = setUp();
  const find = async ({ wishes }: Tries<string>) => (await load()).find((one) => wishes.includes(one));
  const look = () => settle<string, string>(writer, { subject: 'names', find });
  expect(await look()).toBeUndefined();
  finishLate(3000);
  load.mockRejectedValueOnce(LOST);
  expect(await outcomeOf(enter({}, 'Ann'), 0)).toMatchObject(UNKNOWN);
  expect(await outcomeOf(look())).toBe('Ann');
  expect([send.mock.calls.length, store.selectors.getOpenWrite(store.getState(), 'names')]).toEqual([1, undefined]);
});

test('while nobody knows, nothing is sent', async () => {
  const { stored, send, load, add } = setUp();
  send.mockImplementationOnce(async (name) => {
    stored.push(name);
    throw LOST;
  });
  load.mockRejectedValueOnce(LOST).mockRejectedValueOnce(LOST);
  await expect(add('Ann')).rejects.toMatchObject(UNKNOWN);
  await expect(add('Ann')).rejects.toMatchObject(UNKNOWN);
  expect(await add('Ann')).toBe('Ann');
  expect([stored, send.mock.calls.length]).toEqual([['Ann'], 1]);
});

test('what an earlier try has done is never made anew, though its correction is refused', async () => {
  const { stored, send, load, add } = setUp();
  send.mockImplementationOnce(async (name) => {
    stored.push(name);
    throw LOST;
  });
  const correct = jest.fn(async () => {}).mockRejectedValueOnce(REFUSED);
  load.mockRejectedValueOnce(LOST);
  await expect(add('Ann', correct)).rejects.toMatchObject(UNKNOWN);
  await expect(add('Ann', correct)).rejects.toBe(REFUSED);
  await add('Ann', correct);
  expect([stored, correct.mock.calls.length]).toEqual([['Ann'], 2]);
});

test('a late answer keeps its subject busy, and a second press waits for it', async () => {
  const { stored, send, add, isBusy } = setUp();
  let arrive = () => {};
  send.mockImplementationOnce(async (name) => {
    await new Promise<void>((resolve) => (arrive = resolve));
    stored.push(name);
  });
  const presses = [add('Ann'), add('Ann')];
  const wasBusy = presses[0]?.then(isBusy);
  expect(isBusy()).toBe(true);
  arrive();
  expect(await Promise.all(presses)).toEqual(['Ann', 'Ann']);
  expect([stored, await wasBusy, isBusy()]).toEqual([['Ann'], true, false]);
});

test('what waits at a sign-out for its next look is neither looked for nor sent in the next session', async () => {
  const { store, api, send, load, add } = setUp();
  send.mockRejectedValueOnce(LOST);
  await outcomeOf(add('Ann'));
  const again = add('Ann');
  await jest.advanceTimersByTimeAsync(3000);
  const looks = load.mock.calls.length;
  api.resetState();
  void store.dispatch(store.actions.updateSessionMasterUserID(2));
  expect(await outcomeOf(again)).toBeInstanceOf(SessionEndedError);
  expect([send.mock.calls.length, load.mock.calls.length]).toEqual([1, looks]);
});

test('it ends with the session', async () => {
  const { store, api, send, load, add, isBusy } = setUp();
  let lose = () => {};
  send.mockReturnValueOnce(new Promise((_resolve, reject) => (lose = () => reject(LOST))));
  const press = add('Ann');
  store.resetState();
  api.resetState();
  void store.dispatch(store.actions.updateSessionMasterUserID(2));
  expect(isBusy()).toBe(false);
  lose();
  await expect(press).rejects.toBeInstanceOf(SessionEndedError);
  expect(store.selectors.getOpenWrite(store.getState(), 'names')).toBeUndefined();
  expect(load).not.toHaveBeenCalled();
});
