import { act, fireEvent, screen } from '@testing-library/react-native';
import { TextInput } from 'react-native';
import { replaceFacility } from '#/phone/facility';
import { keyboard } from '#/phone/screen/keyboard';
import { pass } from '#/testing/fake-time';
import { renderWithModals } from '#/testing/render-with-modals';
import { AlertModal } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import { ConfirmModal } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import { GenericModal } from '#/ui/toolkit/dialogs/generic-modal/generic-modal';
import type { ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const fadeOut = () => pass(500);
const press = (name: string) => act(async () => fireEvent.press(screen.getByRole('button', { name })));
const results = (handler: jest.Mock) => handler.mock.calls.map(([close]: [ModalResult]) => close.result);

test('only the top modal shows, and the one under it comes back as it was', async () => {
  const { openModal } = renderWithModals();
  await openModal(
    <GenericModal title="Note">
      <TextInput aria-label="Text" />
    </GenericModal>,
  );
  const input = screen.getByLabelText('Text');
  await openModal(<AlertModal message="Saved" />);
  expect(screen.queryByText('Note')).toBeNull();
  await press('Okay');
  expect(screen.getByLabelText('Text')).toBe(input);
});

test('what opens over a modal on whose answer somebody waits lies beneath it', async () => {
  const { openModal } = renderWithModals();
  await openModal(<AlertModal message="Called" denyButtonCaption="Later" staysOnTop />);
  await openModal(<AlertModal message="Saved" />);
  expect(screen.queryByText('Saved')).toBeNull();
  await press('Later');
  expect(screen.getByText('Saved')).toBeOnTheScreen();
});

test('a modal has the keyboard go, which would cover it', async () => {
  const dismiss = jest.fn();
  replaceFacility(keyboard, { dismiss });
  const { openModal } = renderWithModals();
  await openModal(<AlertModal message="Saved" />);
  expect(dismiss).toHaveBeenCalledTimes(1);
});

test('a closer tells the caller once, however often it is called', async () => {
  const { openModal } = renderWithModals();
  const onClose = jest.fn();
  const close = await openModal(<AlertModal message="Wait" onClose={onClose} />);
  await act(() => Promise.all([close(), close()]));
  await fadeOut();
  await close();
  expect(onClose.mock.calls).toEqual([[{ event: null, result: -2 }]]);
  expect(screen.queryByText('Wait', { includeHiddenElements: true })).toBeNull();
});

test('a refused closer leaves the modal, which can still close later', async () => {
  const { openModal, stack } = renderWithModals();
  const onClose = jest.fn().mockReturnValueOnce(false);
  const close = await openModal(<AlertModal onClose={onClose} />);
  expect(await close()).toBe(false);
  await press('Okay');
  await fadeOut();
  expect(results(onClose)).toEqual([-2, 0]);
  expect(stack.isModalActive()).toBe(false);
});

test('emptying the stack tells each caller once, and none can refuse', async () => {
  const { openModal, stack } = renderWithModals();
  const onClose = jest.fn(() => false);
  const modal = <AlertModal message="Twice" onClose={onClose} />;
  const close = await openModal(modal);
  await openModal(modal);
  act(() => {
    stack.showAlertModal({ message: 'Never drawn', onClose });
    stack.popAllModals();
  });
  await fadeOut();
  await close();
  expect(results(onClose)).toEqual([-2, -2, -2]);
  expect(screen.queryByText('Twice', { includeHiddenElements: true })).toBeNull();
});

test('only what the back button has closed was not taken away', async () => {
  const { openModal, stack } = renderWithModals();
  const onClose = jest.fn();
  for (const close of [stack.dismissAllModals, stack.popAllModals]) {
    await openModal(<AlertModal onClose={onClose} />);
    act(close);
    await fadeOut();
  }
  expect(onClose.mock.calls).toMatchObject([[{ isRemoved: false }], [{ isRemoved: true }]]);
});

test('a Yes that empties the stack, as a change of page does, is still reported as Yes', async () => {
  const { openModal, stack } = renderWithModals();
  const onClose = jest.fn();
  const onConfirm = async () => {
    stack.popAllModals();
    await new Promise((resolve) => setTimeout(resolve, 900));
  };
  await openModal(<ConfirmModal onConfirm={onConfirm} onClose={onClose} />);
  await press('Yes');
  await fadeOut();
  await fadeOut();
  expect(results(onClose)).toEqual([1]);
});
