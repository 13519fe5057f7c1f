/*
 * Renders the camera help dialog on a modal stack and checks what closes it and what doesn't.
 */
import { act, screen, userEvent } from '@testing-library/react-native';
import { replaceFacility } from '#/phone/facility';
import { links } from '#/phone/links/links';
import { renderWithModals } from '#/testing/render-with-modals';
import { VideoPermissionsModal } from './video-permissions-modal';

beforeEach(() => jest.useFakeTimers());

test("opens the phone's settings, where alone a refusal can be taken back", async () => {
  const openSettings = jest.fn(async () => {});
  // Must come before the press, which then reaches the mock and not the device.
  replaceFacility(links, { openSettings });
  const { stack, openModal } = renderWithModals();
  await openModal(<VideoPermissionsModal />);
  expect(screen.getByText(/in your phone's settings so your patient can see you/)).toBeTruthy();
  await userEvent.press(screen.getByText('Open Settings'));
  // One call, and one modal left: the button's handler resolves to false, which keeps the dialog
  // open.
  expect([openSettings.mock.calls.length, stack.getModals().length]).toEqual([1, 1]);
});

test('the cross goes back a step, while the opener removes the help at any step', async () => {
  const { stack, openModal } = renderWithModals();
  const close = await openModal(<VideoPermissionsModal />);
  await userEvent.press(screen.getByText("Can't See It?"));
  await userEvent.press(screen.getByText("Still Can't See It?"));
  // Two links led from step 0 to step 2, so one press on the cross lands on step 1.
  await userEvent.press(screen.getByLabelText('Close'));
  expect(screen.getByText('Watch this video for help')).toBeTruthy();

  // The cross would go back to step 0 from here, while the opener's closer empties the stack.
  await act(close);
  expect(stack.getModals()).toEqual([]);
});
