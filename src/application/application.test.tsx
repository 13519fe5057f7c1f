import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { isTestModeHidden } from '#/core/test-mode';
import { write } from '#/store/write';
import { launchApp, standInPage } from '#/testing/launch-app';
import { run } from '#/testing/session-setting';
import { findNextInFocusOrder } from './focus-order';
import { getPracticeTheme } from './practice-theme';

standInPage('auth', 'LoginPage', { authorizationRequired: 'auth' });
standInPage('auth', 'ForgotPasswordPage', { authorizationRequired: false });

describe('toasts', () => {
  test('a second of one type changes the message, and a warning covers an error until it is closed', async () => {
    const { app } = await launchApp();
    act(() => void app.pushToast({ type: 'error', message: 'First.', id: 'first' }));
    act(() => void app.pushToast({ type: 'warning', message: 'Careful.' }, { type: 'error', message: 'Second.' }));
    expect(app.getToasts().map(({ id }) => id)).toEqual(['first', expect.any(String)]);
    await screen.findByText('Careful.');
    expect(screen.queryByText('Second.')).toBeNull();

    act(() => app.popLastToast());
    await screen.findByText('Second.');
  });

  test('a failure is read at once, though the good news of the step before still shows', async () => {
    const { app } = await launchApp();
    act(() => void app.pushToast({ type: 'success', message: 'Deleted.' }));
    await screen.findByText('Deleted.');
    act(() => void app.pushToast({ type: 'error', message: 'Nothing was sent.' }));
    await screen.findByText('Nothing was sent.');
  });

  test('they go by id, by request and by remover; a change of page leaves only good news', async () => {
    const { app } = await launchApp();
    const types = () => app.getToasts().map(({ toastItem }) => toastItem.type);
    const info = { type: 'info', message: 'Info' } as const;
    const remove = app.pushToast(info, { type: 'error', message: 'Bad', id: 'bad' }, { type: 'issue', message: 'Hm' });
    app.popToast(info, 'bad');
    expect(types()).toEqual(['issue']);

    app.pushToast({ type: 'success', message: 'Saved', overlay: false }, { type: 'warning', message: 'Careful' });
    remove();
    expect(types()).toEqual(['success', 'warning']);
    await app.navigateTo({ flow: 'auth', page: 'ForgotPasswordPage' });
    expect(types()).toEqual(['success']);
    await screen.findByText('Saved.');
  });

  test('what tells of a loss shows until it is closed, whatever else is told and whichever page follows', async () => {
    const { app } = await launchApp();
    const shown = () => app.getToasts().map(({ toastItem }) => toastItem.message);
    const fail = (message: string) => app.pushToast({ type: 'error', message });
    fail('No connection.');
    for (const medication of ['Ibuprofen', 'Ibuprofen', 'Amoxicillin']) app.showLoss(`${medication} was not sent.`);
    act(() => fail('Name is missing.')());
    expect(shown()).toEqual(['Ibuprofen was not sent.', 'Amoxicillin was not sent.']);
    await app.navigateTo({ flow: 'auth', page: 'ForgotPasswordPage' });
    await screen.findByText('Amoxicillin was not sent.');
    fireEvent.press(screen.getByTestId('buttonCloseToast'));
    await screen.findByText('Ibuprofen was not sent.');
    await run(app, () => app.logout());
    expect(shown()).toEqual([]);
  });

  test('a failed change that can have gone unnoticed goes along, names the visit, and stays until it is made', async () => {
    const { app } = await launchApp();
    const shown = () => app.getToasts().map(({ toastItem }) => toastItem.message);
    const leave = (page: 'ForgotPasswordPage' | 'LoginPage') => app.navigateTo({ flow: 'auth', page });
    const make = (subject: string) =>
      act(() => write<number>(app, { subject, send: async () => 1, find: async () => undefined }));
    const change = { key: 'charge of visit 7', messageElsewhere: 'Ann: Declined.' };

    app.pushToast({ type: 'error', message: 'Declined.', change });
    const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 1500);
    await leave('ForgotPasswordPage');
    expect(shown()).toEqual([]);
    now.mockRestore();

    app.pushToast({ type: 'error', message: 'Declined.', change });
    await leave('LoginPage');
    await leave('ForgotPasswordPage');
    await make('charge of visit 8');
    expect(shown()).toEqual(['Ann: Declined.']);
    await make('charge of visit 7');
    expect(shown()).toEqual([]);
  });

  test.each(['error', 'warning'] as const)(
    "the menu covers the page's %s, but not what happens meanwhile",
    async (pageType) => {
      const { app } = await launchApp();
      const tell = (type: 'success' | 'error' | 'warning', message: string) =>
        act(() => void app.pushToast({ type, message }));
      const toggleMenu = () => act(() => app.toggleSideMenu());
      tell('success', 'Saved.');
      toggleMenu();
      toggleMenu();
      expect(screen.queryByText('Saved.')).toBeNull();

      tell(pageType, 'Name is missing.');
      toggleMenu();
      expect(screen.queryByText('Name is missing.')).toBeNull();
      toggleMenu();
      screen.getByText('Name is missing.');

      toggleMenu();
      tell('error', 'You are not on call.');
      screen.getByText('You are not on call.');
    },
  );
});

test("a new run of an action takes down its own failure only, not what has taken that one's place", async () => {
  const { app } = await launchApp();
  const origin = { componentClass: app.constructor, action: 'save' };
  const shown = () => app.getToasts().map(({ toastItem }) => toastItem.message);
  act(() => void app.pushToast({ type: 'warning', message: 'Careful' }, { type: 'error', message: 'Failed', origin }));
  act(() => void app.pushToast({ type: 'error', message: 'Your visit was canceled' }));
  act(() => app.popFailure(origin));
  expect(shown()).toEqual(['Your visit was canceled', 'Careful']);

  act(() => void app.pushToast({ type: 'error', message: 'Failed', origin }));
  act(() => app.popFailure(origin));
  expect(shown()).toEqual(['Careful']);
});

test('the back button closes modals, then the menu, then goes back, then leaves the app', async () => {
  const { app } = await launchApp();
  await app.navigateTo({ flow: 'auth', page: 'ForgotPasswordPage' });
  act(() => app.toggleSideMenu(true));
  act(() => void app.showAlertModal({ title: 'One', message: 'Mind' }));
  const press = () => [app.onBackButtonPress(), app.isModalActive(), app.isSideMenuOpen()];

  expect(press()).toEqual([true, false, true]);
  expect(press()).toEqual([true, false, false]);
  expect(press()).toEqual([true, false, false]);
  await waitFor(() => expect(app.navigationService.getCurrentPage()).toBe('LoginPage'));
  expect(app.onBackButtonPress()).toBe(false);
});

test('the side bar tells the store that it is open, and the back button closes it', async () => {
  const { app } = await launchApp();
  await app.loadLaterCode();
  const isOpen = () => [app.isSideBarOpen(), app.store.getState().ui.sideBarIsOpen];
  act(() => app.toggleSideBar(true));
  await waitFor(() => expect(isOpen()).toEqual([true, true]));
  expect(app.onBackButtonPress()).toBe(true);
  await waitFor(() => expect(isOpen()).toEqual([false, false]));
});

test('a sticky drawer moves only for a caller that says so', async () => {
  const { app } = await launchApp();
  const steps = [
    [true, true, true],
    [false, undefined, true],
    [false, true, false],
    [undefined, undefined, true],
  ] as const;
  for (const [open, sticky, isOpen] of steps) {
    act(() => app.toggleSideMenu(open, sticky));
    expect(app.isSideMenuOpen()).toBe(isOpen);
  }
});

test('a test account is framed until the frame is put away', async () => {
  const { app } = await launchApp();
  const user = { id: 1, email: 'ann@example.test', test_mode: true };
  await app.store.multiDispatchUpdate({ data: { users: [user], session: { currentUserID: 1 } } });
  fireEvent.press(await screen.findByText('TEST MODE'));
  await waitFor(() => expect(screen.queryByText('TEST MODE')).toBeNull());
  expect(await isTestModeHidden()).toBe(true);
});

test('the focus goes round by tab index, then in the order of making', () => {
  const field = (id: string, tabIndex?: number) => ({
    props: { 'data-tabindex': tabIndex },
    getComponentID: () => id,
    focus() {},
    blur() {},
    canReceiveFocus: () => true,
    getFocusableContext: () => undefined,
  });
  const fields = [field('a', 10), field('b', 2), field('d'), field('c')];
  const after = (current: unknown, reverse = false) => findNextInFocusOrder(fields, current, reverse)?.getComponentID();

  expect(fields.map((current) => after(current))).toEqual(['c', 'a', 'b', 'd']);
  expect([after(undefined), after(undefined, true)]).toEqual(['c', 'a']);
  expect(findNextInFocusOrder([], undefined, false)).toBeUndefined();
});

test.each([
  [' aBc123 ', '#aBc123'],
  ['abc', '#abc'],
  ['abc123ff', '#abc123'],
  ['abc12', 'abc12'],
  ['#abc123', '#abc123'],
  ['teal', 'teal'],
  [null, undefined],
])('the accent %p is the colour %p', (primary_accent_color, color) => {
  expect(getPracticeTheme({ id: 1, branding: { primary_accent_color } }).MAIN_COLOR).toBe(color);
});
