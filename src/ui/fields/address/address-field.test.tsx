/*
 * Checks the address field through its drawn parts: taking a ZIP suggestion, keeping the error of
 * the first line, and leaving the address with the submit key. Fake timers step over the delay
 * before suggestions appear.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import type { InstanceOf } from '#/framework/component/types';
import { permissions } from '#/phone/device/permissions';
import { replaceFacility } from '#/phone/facility';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { AddressField } from './address-field';

beforeEach(() => {
  jest.useFakeTimers();
  // An editable address field asks for the location permission as it is constructed, so the answer
  // must be ready before drawing.
  replaceFacility(permissions, { requestPermissions: async () => ({ all: true }) });
});
afterEach(() => jest.useRealTimers());

test('the ZIP suggestion replaces the address, which stays verified until a change by hand', async () => {
  const onChange = jest.fn();
  renderComponent(<AddressField value={{ id: 7, line1: '1 Elm St', city: 'Reno' }} onChange={onChange} />);
  fireEvent(screen.getByTestId('addressLine1'), 'focus');
  fireEvent.changeText(screen.getByTestId('addressLine1'), ' 95112');
  // Just over the 750 ms that the field waits before it looks for suggestions.
  await pass(760);
  fireEvent.press(screen.getByRole('option', { name: 'ZIP CODE: 95112' }));
  // The id 7 and the city Reno are gone, since a taken ZIP code starts from an empty address.
  expect(onChange.mock.lastCall[0]).toEqual({ line1: '95112', zip: '95112', details: true, verified: true });
  expect(screen.getByTestId('city').props.value).toBe('');

  fireEvent.changeText(screen.getByTestId('city'), 'San Jose');
  // A part changed by hand keeps the ZIP code but resets `details`, and `verified` follows from
  // that.
  expect(onChange.mock.lastCall[0]).toMatchObject({ zip: '95112', city: 'San Jose', details: null, verified: false });
});

test('an empty first line stays marked while another part is filled in', async () => {
  const address = createRef<InstanceOf<typeof AddressField>>();
  renderComponent(<AddressField ref={address} />);
  // A rejected validation is swallowed, because the test looks at the marks on the fields.
  await act(async () => address.current?.validate().catch(() => {}));
  const [line, city] = [screen.getByTestId('addressLine1'), screen.getByLabelText('City')];
  await act(async () => fireEvent.changeText(city, 'Mesa'));
  // With only a city, the record for the first line is still null, as before; its value didn't
  // change, so its error stays.
  expect([line, city].map(({ props }) => props['aria-invalid'])).toEqual([true, false]);
});

test('a ZIP code taken by the submit key is not offered any more', async () => {
  const onChange = jest.fn();
  renderComponent(<AddressField extraFields={false} onChange={onChange} />);
  const line = screen.getByTestId('addressLine1');
  fireEvent(line, 'focus');
  fireEvent.changeText(line, '95112');
  fireEvent(line, 'submitEditing');
  fireEvent(line, 'focus');
  // Long enough for a new search after the second focus. The ZIP code was remembered when the
  // submit key took it, so the search leaves it out.
  await pass(800);
  // The address gets its `zip` even though the ZIP field isn't drawn here.
  expect(onChange.mock.lastCall[0]).toMatchObject({ zip: '95112', verified: true });
  expect(screen.queryByRole('option')).toBeNull();
});

test('the submit key in the last part moves on among the fields of the outer form', () => {
  const { app } = renderComponent(
    <Form>
      <AddressField field="home" />
      <TextField field="phone" />
    </Form>,
  );
  fireEvent(screen.getByTestId('zipCode'), 'submitEditing');
  const named = (field: string) => ({ props: { field } });
  // The outer form sees the address as one component: `home` has the focus, and the inner parts
  // aren't in the list.
  expect(app.focusNextComponent.mock.calls).toMatchObject([
    [{ focussedComponent: named('home'), components: [named('home'), named('phone')] }],
  ]);
});
