import { act, fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { createResolvable } from '#/core/utils/promises';
import { renderComponent } from '#/testing/render';
import { renderWithModals } from '#/testing/render-with-modals';
import { AlertModal } from '../alert-modal/alert-modal';
import { ConfirmModal } from '../confirm-modal/confirm-modal';
import type { ModalResult } from '../modal/modal-result';
import { GenericModal } from './generic-modal';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const press = (name: string) => act(async () => fireEvent.press(screen.getByRole('button', { name })));

test.each([
  ['Yes', ['onConfirm 1', 'onClose 1']],
  ['No', ['onDeny 0', 'onClose 0']],
  ['Close', ['onDeny -1', 'onClose -1']],
])('%s on a confirm tells %j', async (name, expected) => {
  const { stack } = renderWithModals();
  const told: string[] = [];
  const note = ({ eventName, result }: ModalResult) => void told.push(`${eventName} ${result}`);
  act(() => void stack.showConfirmModal({ closeButton: true, onConfirm: note, onDeny: note, onClose: note }));
  expect(screen.getByLabelText('Confirm').props.role).toBe('alertdialog');
  await press(name);
  expect(told).toEqual(expected);
  expect(stack.isModalActive()).toBe(false);
});

test('a handler that refuses or fails keeps the dialog open for another try', async () => {
  const { openModal, stack, app } = renderWithModals();
  const failure = new Error('No connection');
  const onConfirm = jest.fn().mockReturnValueOnce(false).mockRejectedValueOnce(failure).mockReturnValue(0);
  const onClose = jest.fn();
  await openModal(<ConfirmModal onConfirm={onConfirm} onClose={onClose} />);
  await press('Yes');
  await press('Yes');
  expect(onClose).not.toHaveBeenCalled();
  expect(app.errors.splice(0)).toEqual([failure]);
  await press('Yes');
  expect(stack.isModalActive()).toBe(false);
});

test('a button whose own handler failed passes the failure on and takes presses again', async () => {
  const { openModal, stack, app } = renderWithModals();
  const failure = new Error('No connection');
  const onPress = jest.fn().mockRejectedValueOnce(failure);
  await openModal(<GenericModal buttons={[{ caption: 'Send', onPress }]} />);
  await press('Send');
  expect(app.errors.splice(0)).toEqual([failure]);
  expect(stack.isModalActive()).toBe(true);
  await press('Send');
  expect(stack.isModalActive()).toBe(false);
});

test('while a close waits, no button does anything', async () => {
  const { openModal } = renderWithModals();
  const saving = createResolvable();
  const [onConfirm, onOther, onClose] = [jest.fn(() => saving), jest.fn(), jest.fn()];
  await openModal(
    <ConfirmModal
      {...{ onConfirm, onClose }}
      onDeny={onOther}
      buttons={(own) => [...own, { caption: 'Later', onPress: onOther }]}
    />,
  );
  for (const name of ['Yes', 'Yes', 'No', 'Later']) await press(name);
  await act(async () => saving.resolve());
  expect([onConfirm, onOther, onClose].map((handler) => handler.mock.calls.length)).toEqual([1, 0, 1]);
});

test('rows come in the order of their groups, without blank or hidden buttons', () => {
  const groups = ['x', '10', 2, undefined].map((group) => ({ group, caption: `in ${group}` }));
  const buttons = [...groups, null, { caption: 'in hiding', onShouldShow: () => false }, <Text key="t">in text</Text>];
  renderComponent(<GenericModal inline buttons={buttons} />);
  const shown = screen.getAllByText(/^in /).map((text) => text.props.children);
  expect(shown).toEqual(['in undefined', 'in text', 'in 2', 'in 10', 'in x']);
});

test('a function child can show the message, and a closed inline dialog draws nothing', async () => {
  renderComponent(
    <AlertModal inline title={null} message={{ term: 'cancel' }}>
      {({ ref }) => <Text>Above: {ref.renderMessage()}</Text>}
    </AlertModal>,
  );
  expect(screen.getByText('Above: Cancel')).toBeTruthy();
  expect(screen.queryByText('Alert')).toBeNull();
  await press('Okay');
  expect(screen.toJSON()).toBeNull();
});

test('a dialog that fails to draw can still be closed', async () => {
  const { openModal, stack, app } = renderWithModals();
  const failure = new Error('No such record');
  const onClose = jest.fn();
  const fail = () => {
    throw failure;
  };
  await openModal(<GenericModal buttons={fail} onClose={onClose} />);
  expect(app.errors.splice(0)).toEqual([failure]);
  await press('Close');
  expect(onClose).toHaveBeenCalledWith(expect.objectContaining({ result: -2 }));
  expect(stack.isModalActive()).toBe(false);
});

test('content given as a plain text is drawn in a text view', () => {
  renderComponent(<AlertModal inline>Saved</AlertModal>);
  expect(screen.getByText('Saved')).toBeOnTheScreen();
});
