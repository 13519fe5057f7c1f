/*
 * Runs the app's navigation service on a test host and compares the pages shown, the history, the
 * store and the recorded events. `beforeEach` registers a small chain of pages, a test replaces
 * the entries it cares about, `start` builds a service with or without a session, and `open`
 * travels. Registration goes through one shared registry rather than the service, so the plain
 * entries are put back before the next test. The groups cover moving through a flow, the session
 * check, the redirects that page entries ask for, and routes that fail.
 */
import { createElement, Fragment } from 'react';
import type { FlowName, PageName } from '#/component/route-names';
import { createResolvable } from '#/core/utils/promises';
import { createNavigation } from '#/testing/render-page';
import type { NavigationObject } from './route-entry';
import { registerRoute } from './route-registry';

const HOME = { flow: 'patientHome', page: 'UpcomingVisitPage' } as const;
const [A, B, C] = ['HelpPage', 'SettingsPage', 'MyAccountPage'] as const;
const toast = { type: 'success', message: 'Saved' } as const;

/**
 * The entry is spread last, so it can override the defaults. Registering a page a second time
 * replaces its entry, which the tests use to change one page of the chain.
 */
function route(page: PageName, entry: NavigationObject = {}, flow: FlowName = 'account') {
  registerRoute({ flow, page, createPage: () => createElement(Fragment), ...entry });
}

function start({ signedIn = true } = {}) {
  const { app, service, shown } = createNavigation();
  // `isSignedIn` wants both a user in the store and a token, so both are supplied here. It is a
  // function of its own because the cookie test signs in only while `login` runs.
  const signIn = () => {
    void app.store.multiDispatchUpdate({
      data: {
        users: [{ id: 1, role: 'patient', first_name: 'Ada', last_name: 'Lane', email: 'ada@example.com' }],
        session: { currentUserID: 1, masterUserID: 1 },
      },
    });
    jest.spyOn(app.api.ombrixAPI, 'getAuthToken').mockReturnValue('token');
  };
  if (signedIn) signIn();
  const open = (page: PageName, options = {}) => service.navigateTo({ flow: 'account', page, ...options });
  return {
    app,
    service,
    signIn,
    open,
    // Pages in the order they reached the screen; those passed over are missing.
    pages: () => shown.map(({ page }) => page),
    // The way back, oldest first, without the page that is shown.
    history: () => service.stack.map(({ page }) => page),
  };
}

const silenceErrors = () => jest.spyOn(console, 'error').mockImplementation(() => {});

beforeEach(() => {
  // The sign-in page's `next` also serves as the first fallback of a signed-in person, so a first
  // navigation that fails ends on `HOME`.
  route('LoginPage', { authorizationRequired: 'auth', firstInFlow: true, next: HOME }, 'auth');
  route(HOME.page, { firstInFlow: true }, HOME.flow);
  route(A, { next: { page: B }, area: 'help' });
  route(B, { next: { page: C } });
  route(C);
});
afterEach(() => jest.restoreAllMocks());

describe('the way through a flow', () => {
  test('passes over pages that refuse, and brings toast and reset to the last', async () => {
    const { app, service, open, pages } = start();
    // Refuses in both directions, so these pages get no place in the history either, and
    // `canNavigateBack` is false below.
    const shouldMount = () => false;
    route('MiscQuestionsPage', { shouldMount, next: { page: 'PharmacySearchPage' } }, 'editVisit');
    route('PharmacySearchPage', { shouldMount, next: { page: 'CreditCardPage' } }, 'editVisit');
    route('CreditCardPage', { shouldMount, next: { page: 'VisitConfirmationPage' } }, 'editVisit');
    route('VisitConfirmationPage', {}, 'editVisit');
    // Gives `reset` something to clear: without it the history would hold A.
    await open(A);
    await service.navigateTo({ flow: 'editVisit', page: 'MiscQuestionsPage', reset: true, toast });
    expect(pages()).toEqual([A, 'VisitConfirmationPage']);
    expect(app.toasts).toEqual([toast]);
    expect(service.canNavigateBack()).toBe(false);
    // With no flow given, the current one counts, here 'editVisit'. The same page is unknown in
    // 'patientHome'.
    expect(service.canShowPage({ page: 'CreditCardPage' })).toBe(true);
    expect(service.canShowPage({ flow: 'patientHome', page: 'CreditCardPage' })).toBe(false);
  });

  // The entry is laid over B, and `navigateNext` asks for B from A. Refusing or answering
  // `NEXT_ROUTE` moves on to C, a flow leads to its first page, false stays on A, and no answer
  // shows B.
  test.each<[string, NavigationObject, PageName]>([
    ['shouldMount, late and false', { shouldMount: async () => false }, C],
    ['willMount with NEXT_ROUTE', { willMount: async ({ NEXT_ROUTE }) => NEXT_ROUTE }, C],
    ['willMount with a flow', { willMount: () => ({ flow: 'patientHome' }) }, HOME.page],
    ['willMount with false', { willMount: async () => false }, A],
    ['willMount with nothing', { willMount: async () => {} }, B],
  ])('%s', async (_name, entry, expected) => {
    const { service, open } = start();
    route(B, { next: { page: C }, ...entry });
    await open(A);
    await service.navigateNext();
    expect(service.getCurrentPage()).toBe(expected);
  });

  test('shouldMount sees what willMount stored', async () => {
    const { open, pages } = start();
    route(A, {
      next: { page: B },
      willMount: ({ store }) => store.dispatch(store.actions.updateUIIntentParams({ filter: 'x' })),
      // Needs the state as it is after `willMount`. With an older one the page would refuse and B
      // would be shown instead.
      shouldMount: ({ state }) => state.ui.intentParams.filter === 'x',
    });
    await open(A);
    expect(pages()).toEqual([A]);
  });

  test('going back passes over pages that refuse, keeps properties and repeats no toast', async () => {
    const { app, service, open, history } = start();
    // The history is A, B when C is shown. B refuses only on the way back, so one step back lands
    // on A and leaves nothing before it.
    route(B, { shouldMount: ({ direction }) => direction !== 'back' });
    await open(A, { props: { mode: 'edit' }, toast });
    await open(B);
    await open(C);
    expect(await service.navigateBack()).toMatchObject({ page: A, right: true, props: { mode: 'edit' } });
    expect(history()).toEqual([]);
    // The one toast is from A's first arrival: history entries are stripped of theirs, and
    // `navigateBack` takes a toast only from its own options.
    expect(app.toasts).toHaveLength(1);
  });

  test('going back shows a page that was passed over, if it agrees; until then it does not count as visited', async () => {
    const { service, open, history } = start();
    const wasVisited = () => service.hasRouteBeenVisited({ flow: 'account', page: B });
    route(A, { next: { page: B }, shouldMount: () => false });
    // A refuses both ways and B only forwards, so C is shown and B alone is kept, marked as passed
    // over. That mark lets `navigateBack` reach it while `hasRouteBeenVisited` and `getLastRoute`
    // skip it.
    route(B, { next: { page: C }, shouldMount: async ({ direction }) => direction === 'back' });
    await open(A, { reset: true });
    expect([service.getCurrentPage(), service.canNavigateBack(), wasVisited()]).toEqual([C, true, false]);
    expect(service.getLastRoute(HOME)).toBe(HOME);

    expect(await service.navigateBack()).toMatchObject({ page: B, right: true });
    // Arriving clears the mark, so B now counts as visited. Nothing lies before it, since A was
    // not kept.
    expect([service.canNavigateBack(), wasVisited()]).toEqual([false, true]);
    route(B, { next: { page: C } });
    await service.navigateNext();
    expect(history()).toEqual([B]);
  });

  test.each<[string, NavigationObject['next']]>([
    ['a new history', { page: C, reset: true }],
    ['another flow', { flow: 'patientHome' }],
  ])('a flow that ends in %s leaves no way back to what it passed over', async (_name, next) => {
    const { service, open } = start();
    // B would agree to being gone back to, so only the way the flow ends keeps it out. For another
    // flow, `arrive` drops passed-over pages whose flow differs from that of the page shown. A
    // `reset` in the request itself, as in the test above, does keep them.
    route(B, { next, shouldMount: ({ direction }) => direction === 'back' });
    await open(B);
    expect(service.canNavigateBack()).toBe(false);
  });

  test('the history takes pushed routes, but neither a repeated page nor one from before a sign-out', async () => {
    const { service, open, history } = start();
    await open(A);
    await open(A);
    // Pushed while A is shown, so B stands after A's future place. On leaving for C, A is put in
    // before it, which gives A, B.
    service.stackPush({ page: B });
    await open(C);
    expect(history()).toEqual([A, B]);
    // C stays on the screen but is marked as forgotten, so leaving it for A adds nothing.
    service.resetHistory();
    await open(A);
    expect(history()).toEqual([]);
  });

  test('a change closes what is open and tells store and analytics', async () => {
    const { app, open } = start();
    await open(A, { props: { mode: 'edit' } });
    app.pushModal(createElement(Fragment));
    await open(B, { urlParams: { areaMode: 'x' } });
    expect(app.modals).toEqual([]);
    expect(app.store.getState().ui).toMatchObject({ currentRoute: { page: B }, intentParams: { areaMode: 'x' } });
    // Props belong to one request: A's `mode` must not carry over to B.
    expect(app.store.getState().ui.currentRoute?.props).toEqual({});
    // The page and area are those being left, because `changeRoute` reads them before the current
    // route is replaced.
    expect(app.events.at(-1)).toEqual({
      action: 'navigateTo',
      actionTarget: B,
      targetType: 'account',
      flow: 'account',
      page: A,
      area: 'help',
    });
  });

  test('a slow navigation gives way to a later one', async () => {
    const { open, pages } = start();
    const [asked, loading] = [createResolvable(), createResolvable()];
    // `asked` tells that B has reached its `willMount`, and `loading` holds it there.
    route(B, { willMount: () => (asked.resolve(), loading) });
    const slow = open(B);
    // Without this wait C could overtake B before its entry function ran, and the case of a late
    // answer would go untested.
    await asked;
    await open(C);
    loading.resolve();
    expect(await slow).toBeUndefined();
    expect(pages()).toEqual([C]);
  });
});

describe('the session check', () => {
  // In the last row A itself is open, but B, where it leads, has to pass the session check as
  // well.
  test.each<[string, NavigationObject, object, PageName]>([
    ['a protected page', {}, {}, 'LoginPage'],
    ['a forced route', {}, { force: true }, A],
    ['an open page', { authorizationRequired: false }, {}, A],
    [
      'an open page that leads to a protected one',
      { authorizationRequired: false, willMount: () => ({ page: B }) },
      {},
      'LoginPage',
    ],
  ])('without a session, %s', async (_name, entry, options, expected) => {
    const { open, pages } = start({ signedIn: false });
    route(A, entry);
    await open(A, options);
    expect(pages()).toEqual([expected]);
  });

  test.each([
    [{ flow: 'account', page: A }, A],
    [{ flow: 'auth' }, HOME.page],
  ] as const)('with a session cookie, %j leads to %s', async (request, expected) => {
    const { app, service, signIn, pages } = start({ signedIn: false });
    // The user must be in the store before the answer arrives, because `validateUserSession` looks
    // for one afterwards. With a user A is shown despite 'locked'; a request for the sign-in page
    // follows `nextRoute` instead.
    app.login.mockImplementation(async () => (signIn(), { nextRoute: HOME, response: 'locked' }));
    // Both requests share one pending sign-in, hence one call of `login`. The second overtakes the
    // first, hence one page.
    await Promise.all([service.navigateTo(request), service.navigateTo(request)]);
    expect(pages()).toEqual([expected]);
    expect(app.login).toHaveBeenCalledTimes(1);
  });
});

describe('what a page says of itself', () => {
  // Has the id of the user whom `start` signs in, so the update changes that person's role.
  const staff = { users: [{ id: 1, role: 'physician' }] };
  // Fills in what `isEnrolled` looks at for a patient: `profile_valid_at` and a complete profile.
  const enrolled = {
    users: [
      {
        id: 1,
        dob: '1990-02-01',
        gender: 'female',
        phone_cell: '5125550188',
        address: { line1: '9 Elm Street', city: 'Austin', state: 'TX', zip: '78701' },
        profile_valid_at: '2026-01-01',
      },
    ],
  };

  test.each<[string, NavigationObject, data: object, PageName]>([
    ["the staff's page", { openTo: 'staff' }, {}, HOME.page],
    ["the staff's page, to them", { openTo: 'staff' }, staff, A],
    ["the practice's page, to staff who don't own it", { openTo: 'owner' }, staff, 'WaitingRoomPage'],
    ["a patients' page, to staff", { openTo: 'patients' }, staff, 'WaitingRoomPage'],
    ['a step that needs an enrolled patient', { openTo: 'enrolled' }, {}, 'VerifyLocationPage'],
    ['such a step, to one', { openTo: 'enrolled' }, enrolled, A],
    ['such a step, to staff', { openTo: 'enrolled' }, staff, A],
    ['a visit that the session lacks', { about: 'visit' }, {}, HOME.page],
    ['a visit', { about: 'visit' }, { visits: [{ id: 7 }], session: { visit: { visitID: 7 } } }, A],
    ['a request without a visit type', { about: 'request' }, {}, 'VisitTypePage'],
    ['the patient, to that patient', { about: 'patient' }, {}, A],
    ['the patient, to staff who chose none', { about: 'patient' }, staff, 'WaitingRoomPage'],
  ])('a link to %s', async (_name, entry, data, expected) => {
    const { app, open, pages } = start();
    // `getHomeRoute` names only a flow, so staff can be sent there only if it has a first page.
    route('WaitingRoomPage', { firstInFlow: true }, 'providerHome');
    // The 'account' flow has no such page, so `redirectStray` turns to 'requestVisit'.
    route('VisitTypePage', {}, 'requestVisit');
    route('VerifyLocationPage', {}, 'enrollment');
    // A patient who is not enrolled is sent to the `next` of the sign-in page, which therefore has
    // to point to enrollment here.
    route('LoginPage', { firstInFlow: true, next: { flow: 'enrollment', page: 'VerifyLocationPage' } }, 'auth');
    route(A, entry);
    await app.store.multiDispatchUpdate({ data });
    await open(A);
    expect(pages()).toEqual([expected]);
  });

  test('pages about a visit leave the history with it, the others stay', async () => {
    const { app, service, open, history } = start();
    route(B, { about: 'visit' });
    // Without a current visit B would redirect and not enter the history.
    await app.store.multiDispatchUpdate({ data: { visits: [{ id: 7 }], session: { visit: { visitID: 7 } } } });
    await open(A);
    await open(B);
    await open(C);
    service.forgetVisitPages();
    expect(history()).toEqual([A]);
  });

  test('a page that is gone back to can take those before it out of the history', async () => {
    const { service, open, history } = start();
    const forgetFirst = () => service.forgetPages(({ page }) => page === A);
    // `navigateBack` copies the earlier pages before B's entry function runs. `arrive` must
    // therefore drop from that copy what has left the stack meanwhile, or A would return.
    route(B, { willMount: ({ direction }) => (direction === 'back' ? forgetFirst() : undefined) });
    for (const page of [A, B, C]) await open(page);
    await service.navigateBack();
    expect(history()).toEqual([]);
  });

  test('no step back leads to the page that is shown', async () => {
    const { service, open, history } = start();
    await open(A);
    await open(B);
    // B is on the screen, so it is only marked and the stack still holds A. Opening A then finds A
    // as the last entry, which `arrive` removes.
    service.forgetPages(({ page }) => page === B);
    await open(A);
    expect(history()).toEqual([]);
  });
});

describe('bad routes', () => {
  test.each([
    [true, HOME.page],
    [false, 'LoginPage'],
  ])('an unknown one is logged, and a first page is found (signed in: %s)', async (signedIn, first) => {
    const log = silenceErrors();
    const { open, pages } = start({ signedIn });
    await open('BillingPage');
    // Now a page is shown, so the second unknown route changes nothing; the first had to find a
    // fallback.
    await open('BillingPage');
    expect(pages()).toEqual([first]);
    expect(log).toHaveBeenCalledWith('No route is registered for account/BillingPage');
  });

  test.each<[string, NavigationObject]>([
    ['Offline', { willMount: () => Promise.reject(new Error('Offline')) }],
    ['circle', { shouldMount: () => false, next: { page: A } }],
  ])('a failing entry (%s) rejects and leaves a page', async (message, entry) => {
    silenceErrors();
    const { open, pages } = start();
    route(A, entry);
    // The caller gets the error only after a fallback page is up, so the person is not left with a
    // spinner.
    await expect(open(A)).rejects.toThrow(message);
    expect(pages()).toEqual([HOME.page]);
  });

  test('a flow has one first page, which may register again', () => {
    // The same page may claim the place again, as `beforeEach` does before each test. A second
    // page may not, since a request with only a flow would then be ambiguous.
    route(HOME.page, { firstInFlow: true }, HOME.flow);
    expect(() => route(A, { firstInFlow: true }, HOME.flow)).toThrow(
      'but UpcomingVisitPage already claims firstInFlow',
    );
  });
});
