import { APIError } from '#/api/api-error';
import { SessionEndedError } from '#/core/session-ended-error';
import { createStandInApplication } from '#/testing/stand-in-application';
import { write } from './write';

const LOST = new APIError('', { response: { status: 500, body: {}, isUnanswered: true } });
const BROKEN = new APIError('Out of order', { response: { status: 500, body: {} } });
const A_PAGE = new APIError('', { response: { status: 200, body: '<h1>Welcome to our Wi-Fi</h1>' } });
const REFUSED = new APIError('No', { response: { status: 422, body: {} } });

const UNKNOWN = { error_codes: ['outcome_unknown'] };

/** A server that holds a list of names, and the form that adds one. */
function setUp() {
  const app = createStandInApplication();
  const { store, api } = app;
  void store.dispatch(store.actions.updateSessionMasterUserID(1));
  const writer = { getStore: () => store, getAPI: () => api };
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
  const isBusy = () => store.selectors.isBeingWritten(store.getState(), 'names');
  return { store, api, stored, send, load, add, isBusy };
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
  await expect(add('Ann')).rejects.toMatchObject({ error_codes: ['not_done'] });
  await add('Ann');
  expect(stored).toEqual(['Ann']);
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
