import { screen } from '@testing-library/react-native';
import { STORED_KEYS } from '#/core/stored-keys';
import { isModalSuppressed, suppressModal } from '#/core/suppressed-modals';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import type { HTTPAnswer } from '#/phone/network/http-types';
import { secureStorage } from '#/phone/storage/secure-storage';
import { launchApp } from '#/testing/launch-app';
import {
  beginUnanswered,
  HOME,
  holdAnswers,
  launchSignedIn,
  makePractice,
  pageOf,
  run,
  SIGN_IN,
  userIDOf,
} from '#/testing/session-setting';

test('a password opens a session that outlasts a restart', async () => {
  const { handle, people } = await makePractice();
  const first = await launchApp({ practiceHandle: handle });
  expect(screen.getByText(SIGN_IN)).toBeTruthy();

  await expect(first.app.login({ email: people.ann.email, password: 'wrong' })).rejects.toThrow(/Invalid/);
  await run(first.app, () => first.app.login(people.ann));
  expect(await screen.findByText(HOME)).toBeTruthy();
  first.unmount();

  const sessionToken = (await secureStorage.getItem(STORED_KEYS.sessionToken)) ?? '';
  const { app } = await launchApp({ practiceHandle: handle, sessionToken });
  expect([pageOf(app), userIDOf(app)]).toEqual([HOME, people.ann.id]);
  expect(await secureStorage.getItem(STORED_KEYS.sessionToken)).toBe(sessionToken);
});

test('a start that is broken off leaves the session to the next one', async () => {
  const { handle, people } = await makePractice();
  await secureStorage.setItem(STORED_KEYS.sessionToken, people.ann.token);
  const answers = holdAnswers(/sign_in/);
  const start = launchApp({ practiceHandle: handle, sessionToken: people.ann.token });
  await answers.asked;
  expect(await readToken()).toBe(people.ann.token);
  answers.release();
  await start;
});

test('the cookie brings a session back whose token was lost, with its channels', async () => {
  const { unmount, practice, ann } = await launchSignedIn();
  unmount();
  const { app, pushClient } = await launchApp({ practiceHandle: practice.handle });
  pushClient.connect();
  expect([pageOf(app), userIDOf(app)]).toEqual([HOME, ann.id]);
  expect(pushClient.getChannelNames()).toContain(ann.channel);
});

test('somebody in a running visit returns to it', async () => {
  const { app } = await launchSignedIn({
    people: { doc: { role: 'physician' } },
    visits: { now: { state: 'active' } },
  });
  expect(pageOf(app)).toBe('visit/VideoChatPage');
  expect(app.store.selectors.getCurrentVisit(app.store.getState())?.state).toBe('active');
});

test('a locked account, an outsider and an administrator each get their own answer', async () => {
  const outsider = (await makePractice()).people.ann;
  const { handle, people } = await makePractice({
    people: { lou: { locked: true }, boss: { role: 'admin' } },
  });
  const { app } = await launchApp({ practiceHandle: handle });
  const session = () => app.store.getState().data.session;

  await run(app, () => app.login(people.lou));
  expect([pageOf(app), session().unlock.email]).toEqual(['auth/UnlockPromptPage', people.lou.email]);

  await run(app, () => app.login(outsider));
  expect([pageOf(app), userIDOf(app)]).toEqual(['auth/NotBelongToPracticePage', null]);
  expect(session().currentUserAuthData?.password).toBe(outsider.password);

  await run(app, () => app.login(people.boss));
  expect(pageOf(app)).toBe('auth/NotBelongToPracticePage');
  expect(app.getToasts()[0]?.toastItem.message).toBe(app.langTerm('page_not_supported_on_mobile'));
  expect(session().currentUserAuthData).toBeNull();
});

const readToken = () => secureStorage.getItem(STORED_KEYS.sessionToken);

/** Every matching request fails. The returned function ends that. */
function failAt(pattern: RegExp, answer: Partial<HTTPAnswer> = { status: 503 }) {
  const { request } = { ...http };
  const failure = { status: 200, headers: {}, text: '', ...answer };
  replaceFacility(http, { request: async (sent) => (pattern.test(sent.url) ? failure : request(sent)) });
  return () => replaceFacility(http, { request });
}

test('a start with a stale token ends on the sign-in page, and forgets it', async () => {
  await secureStorage.setItem(STORED_KEYS.sessionToken, 'stale');
  const { app } = await launchApp({ practiceHandle: 'demo', sessionToken: 'stale' });
  expect([pageOf(app), app.getToasts(), app.hasUntriedSession()]).toEqual([SIGN_IN, [], false]);
  expect(await readToken()).toBeNull();
});

test.each([
  ['everything', /./, undefined],
  ['the sign-in, by the page of a public network', /sign_in/, { text: '<html>Welcome</html>' }],
  ['what follows the sign-in', /bulk_show/, undefined],
])('a start that fails at %s keeps the session, and another try takes it up', async (_case, pattern, answer) => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { handle, people } = await makePractice();
  const other = await makePractice();
  const sessionToken = people.ann.token;
  await secureStorage.setItem(STORED_KEYS.sessionToken, sessionToken);
  const endFaults = failAt(pattern, answer);
  const { app } = await launchApp({ practiceHandle: handle, sessionToken });
  expect([pageOf(app), app.getToasts().length, await readToken()]).toEqual([SIGN_IN, 1, sessionToken]);

  await run(app, () => app.retrySession());
  expect([pageOf(app), app.hasUntriedSession(), await readToken()]).toEqual([SIGN_IN, true, sessionToken]);
  // Somebody taps links meanwhile.
  await run(app, () => app.handleIntentURI('ombrix://auth?secureAuthenticationToken=stale'));
  await run(app, () => app.handleIntentURI(`ombrix://launch?practice=${other.handle}`));
  expect(await readToken()).toBe(sessionToken);
  endFaults();
  await run(app, () => app.retrySession());
  expect([pageOf(app), app.hasUntriedSession(), userIDOf(app)]).toEqual([HOME, false, people.ann.id]);
});

test('another try leads back into a running visit whose records could not be read at the start', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { handle, people } = await makePractice({
    people: { doc: { role: 'physician' } },
    visits: { now: { state: 'active' } },
  });
  const endFaults = failAt(/vault/);
  const { app } = await launchApp({ practiceHandle: handle, sessionToken: people.ann.token });
  expect(pageOf(app)).toBe(SIGN_IN);
  endFaults();
  await run(app, () => app.retrySession());
  expect([pageOf(app), app.hasUntriedSession()]).toEqual(['visit/VideoChatPage', false]);
});

test('of overlapping tries with the session the first that is answered counts, and the others change nothing', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { handle, people } = await makePractice();
  const endFaults = failAt(/./);
  const { app } = await launchApp({ practiceHandle: handle, sessionToken: people.ann.token });
  endFaults();
  const beginTry = () => {
    app.triggerUserInteraction();
    return beginUnanswered(app, /bulk_show/, app.retrySession);
  };
  const [endFirst, endSecond] = [await beginTry(), await beginTry()];
  await endFirst();
  expect(pageOf(app)).toBe(HOME);
  await run(app, () => app.navigateTo({ flow: 'account', page: 'SettingsPage' }));
  await endSecond();
  expect(pageOf(app)).toBe('account/SettingsPage');
});

test('a session that has ended while the server could not be asked is told of, and forgotten', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  await secureStorage.setItem(STORED_KEYS.sessionToken, 'stale');
  const endFaults = failAt(/./);
  const { app } = await launchApp({ practiceHandle: 'demo', sessionToken: 'stale' });
  endFaults();
  await run(app, () => app.retrySession());
  expect([pageOf(app), app.hasUntriedSession(), await readToken()]).toEqual([SIGN_IN, false, null]);
  expect(app.getToasts()).toMatchObject([
    { toastItem: { message: 'Your session has expired. Please sign in again.' } },
  ]);
});

test('whoever signs in while the session of another could not be taken up finds nothing of theirs', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { unmount, practice, ann } = await launchSignedIn({ people: { ben: {} } });
  await suppressModal(7, 'AlertVisitModal');
  unmount();
  const endFaults = failAt(/./);
  const { app, clearCache } = await launchApp({ practiceHandle: practice.handle, sessionToken: ann.token });
  endFaults();
  await run(app, () => app.login(practice.people.ben));
  expect([userIDOf(app), app.hasUntriedSession()]).toEqual([practice.people.ben.id, false]);
  expect([await isModalSuppressed(7, 'AlertVisitModal'), clearCache.mock.calls.length]).toEqual([false, 1]);
});

test('whoever fails to sign in halfway is not offered the former session, which the device has forgotten', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { unmount, practice, ann } = await launchSignedIn({ people: { ben: {} } });
  unmount();
  const endFaults = failAt(/./);
  const { app } = await launchApp({ practiceHandle: practice.handle, sessionToken: ann.token });
  endFaults();
  failAt(/bulk_show/);
  await run(app, () => app.login(practice.people.ben).catch(() => {}));
  expect([userIDOf(app), app.hasUntriedSession(), await readToken()]).toEqual([null, false, null]);
});

test('a link that is tapped again while its sign-in fails halfway leaves no session on the device', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { handle, people } = await makePractice();
  const { app } = await launchApp({ practiceHandle: handle });
  const tapLink = () => app.handleIntentURI(`ombrix://auth?secureAuthenticationToken=${people.ann.token}`);
  const endFirst = await beginUnanswered(app, /bulk_show/, tapLink);
  failAt(/bulk_show/);
  await run(app, tapLink);
  await endFirst();
  expect([pageOf(app), userIDOf(app), await readToken()]).toEqual([SIGN_IN, null, null]);
});

test("the user's language holds while they act for a dependent, and ends with the session", async () => {
  const people = { ann: { preferences: { locale: 'ru_RU' } }, kid: { guarantor: 'ann' } };
  const { app, practice } = await launchSignedIn({ people });
  expect(app.getLocale()).toBe('ru_RU');
  await run(app, () => app.store.dispatch(app.store.actions.updateSessionCurrentUserID(practice.people.kid.id)));
  expect(app.getLocale()).toBe('ru_RU');
  await run(app, () => app.logout({ loadPractice: false }));
  expect(app.getLocale()).toBe('en_US');
});

test('a keep-alive goes out on the first interaction after five minutes', async () => {
  const { app } = await launchSignedIn();
  const keepAlive = jest.spyOn(app.API.ombrixAPI, 'keepAlive').mockResolvedValue({ vault_access_token: 'renewed' });
  const start = Date.now();
  for (const [elapsed, calls] of [
    [280_000, 0],
    [300_000, 1],
    [301_000, 1],
  ] as const) {
    jest.spyOn(Date, 'now').mockReturnValue(start + elapsed);
    await run(app, async () => app.triggerUserInteraction());
    expect(keepAlive).toHaveBeenCalledTimes(calls);
  }
  expect(app.getState('currentUser')?.vault_access_token).toBe('renewed');
});

test("a health record opens though another device had the vault's token renewed long ago", async () => {
  const { app, ann } = await launchSignedIn();
  await app.API.ombrixAPI.keepAlive({ userID: ann.id });
  const now = Date.now();
  jest.spyOn(Date, 'now').mockReturnValue(now + 7_200_000);
  const record = { vaultID: ann.vaultID, documentID: ann.healthDocumentID };
  await run(app, () => expect(app.getHealthDocument(record)).resolves.toEqual({}));
});

test.each([
  ['a restart keeps', 'ann', true],
  ["a start with another person's token drops", 'ben', false],
] as const)('%s the dismissed prompts and the downloads', async (_case, person, isKept) => {
  const { unmount, practice } = await launchSignedIn({ people: { ben: {} } });
  await suppressModal(7, 'AlertVisitModal');
  unmount();
  const sessionToken = practice.people[person].token;
  const { clearCache } = await launchApp({ practiceHandle: practice.handle, sessionToken });
  expect([await isModalSuppressed(7, 'AlertVisitModal'), clearCache.mock.calls.length === 0]).toEqual([isKept, isKept]);
});

test('a token sign-in that is overtaken by another leaves that one signed in', async () => {
  const { handle, people } = await makePractice({ people: { doc: { role: 'physician' } } });
  const { app } = await launchApp({ practiceHandle: handle });
  const { asked, release } = holdAnswers(/visits_for_patient/);
  const overtaken = app.authWithToken(people.ann.token);
  await asked;
  await run(app, () => app.authWithToken(people.doc.token));
  release();
  await run(app, () => overtaken);
  expect(userIDOf(app)).toBe(people.doc.id);
});

test('a chosen language holds over later changes of the store', async () => {
  const { app } = await launchSignedIn();
  await run(app, () => app.setLocale('ru_RU'));
  await run(app, () => app.store.dispatch(app.store.actions.updateSessionSelectedState('NY')));
  expect(app.getLocale()).toBe('ru_RU');
});
