import { act, fireEvent, screen } from '@testing-library/react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { createResolvable } from '#/core/utils/promises';
import { renderComponent } from '#/testing/render';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { Button, type ButtonProps } from './button';

const getControl = () => screen.getByTestId('control');
const press = () => act(async () => fireEvent.press(getControl()));
const querySpinner = () => screen.queryByTestId('button-spinner', { includeHiddenElements: true });

test.each([false, true])('a slow press runs once and then frees the button (disableWaiting: %s)', async (quiet) => {
  const answer = createResolvable();
  const onPress = jest.fn(() => answer);
  const { app } = renderComponent(<Button testID="control" caption="Pay" disableWaiting={quiet} onPress={onPress} />);

  await act(async () => {
    fireEvent.press(getControl());
    fireEvent.press(getControl());
  });
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(app.events).toHaveLength(2);
  expect(screen.getByRole('button', { name: 'Pay' })).toBeBusy();
  expect(querySpinner() === null).toBe(quiet);

  await act(async () => answer.resolve());
  expect(querySpinner()).toBeNull();
  await press();
  expect(onPress).toHaveBeenCalledTimes(2);
});

test('a button that was told to wait still takes presses', async () => {
  const onPress = jest.fn();
  renderComponent(<Button testID="control" caption="Pay" waiting onPress={onPress} />);
  await press();
  expect(querySpinner()).not.toBeNull();
  expect(onPress).toHaveBeenCalledTimes(1);
});

test.each<[ButtonProps, string]>([
  [{ caption: 'Continue to Payment!' }, 'continueToPayment'],
  [{ caption: 'Save & Exit' }, 'saveExit'],
  [{ caption: 'Далее' }, ''],
  [{ caption: { term: 'upload_new' } }, 'uploadNew'],
  [{ caption: 'Save', testID: 'saveButton' }, 'saveButton'],
  [{ caption: 'Save', testID: 'saveButton', eventID: 'store' }, 'store'],
])('%j is reported as "%s"', async (props, actionTarget) => {
  const { app } = renderComponent(<Button {...props} />);
  await act(async () => fireEvent.press(screen.getByRole('button')));
  expect(app.events).toMatchObject([{ action: 'selected', actionTarget, targetType: 'button' }]);
  expect(app.keepAliveHeartbeat).toHaveBeenCalled();
});

test('a disabled button looks it, unless it is at work itself', () => {
  renderComponent(<Button testID="control" caption="Cancel" theme="white" disabled />);
  expect(getControl()).toHaveStyle({ opacity: 0.4 });
  screen.rerender(<Button testID="control" caption="Pay" disabled waiting />);
  expect(getControl()).not.toHaveStyle({ opacity: 0.4 });
});

test('a function child can draw the default content, spinner included', () => {
  renderComponent(
    <Button caption="Pay" waiting>
      {(record, button) => button.renderDefaultContent({ ...record, caption: 'Pay now' })}
    </Button>,
  );
  expect(screen.getByText('Pay now')).toHaveStyle({ opacity: 0 });
  expect(querySpinner()).not.toBeNull();
});

type ControlProps = { onPress: () => unknown; disabled?: boolean };

describe.each([
  ['Button', (props: ControlProps) => <Button testID="control" caption="Save" {...props} />],
  ['IconButton', (props: ControlProps) => <IconButton testID="control" icon="close" {...props} />],
  ['Link', (props: ControlProps) => <Link testID="control" caption="Save" {...props} />],
  ['raw Link', (props: ControlProps) => <Link testID="control" caption="Save" raw {...props} />],
])('%s', (_name, Control) => {
  const Saver = componentFactory(
    'Saver',
    ({ Parent }) =>
      class Saver extends Parent {
        declare readonly props: ComponentProps & { failure: unknown; isShown: boolean };

        saveAction() {
          return Promise.reject(this.props.failure);
        }

        override render() {
          return <Control onPress={() => (this.props.isShown ? this.runAction('save') : this.saveAction())} />;
        }
      },
  );

  test.each([
    ['a refusal that was shown', new Error('Declined'), true, 0],
    ['a thrown text that was shown', 'Declined', true, 0],
    ['a failure that nobody was shown', new Error('Declined'), false, 2],
    ['a bug, though it was shown', new TypeError('x is not a function'), true, 2],
  ])('two presses that end in %s', async (_case, failure, isShown, reports) => {
    const info = jest.spyOn(console, 'info').mockImplementation(() => {});
    const { app } = renderComponent(<Saver failure={failure} isShown={isShown} />);
    await press();
    await press();
    // The second run took down the toast of the first.
    expect(app.toasts).toHaveLength(isShown ? 1 : 0);
    expect(app.errors.splice(0)).toHaveLength(reports);
    info.mockRestore();
  });

  test('does nothing while disabled', async () => {
    const onPress = jest.fn();
    const { app } = renderComponent(Control({ onPress, disabled: true }));
    await press();
    expect(getControl()).toBeDisabled();
    expect(onPress).not.toHaveBeenCalled();
    expect(app.events).toEqual([]);
  });
});
