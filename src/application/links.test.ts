import { screen, waitFor } from '@testing-library/react-native';
import { getStoredToken } from '#/component/saved-session';
import { createResolvable } from '#/core/utils/promises';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { developerHost, type HostConnection } from '#/phone/network/developer-host';
import { http } from '#/phone/network/http';
import { launchApp } from '#/testing/launch-app';
import {
  beginUnanswered,
  goOffline,
  HOME,
  launchSignedIn,
  makePractice,
  pageOf,
  run,
  SIGN_IN,
  userIDOf,
} from '#/testing/session-setting';

test.each([
  ['ombrix://auth?secureAuthenticationToken=TOKEN', HOME],
  ['ombrix://auth?secure_authentication_token=TOKEN&flow=account&page=SettingsPage', 'account/SettingsPage'],
  ['ombrix://x?command=navigate&flow=account&secureAuthenticationToken=TOKEN', 'account/SettingsPage'],
  ['ombrix://Navigate?flow=account&secureAuthenticationToken=TOKEN', HOME],
  ['ombrix://navigate?flow=__proto__&page=Nowhere&secureAuthenticationToken=TOKEN', HOME],
  ['ombrix://navigate?flow=account', SIGN_IN],
  ['ombrix://auth?secureAuthenticationToken=stale', SIGN_IN],
  ['ombrix://launch?quickVisitID=unknown', SIGN_IN],
  ['%%%://?=&%E0', SIGN_IN],
])('%s leads to %s and leaves no token about', async (link, page) => {
  const { handle, people } = await makePractice();
  const { app } = await launchApp({ practiceHandle: handle, intentURI: link.replace('TOKEN', people.ann.token) });
  expect(pageOf(app)).toBe(page);
  expect(JSON.stringify([app.store.getState().ui, app.collectDebugData(), app.getConfig().app])).not.toContain(
    people.ann.token,
  );
});

test('a link whose token has run out still leads to its practice', async () => {
  const { handle, id } = await makePractice();
  const { app } = await launchApp({ practiceHandle: 'demo' });
  const link = `ombrix://navigate?flow=account&practice=${handle}&secureAuthenticationToken=stale`;
  await run(app, () => app.handleIntentURI(link));
  expect([pageOf(app), app.store.selectors.getCurrentPracticeID(app.store.getState())]).toEqual([SIGN_IN, id]);
});

const SETTINGS = 'account/SettingsPage';
const CALL = 'visit/VideoChatPage';
const DEBUG = 'debug/DebugPage';
const STRANGERS_LINKS: [link: string, signedOut: string, signedIn: string, inCall: string][] = [
  ['ombrix://launch', SIGN_IN, HOME, CALL],
  ['ombrix://navigate?flow=auth', SIGN_IN, HOME, CALL],
  ['ombrix://launch?quickVisitID=ended', SIGN_IN, HOME, CALL],
  ['ombrix://no-command', SIGN_IN, HOME, CALL],
  ['ombrix://auth', SIGN_IN, SETTINGS, CALL],
  ['ombrix://auth?secureAuthenticationToken=stale', SIGN_IN, SETTINGS, CALL],
  ['ombrix://navigate?flow=account&secureAuthenticationToken=stale', SIGN_IN, SETTINGS, CALL],
  ['ombrix://launch?practice=OTHER', SIGN_IN, HOME, CALL],
  ['ombrix://navigate?flow=shopping-cart', SIGN_IN, HOME, CALL],
  ['ombrix://test?practice=OTHER', SIGN_IN, SETTINGS, CALL],
  ['ombrix://navigate?flow=account&practice=OTHER', SIGN_IN, SETTINGS, SETTINGS],
  ['ombrix://debug?environment=staging', DEBUG, DEBUG, DEBUG],
];

test.each([
  ['signed out', 1],
  ['signed in', 2],
  ['in a call', 3],
] as const)("what a stranger's link does to somebody who is %s", async (_state, column) => {
  const other = await makePractice();
  const { app, ann, practice } = await launchSignedIn({
    people: { doc: { role: 'physician' } },
    visits: { now: { state: column === 3 ? 'active' : 'completed' } },
  });
  if (column === 1) await run(app, () => app.logout());

  for (const link of STRANGERS_LINKS) {
    if (column === 2) await run(app, () => app.navigateTo({ flow: 'account', page: 'SettingsPage' }));
    await run(app, () => app.handleIntentURI(link[0].replace('OTHER', other.handle)));
    expect([link[0], pageOf(app)]).toEqual([link[0], link[column]]);
    if (column === 1) continue;
    expect([userIDOf(app), await getStoredToken()]).toEqual([ann.id, ann.token]);
    expect(app.store.selectors.getCurrentPracticeID(app.store.getState())).toBe(practice.id);
  }
});

test.each(['resetPasswordToken', 'reset_password_token'])(
  '%s reaches the page as text, in its practice',
  async (name) => {
    const { handle, id } = await makePractice();
    const { app } = await launchApp({ practiceHandle: 'demo' });
    await run(app, () => app.handleIntentURI(`ombrix://reset_password?${name}=12345&enroll=true&practice=${handle}`));
    const { ui, data } = app.store.getState();
    expect([pageOf(app), data.session.resetPasswordToken]).toEqual(['setNewPassword/SetNewPasswordPage', '12345']);
    expect(ui.intentParams).toEqual({ resetPasswordToken: '12345', enroll: true, practice: handle });
    // The person who will sign in is one of that practice.
    expect(data.session.currentPracticeID).toBe(id);
  },
);

test.each([
  ['ben', 'stale', 'ben', 'You are signed in as Ben Sample.'],
  ['ben', 'ann', 'ben', 'You are signed in as Ben Sample.'],
  ['stale', 'ann', 'ann', 'This link can’t sign you in. You are still signed in as Ann Sample.'],
  ['ann', 'ann', 'ann', undefined],
] as const)(
  "launched by a link with %s's token beside %s's session, the app is %s's",
  async (link, stored, holder, message) => {
    const { handle, people } = await makePractice({ people: { ben: {} } });
    const tokens = { ann: people.ann.token, ben: people.ben.token, stale: 'stale' };
    const intentURI = `ombrix://auth?secureAuthenticationToken=${tokens[link]}`;
    const { app } = await launchApp({ practiceHandle: handle, sessionToken: tokens[stored], intentURI });
    expect([userIDOf(app), pageOf(app)]).toEqual([people[holder].id, HOME]);
    expect(app.getToasts()[0]?.toastItem.message).toBe(message);
    expect(await getStoredToken()).toBe(people[holder].token);
  },
);

test.each(['link', 'password'])("another person's %s leaves nothing of the first", async (way) => {
  const { app, ann, practice, clearCache } = await launchSignedIn({ people: { ben: {} } });
  const { ben } = practice.people;
  const link = `ombrix://auth?secureAuthenticationToken=${ben.token}`;
  const formerPage = app.getCurrentScene()?.element.key;
  await run(app, () => (way === 'link' ? app.handleIntentURI(link) : app.login(ben)));
  expect([userIDOf(app), pageOf(app)]).toEqual([ben.id, HOME]);
  expect(app.getCurrentScene()?.element.key).not.toBe(formerPage);
  expect(JSON.stringify([app.store.getState(), app.store.recordedActions])).not.toContain(ann.email);
  expect(clearCache).toHaveBeenCalled();
});

test("another environment never sees the session's token, and takes the link's own", async () => {
  const { app, ann, practice } = await launchSignedIn({ people: { ben: {} } });
  const { ben } = practice.people;
  const { request } = { ...http };
  const sent: unknown[] = [];
  replaceFacility(http, {
    request(details) {
      if (app.getEnvironment() === 'staging') sent.push(details);
      return request(details);
    },
  });

  await run(app, () => app.handleIntentURI('ombrix://debug?environment=nowhere'));
  expect(userIDOf(app)).toBe(ann.id);
  await run(app, () => app.setEnvironment('staging'));
  expect([userIDOf(app), await getStoredToken()]).toEqual([null, null]);
  await run(app, () => app.handleIntentURI(`ombrix://debug?environment=alpha&secureAuthenticationToken=${ben.token}`));
  expect([userIDOf(app), app.getEnvironment()]).toEqual([ben.id, 'alpha']);
  // The next start is in the build's own environment again.
  expect(await getStoredToken()).toBeNull();
  expect(sent.length).toBeGreaterThan(0);
  expect(JSON.stringify(sent)).not.toContain(ann.token);
  expect(JSON.stringify(sent)).not.toContain(ben.token);
});

test.each([
  ['somebody signed out', false],
  ['another practice’s patient', true],
])("for %s, a quick visit's link opens the guest's page with the visit's practice", async (_who, isSignedIn) => {
  const { handle, id } = await makePractice();
  const home = await makePractice();
  const sessionToken = isSignedIn ? home.people.ann.token : undefined;
  const { app } = await launchApp({ practiceHandle: home.handle, sessionToken });
  const answer = { id: 1, physician_name: 'Dr. Lee', practice_handle: handle };
  await app.loadLaterCode();
  jest.spyOn(app.API.ombrixAPI, 'getQuickVisitInitial').mockResolvedValue(answer);
  await run(app, () => app.handleIntentURI('ombrix://launch?quickVisitID=007'));
  await screen.findByText('whoAreYou/WhoAreYouPage');
  const { selectors, getState } = app.store;
  expect(selectors.getVisit(getState(), '007')).toMatchObject({
    kind: 'quick',
    preferred_physician_id: '007+provider',
  });
  expect(selectors.getCurrentVisitPractice(getState())?.id).toBe(id);
  expect(selectors.getCurrentPracticeID(getState())).toBe(isSignedIn ? home.id : id);
});

test.each(['the start', 'the running app'])(
  "a quick visit's link that leads nowhere says why, at %s",
  async (moment) => {
    const { handle } = await makePractice();
    const link = 'ombrix://launch?quickVisitID=unknown';
    const { app } = await launchApp({ practiceHandle: handle, intentURI: moment === 'the start' ? link : undefined });
    if (moment !== 'the start') await run(app, () => app.handleIntentURI(link));
    await waitFor(() => expect(app.getToasts()[0]?.toastItem.message).toMatch(/visit not found/i), { timeout: 5000 });
    expect(pageOf(app)).toBe(SIGN_IN);
  },
);

test('a quick visit takes the place of the visit that the session held', async () => {
  const { app } = await launchSignedIn({
    people: { doc: { role: 'physician' } },
    visits: { now: { state: 'active' } },
  });
  jest.spyOn(app.API.ombrixAPI, 'getQuickVisitInitial').mockResolvedValue({ id: 1, physician_name: 'Dr. Lee' });
  await run(app, () => app.startQuickVisit('quick-7'));
  expect(app.store.selectors.getCurrentVisit(app.store.getState())?.obfuscated_id).toBe('quick-7');
});

test("an administrator's link takes the former person's page away, and says why there is no other", async () => {
  const { app, practice } = await launchSignedIn({ people: { boss: { role: 'admin' } } });
  await run(app, () => app.handleIntentURI(`ombrix://auth?secureAuthenticationToken=${practice.people.boss.token}`));
  expect(pageOf(app)).toBe(SIGN_IN);
  expect(app.getToasts()[0]?.toastItem.message).toBe(app.langTerm('page_not_supported_on_mobile'));
});

test.each([
  [true, ['http://host:8085']],
  [false, []],
])("in a developer's build (%p) a link connects the remote console to %p", async (isDebugMode, addresses) => {
  const { app } = await launchApp({ practiceHandle: 'demo' });
  const open = jest.fn(() => ({ connected: false, on() {}, emit() {}, close() {} }) as unknown as HostConnection);
  replaceFacility(developerHost, { open });
  replaceFacility(platform, { isDebugMode: () => isDebugMode });
  await run(app, () => app.handleIntentURI('ombrix://debug?rcip=%20host%20&rcport=80a85'));
  expect(open.mock.calls.flat()).toEqual(addresses);
});

test.each(['after', 'before'])(
  "a link's answer %s their records leaves whoever has typed a password signed in",
  async (order) => {
    const { handle, people } = await makePractice({ people: { ben: {} } });
    const { app } = await launchApp({ practiceHandle: handle });
    const link = `ombrix://auth?secureAuthenticationToken=${people.ann.token}`;
    const endLink = await beginUnanswered(app, /sign_in/, () => app.handleIntentURI(link));
    const endSignIn = await beginUnanswered(app, /bulk_show/, () => app.login(people.ben));
    for (const end of order === 'after' ? [endSignIn, endLink] : [endLink, endSignIn]) await end();
    expect(userIDOf(app)).toBe(people.ben.id);
  },
);

test.each([
  ['auth?secureAuthenticationToken=TOKEN', 'loginUser'],
  ['launch?quickVisitID=007', 'getQuickVisitInitial'],
  ['reset_password?resetPasswordToken=12345&practice=OTHER', 'getPractice'],
] as const)('%s: a first try that fails late leaves whoever has gone on after a second', async (link, call) => {
  const { handle, people } = await makePractice();
  const other = await makePractice();
  const { app } = await launchApp({ practiceHandle: handle });
  await app.loadLaterCode();
  const engine = app.API.ombrixAPI;
  jest.spyOn(engine, 'getQuickVisitInitial').mockResolvedValue({ id: 1, physician_name: 'Dr. Lee' });
  const late = createResolvable();
  const failure = late.then((): never => {
    throw new Error('No connection');
  });
  jest.spyOn(engine, call).mockReturnValueOnce(failure);
  const uri = `ombrix://${link.replace('TOKEN', people.ann.token).replace('OTHER', other.handle)}`;
  const first = app.handleIntentURI(uri);
  await waitFor(() => expect(engine[call]).toHaveBeenCalled());
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000);
  await run(app, () => app.handleIntentURI(uri));
  expect(pageOf(app)).not.toBe(SIGN_IN);

  await run(app, () => app.navigateTo({ flow: 'auth', page: 'NotBelongToPracticePage' }));
  late.resolve();
  await run(app, () => first);
  expect(pageOf(app)).toBe('auth/NotBelongToPracticePage');
});

/** `openLink` taps the link. The answer, or a failure, comes when the function that it gives is called. */
async function prepareQuickVisit() {
  const { handle } = await makePractice();
  const { app } = await launchApp({ practiceHandle: handle });
  await app.loadLaterCode();
  const ask = jest.spyOn(app.API.ombrixAPI, 'getQuickVisitInitial');
  const openLink = async (isAnswered = true) => {
    const late = createResolvable();
    const answer = { id: 1, physician_name: 'Dr. Lee' };
    ask.mockReturnValueOnce(late.then(() => (isAnswered ? answer : Promise.reject(new Error('No connection')))));
    const calls = ask.mock.calls.length;
    const end = app.handleIntentURI('ombrix://launch?quickVisitID=007');
    await waitFor(() => expect(ask.mock.calls.length).toBeGreaterThan(calls));
    return () => run(app, () => (late.resolve(), end));
  };
  return { app, openLink };
}

const GUEST_FORM = 'whoAreYou/WhoAreYouPage';

test.each([
  ['an answer', 'a touch while a slow server is at work', 20_000, GUEST_FORM],
  ['an answer', 'a press much later', 40_000, SIGN_IN],
  ['a failure', 'a press much later', 40_000, SIGN_IN],
])("%s to a quick visit's link, after %s, leads to the right page", async (outcome, _press, delay, page) => {
  const { app, openLink } = await prepareQuickVisit();
  const end = await openLink(outcome === 'an answer');
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + delay);
  app.triggerUserInteraction();
  await end();
  expect(pageOf(app)).toBe(page);
});

test('of overlapping tries with a link the first that is answered counts, and after another link none', async () => {
  const { app, openLink } = await prepareQuickVisit();
  const [endFirst, endSecond, endThird] = [await openLink(), await openLink(), await openLink()];
  await endFirst();
  expect(pageOf(app)).toBe(GUEST_FORM);
  await run(app, () => app.navigateTo({ flow: 'auth', page: 'NotBelongToPracticePage' }));
  await endSecond();
  expect(pageOf(app)).toBe('auth/NotBelongToPracticePage');
  const endFourth = await openLink();
  await run(app, () => app.handleIntentURI('ombrix://reset_password?resetPasswordToken=1'));
  await endThird();
  await endFourth();
  expect(pageOf(app)).toBe('setNewPassword/SetNewPasswordPage');
});

test("another person's link takes the former one's page away, also when a second link is tapped meanwhile", async () => {
  const { app, practice } = await launchSignedIn({ people: { ben: {} } });
  await run(app, () => app.navigateTo({ flow: 'account', page: 'SettingsPage' }));
  const formerPage = app.getCurrentScene()?.element.key;
  const { ben } = practice.people;
  const link = `ombrix://navigate?flow=account&secureAuthenticationToken=${ben.token}`;
  const endFirst = await beginUnanswered(app, /practices.search/, () => app.handleIntentURI(link));
  await run(app, () => app.handleIntentURI('ombrix://auth'));
  await endFirst();
  expect([userIDOf(app), pageOf(app)]).toEqual([ben.id, SETTINGS]);
  expect(app.getCurrentScene()?.element.key).not.toBe(formerPage);
});

test("a link waits for the device's session while there is no network, but a developer's opens", async () => {
  const { handle, people } = await makePractice();
  const { request } = { ...http };
  jest.spyOn(console, 'info').mockImplementation(() => {});
  goOffline();
  const { app } = await launchApp({ practiceHandle: handle, sessionToken: people.ann.token });
  await run(app, () => app.handleIntentURI('ombrix://debug'));
  expect(pageOf(app)).toBe(DEBUG);
  await run(app, () => app.handleIntentURI('ombrix://navigate?flow=account'));
  expect(pageOf(app)).toBe(SIGN_IN);
  replaceFacility(http, { request });
  await run(app, () => app.retrySession());
  expect(pageOf(app)).toBe(SETTINGS);
});
