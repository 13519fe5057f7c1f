import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { replaceFacility } from '#/phone/facility';
import { safeArea } from '#/phone/screen/safe-area';
import { AboveKeyboard } from './above-keyboard';

test('the content ends at the keyboard, also below a status bar', async () => {
  const [statusBar, height, keyboardTop] = [24, 728, 462];
  replaceFacility(safeArea, { getInsets: () => ({ top: statusBar, bottom: 48 }) });
  render(<AboveKeyboard testID="content" />);
  const content = screen.getByTestId('content');
  fireEvent(content, 'layout', { persist() {}, nativeEvent: { layout: { x: 0, y: 0, height } } });
  await act(async () => {
    DeviceEventEmitter.emit('keyboardDidShow', { duration: 0, endCoordinates: { screenY: keyboardTop } });
  });
  expect(screen.getByTestId('content')).toHaveStyle({ paddingBottom: statusBar + height - keyboardTop });
});
