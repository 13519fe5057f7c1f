import { act, fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { renderComponent } from '#/testing/render';
import { type PageArgs, Pager } from './pager';

const tabs = [
  { caption: 'A' },
  { caption: 'B', hidden: true },
  { caption: 'C' },
  { caption: 'D', onPress: () => false },
];
const renderPage = ({ tab }: PageArgs) => <Text>Page {tab?.caption}</Text>;
const press = (name: string) => act(async () => fireEvent.press(screen.getByRole('tab', { name })));

function expectShown(name: string) {
  expect(screen.getByText(`Page ${name}`)).toBeOnTheScreen();
  expect(screen.getByRole('tab', { selected: true })).toHaveTextContent(name);
}

test('a press changes the page, unless the tab is active already or refuses', async () => {
  const onPageChange = jest.fn();
  renderComponent(<Pager tabs={() => tabs} renderPage={renderPage} onPageChange={onPageChange} />);
  expect(screen.queryByText('B')).toBeNull();

  for (const name of ['A', 'C', 'D']) await press(name);
  expectShown('C');
  expect(onPageChange.mock.calls).toMatchObject([[{ tab: tabs[2], tabIndex: 2 }]]);
});

test('an owner that refuses changes drives the pager through `activeTab`', async () => {
  const onPageChange = jest.fn(async () => false);
  const pager = (activeTab: number) => <Pager {...{ tabs, renderPage, onPageChange, activeTab }} />;
  renderComponent(pager(0));
  await press('C');
  expectShown('A');

  screen.rerender(pager(2));
  expectShown('C');
  expect(onPageChange).toHaveBeenCalledTimes(2);
  expect(onPageChange).toHaveBeenLastCalledWith({ tab: tabs[2], tabIndex: 2 });
});
