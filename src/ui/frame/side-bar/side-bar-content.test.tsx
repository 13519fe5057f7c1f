import { screen, userEvent } from '@testing-library/react-native';
import { Text } from 'react-native';
import { renderComponent } from '#/testing/render';
import { SideBarContent } from './side-bar-content';
import type { SideBarPage } from './side-bar-page';

const VISIT = { id: 7, state: 'active' };
const LIVE = {
  ui: { currentRoute: { page: 'VideoChatPage' } },
  data: { visits: [VISIT], session: { currentlySelectedVisitID: 7, visit: { visitID: 7 } } },
};

const page = (tabID: string, title: SideBarPage['title'], mode: string): SideBarPage => ({
  tabID,
  icon: 'attendees',
  title,
  shouldShow: (args) => args.mode === mode,
  renderPanel: (args) => <Text>{`${args.title} panel`}</Text>,
});
const PAGES = [
  page('attendees', 'attendees', 'active-visit'),
  page('attachments', 'attachments', 'active-visit'),
  page('patient', 'provider', 'patient'),
];

test('of the pages that go with what is selected the first shows, and tabs lead to the others', async () => {
  renderComponent(<SideBarContent isOpen pages={PAGES} />, { state: LIVE });
  expect(screen.getByText('Attendees panel')).toBeOnTheScreen();
  expect(screen.getAllByRole('tab')).toHaveLength(2);
  await userEvent.press(screen.getByRole('tab', { name: 'Attachments' }));
  expect(await screen.findByText('Attachments panel')).toBeOnTheScreen();
});

test('one page has no tabs, and with nothing selected there is none', async () => {
  const { updateStore } = renderComponent(<SideBarContent isOpen pages={PAGES.slice(0, 1)} />, { state: LIVE });
  expect(screen.queryByRole('tab')).toBeNull();
  await updateStore({ data: { session: { currentlySelectedVisitID: null } } });
  expect(screen.queryByText('Attendees panel')).toBeNull();
});
