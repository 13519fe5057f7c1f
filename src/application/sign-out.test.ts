import { waitFor } from '@testing-library/react-native';
import { SessionEndedError } from '#/core/session-ended-error';
import { STORED_KEYS } from '#/core/stored-keys';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import type { HTTPRequest } from '#/phone/network/http-types';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';
import { launchApp, type RunningApp } from '#/testing/launch-app';
import {
  goOffline,
  HOME,
  holdAnswers,
  launchSignedIn,
  makePractice,
  pageOf,
  run,
  SIGN_IN,
  userIDOf,
} from '#/testing/session-setting';

function failing(url: RegExp): typeof http.request {
  const { request } = { ...http };
  return async (sent) => (url.test(sent.url) ? { status: 500, headers: {}, text: '' } : request(sent));
}

/** The server refuses the session; the vault still takes its own token. */
async function expireSession(app: RunningApp) {
  const { request } = { ...http };
  const refuse = async (sent: HTTPRequest) =>
    sent.url.includes('session_keepalive') ? { status: 401, headers: {}, text: '' } : request(sent);
  replaceFacility(http, { request: refuse });
  await app.ombrixAPI('keepAlive', { userID: userIDOf(app) ?? 0 }).catch(() => {});
}

test.each([
  ['online', () => {}],
  ['offline', goOffline],
])('%s, nothing of the patient stays', async (_case, prepare) => {
  const { app, ann, practice, clearCache, pushClient } = await launchSignedIn({
    people: { kid: { guarantor: 'ann' } },
  });
  pushClient.connect();
  expect(pushClient.getChannelNames()).toHaveLength(4);
  await storage.setItem('_ombrixCache:device:production:GEOLOCATION', ann.fullName);
  await run(app, () => app.saveDebugData());
  await run(app, () => app.pushToast({ type: 'error', message: ann.fullName }));

  prepare();
  await run(app, () => app.logout());
  await run(app, () => app.loadPractice(practice.handle));

  const keys = await storage.getAllKeys();
  const kept = [app.store.getState(), app.store.recordedActions, app.getConfig(), app.getToasts()];
  const leftovers = JSON.stringify([kept, app.API.ombrixAPI.getDefaultHeaders()]);
  for (const trace of [ann.email, ann.fullName, ann.token, ann.vaultAccessToken])
    expect(leftovers).not.toContain(trace);
  expect(keys).toEqual([STORED_KEYS.showFunFacts]);
  expect(await secureStorage.getItem(STORED_KEYS.sessionToken)).toBeNull();
  expect(clearCache).toHaveBeenCalled();
  expect(pushClient.getChannelNames()).toEqual(['general']);
  expect([pageOf(app), app.canNavigateBack()]).toEqual([SIGN_IN, false]);
  expect(app.API.ombrixAPI.getDefaultHeader('Practice-Id')).toBe(String(practice.id));
});

test('a cookie that survives the sign-out signs nobody in again', async () => {
  const { app, practice, unmount } = await launchSignedIn();
  jest.spyOn(app.API.ombrixAPI, 'logout').mockReturnValue(new Promise(() => {}));
  await run(app, () => app.logout({ loadPractice: false }));
  expect(pageOf(app)).toBe(SIGN_IN);
  unmount();
  expect(pageOf((await launchApp({ practiceHandle: practice.handle })).app)).toBe(SIGN_IN);
});

test('several refused requests sign out once', async () => {
  const { app, ann, practice } = await launchSignedIn();
  const logout = jest.spyOn(app.API.ombrixAPI, 'logout');
  replaceFacility(http, { request: async () => ({ status: 401, headers: {}, text: '' }) });
  await run(app, () => Promise.allSettled([1, 2, 3].map(() => app.ombrixAPI('keepAlive', { userID: ann.id }))));
  await waitFor(() => expect(pageOf(app)).toBe(SIGN_IN));
  await run(app, () => app.loadPractice(practice.handle));
  expect([userIDOf(app), logout.mock.calls.length]).toEqual([null, 1]);
});

test("a network's own page in place of an answer signs nobody out", async () => {
  const { app, ann } = await launchSignedIn();
  const headers = { 'content-type': 'text/html' };
  replaceFacility(http, {
    request: async () => ({ status: 401, headers, text: '<h1>Please log in to our Wi-Fi</h1>' }),
  });
  await run(app, () => app.ombrixAPI('keepAlive', { userID: ann.id }).catch(() => {}));
  expect([pageOf(app), userIDOf(app)]).toEqual([HOME, ann.id]);
});

test("a late refusal of the former person's request leaves the next one signed in", async () => {
  const { app, practice } = await launchSignedIn({ people: { ben: {} } });
  const { ben } = practice.people;
  const { asked, release } = holdAnswers(/session_keepalive/);
  const headers = { 'Secure-Authentication-Token': 'expired' };
  const late = app.API.ombrixAPI.keepAlive({ userID: 1, headers });
  await asked;
  await run(app, () => app.authWithToken(ben.token));
  release();
  await expect(late).rejects.toBeInstanceOf(SessionEndedError);
  expect(userIDOf(app)).toBe(ben.id);
});

test('a sign-in that is overtaken by a sign-out fills nothing in', async () => {
  const { handle, people } = await makePractice();
  const { app } = await launchApp({ practiceHandle: handle });
  const { asked, release } = holdAnswers(/visits_for_patient/);
  const signIn = app.login(people.ann);
  await asked;
  await run(app, () => app.logout({ loadPractice: false }));
  release();
  await expect(signIn).rejects.toThrow();
  expect(JSON.stringify(app.store.getState())).not.toContain(people.ann.email);
});

test.each([
  ['an answer', /session_keepalive/, false],
  ['a failure', /session_keepalive/, true],
  ['a health record', /vault/, false],
])('%s that comes after the sign-out reaches nobody, also when the same person is back', async (_case, url, fails) => {
  const { app, ann, notices } = await launchSignedIn();
  const record = app.store.selectors.getCurrentUserHealthRecord(app.store.getState());
  if (fails) replaceFacility(http, { request: failing(url) });
  const { asked, release } = holdAnswers(url);
  const late = url.test('vault')
    ? app.getHealthDocument(record, { force: true, awaitingState: false })
    : app.ombrixAPI('keepAlive', { userID: ann.id });
  await asked;
  await run(app, () => app.logout({ loadPractice: false }));
  await run(app, () => app.login(ann));
  release();

  const outcome: unknown = await late.catch((error: unknown) => error);
  expect(outcome).toBeInstanceOf(SessionEndedError);
  app.showToastError(outcome);
  app.reportError(outcome);
  expect([app.getToasts(), notices]).toEqual([[], []]);
});

test('a save that is under way at the sign-out still reaches the vault', async () => {
  const { app, ann } = await launchSignedIn();
  const { vaultID, documentID } = app.store.selectors.getCurrentUserHealthRecord(app.store.getState()) ?? {};
  const insurance = { trading_partner_name: 'Acme Health' };
  const { asked, release } = holdAnswers(/vault/);
  const save = app.updateHealthDocument({ vaultID, documentID }, { insurance });
  await asked;
  await run(app, () => app.logout({ loadPractice: false }));
  release();

  await expect(save).rejects.toBeInstanceOf(SessionEndedError);
  expect(app.store.getState().data.phi).toEqual({});
  await run(app, () => app.login(ann));
  expect(await app.getHealthDocument({ vaultID, documentID })).toMatchObject({ insurance });
});

test.each([
  ['a sign-out', (app: RunningApp) => app.logout({ loadPractice: false })],
  ['an expired session', expireSession],
])('%s writes what was typed a moment before', async (_case, end) => {
  const { app, ann } = await launchSignedIn();
  const { vaultID = '', documentID = '' } = app.store.selectors.getCurrentUserHealthRecord(app.store.getState()) ?? {};
  await app.updateHealthDocument({ vaultID, documentID }, { notes: 'Rest' }, { localUpdateOnly: true });
  await run(app, () => end(app));
  await waitFor(() => expect(pageOf(app)).toBe(SIGN_IN));

  const address = { vaultID: String(vaultID), documentID, vaultAccessToken: ann.vaultAccessToken };
  await waitFor(async () => {
    expect((await app.API.zemloxAPI.getDocument(address)).document).toMatchObject({ notes: 'Rest' });
  });
  await waitFor(() => expect(app.API.zemloxAPI.hasUnwrittenChanges()).toBe(false));
});

test('what the vault does not take at a sign-out is told of until it does', async () => {
  const { app } = await launchSignedIn();
  const record = app.store.selectors.getCurrentUserHealthRecord(app.store.getState());
  await app.updateHealthDocument(record, { notes: 'Rest' }, { localUpdateOnly: true });
  const { request } = { ...http };
  replaceFacility(http, { request: failing(/vault/) });
  await run(app, () => expireSession(app));
  const isTold = () => app.getToasts().some(({ toastItem }) => /not saved yet/.test(toastItem.message));
  await waitFor(() => expect(isTold()).toBe(true));

  replaceFacility(http, { request });
  await run(app, () => app.API.zemloxAPI.writeUnwrittenChanges());
  await waitFor(() => expect(isTold()).toBe(false), { timeout: 3000 });
});
