import { fireEvent, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { SceneContainer } from './scene-container';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['comes', 0, 56, 356, 300],
  ['goes', 56, 0, 244, 300],
  ['goes, and the end of the page has followed', 56, 0, 244, 244],
])('what is read stays in its place as a message above the page %s', async (_case, before, after, expected, offset) => {
  const { rerender } = renderComponent(<SceneContainer scrolls coveredHeight={before} />);
  const view = screen.UNSAFE_getByType(ScrollView);
  const scrollTo = (y: number) => fireEvent.scroll(view, { nativeEvent: { contentOffset: { y } } });
  scrollTo(300);
  rerender(<SceneContainer scrolls coveredHeight={after} />);
  scrollTo(offset);
  await pass(0);
  expect(view.instance.scrollTo).toHaveBeenLastCalledWith({ x: 0, y: expected, animated: false });
});
