import { act, screen, userEvent } from '@testing-library/react-native';
import { renderWithModals } from '#/testing/render-with-modals';
import { VideoPermissionsModal } from './video-permissions-modal';

beforeEach(() => jest.useFakeTimers());

test('the cross goes back a step, while the opener removes the help at any step', async () => {
  const { stack, openModal } = renderWithModals();
  const close = await openModal(<VideoPermissionsModal />);
  await userEvent.press(screen.getByText("Can't See It?"));
  await userEvent.press(screen.getByText("Still Can't See It?"));
  await userEvent.press(screen.getByLabelText('Close'));
  expect(screen.getByText('Watch this video for help')).toBeTruthy();

  await act(close);
  expect(stack.getModals()).toEqual([]);
});
