import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { createRef } from 'react';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { CardExpiryDateField } from './card-expiry-date-field';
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

test.each([
  ['08/31', '08/2031', undefined],
  ['0831', '08/2031', undefined],
  ['8/2031', '08/2031', undefined],
  ['13/2031', '13/2031', /only 12 months/],
  ['13/31', '13/2031', /only 12 months/],
])('an expiry typed as %s is checked as %s', async (typed, shown, refusal) => {
  const field = createRef<InstanceOf<typeof CardExpiryDateField>>();
  renderComponent(<CardExpiryDateField ref={field} testID="expiry" />);
  const input = screen.getByTestId('expiry');
  fireEvent(input, 'focus');
  for (const key of typed) fireEvent.changeText(input, input.props.value + key);
  const refused = await act(() => field.current?.validate(field.current.value()).then(() => '', String));
  expect(input).toHaveDisplayValue(shown);
  expect(refused).toMatch(refusal ?? /^$/);
});
