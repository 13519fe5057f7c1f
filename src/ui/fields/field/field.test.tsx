import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { DateField, type DateFieldProps } from '../date/date-field';
import { EmailField } from '../email/email-field';
import { MoneyField } from '../money/money-field';
import { PasswordField } from '../password/password-field';
import { PhoneField } from '../phone/phone-field';
import { TextField } from '../text/text-field';
import { Field } from './field';
import type { FieldOptions } from './field-props';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function blur(label: string) {
  fireEvent(screen.getByLabelText(label), 'blur');
  act(() => jest.advanceTimersByTime(25));
}

test('only what the person does is a change, and analytics never see the text', () => {
  const onChange = jest.fn();
  const onValueChange = jest.fn();
  const field = (value: string) => <TextField caption="First Name" {...{ value, onChange, onValueChange }} />;
  const { app, rerender } = renderComponent(field('Ann'));
  rerender(field(' Bea '));
  expect(screen.getByLabelText('First Name')).toHaveDisplayValue('Bea');

  fireEvent(screen.getByLabelText('First Name'), 'focus');
  fireEvent.press(screen.getByRole('button', { name: 'Clear' }));
  blur('First Name');

  expect(onChange.mock.calls.map(([value]) => value)).toEqual([null]);
  expect(onValueChange.mock.calls.map(([value, byUser]) => `${value} ${byUser}`)).toEqual([
    'Ann false',
    'Bea false',
    'null true',
    'null false',
  ]);
  expect(app.events.map(({ action, actionTarget }) => `${action} ${actionTarget}`)).toEqual([
    'focussed first_name',
    'selected clear-first_name',
    'changed first_name',
    'blurred first_name',
  ]);
  expect(JSON.stringify(app.events)).not.toMatch(/Ann|Bea/);
});

test('each kind has its keyboard, its autofill name and its way to show a value', () => {
  renderComponent(
    <>
      <EmailField />
      <PasswordField value=" secret " />
      <TextField caption="Family" field="lastName" />
      <TextField caption="Symptoms" viewOnly />
    </>,
  );
  const propsOf = (label: string) => screen.getByLabelText(label).props;
  expect(propsOf('Email Address')).toMatchObject({ keyboardType: 'email-address', autoComplete: 'email' });
  expect(propsOf('Password')).toMatchObject({ value: ' secret ', secureTextEntry: true, autoCapitalize: 'none' });
  expect(propsOf('Family').autoComplete).toBe('family-name');
  expect(propsOf('Symptoms')).toMatchObject({ value: 'No response given.', editable: false, autoComplete: 'off' });
});

test('an amount in cents is shown as money, and as a number while it is edited', () => {
  const field = createRef<InstanceOf<typeof MoneyField>>();
  renderComponent(<MoneyField ref={field} caption="Fee" scalar={100} value={1999} />);
  expect(field.current?.value()).toBe(1999);
  fireEvent(screen.getByLabelText('Fee'), 'focus');
  expect(screen.getByLabelText('Fee')).toHaveDisplayValue('19.99');
  blur('Fee');
  expect(screen.getByLabelText('Fee')).toHaveDisplayValue('$19.99');
  expect(field.current?.value()).toBe(1999);
});

test('an amount stays a number when it is set under the focus, and text when it is typed', () => {
  const field = createRef<InstanceOf<typeof MoneyField>>();
  renderComponent(<MoneyField ref={field} caption="Fee" scalar={100} />);
  fireEvent(screen.getByLabelText('Fee'), 'focus');
  act(() => void field.current?.value(2550));
  expect(field.current?.value()).toBe(2550);
  fireEvent.changeText(screen.getByLabelText('Fee'), '25.');
  expect(screen.getByLabelText('Fee')).toHaveDisplayValue('25.');
  blur('Fee');
  expect(field.current?.value()).toBe('25.');
});

test('an error ends with the value that it is about, whoever replaces that', async () => {
  const field = createRef<InstanceOf<typeof TextField>>();
  renderComponent(<TextField ref={field} caption="Directions" validate="required" />);
  await act(() => field.current?.validate(null).catch(() => {}));
  expect(screen.getByLabelText('Directions').props['aria-invalid']).toBe(true);
  act(() => void field.current?.value('Use 1 tablet twice a day.'));
  expect(screen.getByLabelText('Directions').props['aria-invalid']).toBe(false);
});

test("a field without a value starts with the developer's page data", () => {
  const pageData: Record<string, string> = { 'pageData.auth/LoginPage.a': 'flow', 'pageData.Other.b': 'page' };
  const app = Object.assign(createStandInApplication(), { getDeveloperSessionProp: (path: string) => pageData[path] });
  const page = { getComponentID: () => 'page', props: { routeInfo: { flow: 'auth', page: 'LoginPage' } } };
  renderComponent(
    <>
      <TextField caption="A" />
      <TextField caption="B" pageDataSource="Other" />
    </>,
    { app, context: { page } },
  );
  expect(screen.getByLabelText('A')).toHaveDisplayValue('flow');
  expect(screen.getByLabelText('B')).toHaveDisplayValue('page');
});

test.each<[FieldOptions, unknown[]]>([
  [
    ['a', null, 2],
    ['a a', null, '2 2'],
  ],
  [{ M: 'Male' }, ['M Male']],
  [
    [
      { value: 0, caption: 'None' },
      { value: 7, caption: 'Some' },
    ],
    ['0 None', '7 Some'],
  ],
])('the options %j read as %j', (options, read) => {
  const field = createRef<InstanceOf<typeof Field>>();
  renderComponent(<Field ref={field} options={options} />);
  expect(field.current?.iterateOptions(({ value, caption }) => [value, caption].join(' '))).toEqual(read);
});

test.each(['442079460958', '1512555018', '555-010-0199 ext. 3'])(
  'the stored phone %s stays and is good until it is changed',
  async (stored) => {
    const field = createRef<InstanceOf<typeof PhoneField>>();
    renderComponent(<PhoneField ref={field} caption="Phone" value={stored} validate="required,phone" />);
    const input = screen.getByLabelText('Phone');
    fireEvent(input, 'focus');
    blur('Phone');
    expect(field.current?.value()).toBe(stored);
    await expect(field.current?.validate(stored)).resolves.toBeUndefined();

    fireEvent.changeText(input, `${input.props.value}77`);
    await act(() => expect(field.current?.validate(field.current.value())).rejects.toBeDefined());
  },
);

describe('a date field', () => {
  const INVALID = 'Invalid date specified for Birthday (MM/DD/YYYY)';
  function renderDate(props: Partial<DateFieldProps>) {
    const field = createRef<InstanceOf<typeof DateField>>();
    renderComponent(<DateField ref={field} caption="Birthday" {...props} />);
    if (!field.current) throw new Error('The field is not mounted');
    return field.current;
  }

  test.each(['05/04/1990', '1990-05-04', '1990-05-04T00:00:00.000Z'])('holds %s as that day here', (value) => {
    expect(renderDate({ value }).value<Dayjs>()?.format('YYYY-MM-DD HH:mm')).toBe('1990-05-04 00:00');
  });

  test.each<[Partial<DateFieldProps>, string | undefined]>([
    [{ value: '13/45' }, `${INVALID}. There are only 12 months.`],
    [{ value: '13/45', caption: null }, 'Invalid date. There are only 12 months.'],
    [{ value: '13/45', hidden: true }, undefined],
    [{ value: '02/30/2024' }, `${INVALID}. That month has fewer days.`],
    [{ value: '02/29/2024' }, undefined],
    [{ value: '12/25/88' }, `${INVALID}. Please write all four digits of the year.`],
    [{ value: '12/31/0201' }, `${INVALID}. The year can’t be before 1900.`],
    [{ value: '03.11.2024' }, `${INVALID}. The month comes first.`],
    [{ value: '12/31' }, INVALID],
    [{ value: dayjs().add(2, 'day'), allowFutureDate: false }, `${INVALID}. It can’t be in the future.`],
    [{ value: dayjs(), allowFutureDate: false }, undefined],
    [{ value: '01/01/2020', allowPastDate: false }, `${INVALID}. It can’t be in the past.`],
    [{ validate: 'required' }, 'Birthday required'],
    [{}, undefined],
  ])('with %j fails with %s', async (props, message) => {
    const field = renderDate(props);
    const failure = await act(() => field.validate(field.value()).catch((error: Error) => error.message));
    expect(failure).toBe(message);
  });
});
