import { fireEvent, screen, userEvent } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { CardNumberField } from './card-number-field';
import { CardSecurityCodeField } from './card-security-code-field';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['4242-4242 4', '4242 4242 4', 'Visa'],
  ['5555 5555 5555 4444 3', '5555 5555 5555 4444', 'Mastercard'],
  ['50', '50', undefined],
])('a card number typed as %s shows as %s with the symbol of %s', (typed, shown, brand) => {
  const onChange = jest.fn();
  renderComponent(<CardNumberField testID="number" onChange={onChange} />);
  fireEvent.changeText(screen.getByTestId('number'), typed);
  expect(screen.getByTestId('number')).toHaveDisplayValue(shown);
  expect(onChange.mock.calls.map(([value]) => value)).toEqual([shown.replaceAll(' ', '')]);
  expect(screen.queryByLabelText(/^(Visa|Mastercard)$/)?.props['aria-label']).toBe(brand);
});

test.each([
  [undefined, 1],
  [false, 0],
])('after an answer of %s the link opens %i dialogs', async (answer, count) => {
  const onWhere = jest.fn(() => answer);
  const { app } = renderComponent(<CardSecurityCodeField caption="Code" onWhere={onWhere} />);
  await userEvent.press(screen.getByTestId('cvcWhere'));
  expect([onWhere.mock.calls.length, app.modals.length]).toEqual([1, count]);
});
