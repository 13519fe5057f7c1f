import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { Toast } from './toast';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const press = (name: string) => act(async () => fireEvent.press(screen.getByRole('button', { name })));

test.each([
  ['Saved', 'Saved.'],
  ['Saved.', 'Saved.'],
  ['Really?', 'Really?'],
])('"%s" is shown as "%s"', (message, shown) => {
  renderComponent(<Toast message={message} />);
  expect(screen.getByRole('alert')).toHaveTextContent(shown);
});

test.each([
  ['success', 'status', 1],
  ['info', 'status', 1],
  ['warning', 'alert', 0],
  [undefined, 'alert', 0],
] as const)('a toast of type %s is a %s and closes %i times in 5 s, whatever its text does', (type, role, closes) => {
  const onClose = jest.fn();
  const { rerender } = renderComponent(<Toast type={type} message="First" onClose={onClose} />);
  jest.advanceTimersByTime(4999);
  rerender(<Toast type={type} message="Second" onClose={onClose} />);
  expect(screen.getByRole(role)).toHaveTextContent('Second.');
  expect(onClose).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(onClose).toHaveBeenCalledTimes(closes);
});

test('an action replaces the close button, and closes the toast unless it refuses or fails', async () => {
  const onClose = jest.fn();
  const onPress = jest.fn().mockReturnValueOnce(false).mockRejectedValueOnce(new Error('No connection'));
  const { app } = renderComponent(<Toast message="Offline" action={{ caption: 'Retry', onPress }} onClose={onClose} />);
  expect(screen.queryByTestId('buttonCloseToast')).toBeNull();
  await press('Retry');
  await press('Retry');
  expect(app.errors.splice(0)).toHaveLength(1);
  expect(onClose).not.toHaveBeenCalled();
  await press('Retry');
  expect(onClose).toHaveBeenCalledTimes(1);
});
