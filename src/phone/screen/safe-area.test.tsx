/*
 * Plays the native listener's part by calling its `onChange` by hand, then checks the margins and
 * the number of notices.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { SafeAreaListener } from 'react-native-safe-area-context';
import { safeArea } from './safe-area';

test('the app follows the strips of the window', () => {
  const onChange = jest.fn();
  const stop = safeArea.onChange(onChange);
  render(
    <safeArea.Frame>
      <Text>app</Text>
    </safeArea.Frame>,
  );
  const { onChange: measure } = screen.UNSAFE_getByType(SafeAreaListener).props;
  // The repeated 48 tells nobody, so three measurements make two calls. The top of 30 survives
  // only off iOS.
  for (const bottom of [48, 48, 24]) act(() => void measure({ insets: { top: 30, bottom, left: 0, right: 0 } }));
  expect(screen.getByText('app').parent?.parent).toHaveStyle({ marginTop: 30, marginBottom: 24 });
  expect([safeArea.getInsets(), onChange.mock.calls.length]).toEqual([{ top: 30, bottom: 24 }, 2]);
  stop();
});
