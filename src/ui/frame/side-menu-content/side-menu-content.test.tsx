import { screen, userEvent, within } from '@testing-library/react-native';
import type { FlowName, PageName } from '#/component/route-names';
import type { NavigationObject } from '#/navigation/route-entry';
import { registerRoute } from '#/navigation/route-registry';
import { renderComponent } from '#/testing/render';
import { SideMenuContent } from './side-menu-content';

function addPage(flow: FlowName, page: PageName, title: string, sideMenuItem: NavigationObject['sideMenuItem']) {
  registerRoute({ flow, page, title, sideMenuItem, createPage: () => <></> });
}

addPage(
  'debug',
  'DebugPage',
  'Debug Page',
  ({ state }) => state.ui.debugEnabled && { order: 999, icon: 'heart-pulse' },
);
addPage('account', 'HelpPage', 'Support', { order: 80, icon: 'help', title: 'Help' });
addPage('account', 'SettingsPage', 'Settings', { order: 80, icon: 'settings' });
addPage('visitHistory', 'VisitHistoryPage', 'Visit History', ({ isPatient, isFlow }) =>
  isFlow(/enrollment/) ? false : { order: isPatient ? 10 : 90, icon: 'reverse-clock' },
);

registerRoute({
  flow: 'account',
  page: 'PracticeInfoPage',
  title: 'Practice',
  sideMenuItem: { order: 60, icon: 'practice' },
  openTo: 'owner',
  createPage: () => <></>,
});

function showMenu(role: string, data?: object) {
  const onClose = jest.fn();
  const users = [{ id: 1, role, email: 'pat@example.test', full_name: 'Pat Lee' }];
  const state = {
    ui: { debugEnabled: false },
    data: { users, session: { currentUserID: 1, masterUserID: 1 }, ...data },
  };
  return { onClose, ...renderComponent(<SideMenuContent onClose={onClose} />, { state }) };
}

const titles = () =>
  screen.getAllByTestId(/^sideMenuItem/).map((row) => within(row).getByText(/\w/).props.children as string);

test('the items stand in their order and follow the store, with Logout last', async () => {
  const { updateStore } = showMenu('patient');
  expect(titles()).toEqual(['Visit History', 'Help', 'Settings', 'Logout']);

  await updateStore({ ui: { debugEnabled: true } });
  expect(titles()).toEqual(['Visit History', 'Help', 'Settings', 'Debug Page', 'Logout']);

  await updateStore({ ui: { currentRoute: { flow: 'enrollment' } } });
  expect(titles()).not.toContain('Visit History');
  expect(screen.queryByText('Request Visit')).toBeNull();
});

test.each([
  ['an owner', 'physician', 1, ['Practice', 'Quick Visit']],
  ['another provider', 'physician', 2, ['Quick Visit']],
  ['an advocate', 'advocate', 2, []],
])('%s is offered only what the server lets them do', (_who, role, owner_id, offered) => {
  showMenu(role, {
    session: { currentUserID: 1, masterUserID: 1, currentPracticeID: 7 },
    practices: [{ id: 7, owner_id }],
    preferences: [{ owner_type: 'Practice', owner_id: 7, name: 'quickvisits_enabled', value: true }],
  });
  expect(['Practice', 'Quick Visit'].filter((name) => screen.queryByText(name))).toEqual(offered);
});

test('an item closes the menu and opens its page; Logout asks first', async () => {
  const { app, onClose } = showMenu('physician');
  await userEvent.press(screen.getByRole('button', { name: 'Visit History' }));
  expect(app.navigation.navigateTo.mock.calls).toEqual([[{ flow: 'visitHistory', page: 'VisitHistoryPage' }]]);

  await userEvent.press(screen.getByRole('button', { name: 'Logout' }));
  expect(onClose).toHaveBeenCalledTimes(2);
  expect(app.confirms).toHaveLength(1);
  expect(app.logout).not.toHaveBeenCalled();
});

test('the visit button starts a new request only when none was resumed', async () => {
  const { app, updateStore } = showMenu('patient');
  await userEvent.press(screen.getByText('Request Visit'));
  expect(app.navigation.navigateTo.mock.calls).toEqual([[{ flow: 'requestVisit', reset: true }]]);

  await updateStore({ data: { visits: [{ id: 4, state: 'unsubmitted' }] } });
  app.requestVisit.mockResolvedValue({ nextRoute: { flow: 'editVisit' } });
  await userEvent.press(screen.getByText('Resume Visit'));
  expect(app.requestVisit).toHaveBeenCalledTimes(2);
  expect(app.navigation.navigateTo).toHaveBeenCalledTimes(1);
});
