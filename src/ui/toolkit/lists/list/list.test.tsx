import { act, fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { renderComponent } from '#/testing/render';
import { List } from './list';

const text = (content: string) => <Text testID="line">{content}</Text>;
const lines = () => screen.getAllByTestId('line').map((line) => line.props.children);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('an end that was near from the start is reported after the first drag, and not before', () => {
  const onEndReached = jest.fn();
  renderComponent(
    <List
      testID="list"
      data={['a', 'b']}
      itemHeight={60}
      renderItem={({ item }) => text(item)}
      {...{ onEndReached }}
    />,
  );
  const { props } = screen.getByTestId('list');
  const scrollTo = (y: number) =>
    act(() => {
      const sizes = { contentSize: { width: 390, height: 120 }, layoutMeasurement: { width: 390, height: 100 } };
      props.onContentSizeChange(390, 120);
      props.onScroll({ timeStamp: 1, nativeEvent: { ...sizes, contentOffset: { x: 0, y } } });
    });
  scrollTo(0);
  expect(onEndReached).not.toHaveBeenCalled();
  fireEvent(screen.getByTestId('list'), 'scrollBeginDrag', { nativeEvent: {} });
  scrollTo(5);
  expect(onEndReached).toHaveBeenCalledTimes(1);
});

test.each([
  [
    [
      { title: 'One', data: ['a', 'b', 'c'] },
      { title: 'Two', data: ['d'] },
    ],
    'Top One a - b - c Two d Bottom',
  ],
  [[], 'Top Nothing Bottom'],
])('the simple view draws everything in order', (sections, expected) => {
  renderComponent(
    <List<string>
      simpleView
      grouped
      data={sections}
      renderItem={({ item }) => text(item)}
      renderSectionHeader={({ section }) => text(section.title ?? '')}
      renderHeader={() => text('Top')}
      renderFooter={() => text('Bottom')}
      renderEmpty={() => text('Nothing')}
      renderSeparator={() => text('-')}
    />,
  );
  expect(lines().join(' ')).toBe(expected);
});
