import { fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { createResolvable } from '#/core/utils/promises';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { type MenuEntry, PopupMenu, type PopupMenuProps } from './popup-menu';

const getEntries = () => screen.queryAllByRole('menuitem').map((entry) => entry.props.testID);

async function show(props: PopupMenuProps) {
  const rendered = renderComponent(<PopupMenu {...props} />);
  await pass(200);
  return rendered;
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('entries are filtered, sorted and given a test id', async () => {
  const hidden = { caption: 'Hidden', shouldShow: () => false };
  await show({ items: [{ caption: 'Upload new', order: 20 }, null, hidden, { caption: 'Remove', order: 10 }] });
  expect(getEntries()).toEqual(['RemoveOption', 'UploadNewOption']);
});

test.each<[string, MenuEntry, string[], number]>([
  ['an ordinary entry', { onPress: async () => {} }, ['click', 'close'], 0],
  ['a disabled entry', { disabled: true }, [], 0],
  ['an entry that answers false', { onPress: async () => false }, [], 0],
  ['an entry that fails', { onPress: () => Promise.reject(new Error('Failed')) }, [], 1],
])('a press on %s', async (_name, entry, told, reports) => {
  const calls: string[] = [];
  const { app } = await show({
    items: [{ caption: 'Choice', ...entry }],
    onItemClick: () => calls.push('click'),
    onClose: () => calls.push('close'),
  });
  fireEvent.press(screen.getByText('Choice'));
  await pass(200);
  expect(calls).toEqual(told);
  expect(app.errors.splice(0)).toHaveLength(reports);
});

test('a paged menu shows what its loader answered, in that order', async () => {
  const items = ['a', 'b', 'c'].map((id) => ({ id, caption: id }));
  const load = jest.fn(async () => ({ items: [{ id: 'c' }, { id: 'a' }], total: 3, totalInSet: 2 }));
  await show({ items, responsive: true, pageSize: 0, onDataSourceLoadItems: load });
  expect(load).toHaveBeenCalledWith(expect.objectContaining({ loadType: 'initial', limit: 20 }));
  expect(getEntries()).toEqual(['cOption', 'aOption']);
});

test('an empty menu is loading until the first answer, and only then empty', async () => {
  const answer = createResolvable<{ items: MenuEntry[] }>();
  await show({
    onDataSourceLoadItems: () => answer,
    renderDataSourceLoading: () => <Text>Loading</Text>,
    renderEmptyMessage: () => <Text>Nobody</Text>,
  });
  expect(screen.getByText(/.+/)).toHaveTextContent('Loading');
  answer.resolve({ items: [] });
  await pass(200);
  expect(screen.getByText(/.+/)).toHaveTextContent('Nobody');
});
