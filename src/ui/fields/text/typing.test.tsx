import { fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { cloneElement } from 'react';
import { renderComponent } from '#/testing/render';
import { ZipCodeField } from '#/ui/fields/address/zip-code-field';
import { DateField } from '#/ui/fields/date/date-field';
import { MoneyField } from '#/ui/fields/money/money-field';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { TextField } from './text-field';
import type { TextFieldProps } from './text-field-props';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Edits like a phone's input. "|" is the caret, "<" the backspace key, and a longer entry a paste. */
function edit(field: ReactElement<TextFieldProps>, start: string, keys: string | string[]): string {
  let caret = start.indexOf('|');
  const setSelection = (position: number) => {
    caret = position;
  };
  const inputRef = (input: object | null) => input && Object.assign(input, { setSelection });
  renderComponent(cloneElement(field, { testID: 'input', value: start.replace('|', ''), inputRef }));
  const input = screen.getByTestId('input');
  const shown = (): string => input.props.value;
  fireEvent(input, 'focus');

  for (const key of keys) {
    const head = key === '<' ? shown().slice(0, caret - 1) : shown().slice(0, caret) + key;
    const text = head + shown().slice(caret);
    caret = head.length;
    fireEvent(input, 'change', { nativeEvent: { text, selection: { start: caret, end: caret } } });
    fireEvent.changeText(input, text);
  }
  return `${shown().slice(0, caret)}|${shown().slice(caret)}`;
}

test.each<[string, string | string[], string]>([
  ['|', '555x0100199', '555-010-0199|'],
  ['|', '55501001999', '555-010-01999|'],
  ['|', '+1 512 555 0188', '512-555-0188|'],
  ['|', '1512555', '1 512-555|'],
  ['|', '+44 20 7946 0958', '+442079460958|'],
  ['|', '+<5', '5|'],
  ['555-12|3-4567', '<9', '555-19|3-4567'],
  ['555-|123-4567', '<7', '557|-123-4567'],
  ['5|55-1', '55', '555|-551'],
  ['|', ['(555) 123-4567'], '555-123-4567|'],
  ['|', ['+1 (555) 123-4567'], '555-123-4567|'],
  ['|', ['+44 (0)20 7946 0958'], '+442079460958|'],
  ['|', '+44 (0)20 7946 0958', '+442079460958|'],
  ['|', '+39 06 4991', '+39064991|'],
])('phone: %s and %j give %s', (start, keys, result) => {
  expect(edit(<PhoneField />, start, keys)).toBe(result);
});

test.each<[string, string | string[], string]>([
  ['|', '02292020', '02/29/2020|'],
  ['|', '03.11.2024', '03.11.2024|'],
  ['|', '3.11.', '3.11.|'],
  ['|', '03.<', '0|'],
  ['|', '02302024', '02/30/2024|'],
  ['|', '1990-02-01', '02/01/1990|'],
  ['|', '2012/11/05', '11/05/2012|'],
  ['|', '20.12.1988', '20.12.1988|'],
  ['|', '1/2/88', '01/02/88|'],
  ['|', '1/2/1990x1', '01/02/1990|'],
  ['|', '12<', '1|'],
  ['|', '1231<', '12/3|'],
  ['|', '123<', '12/|'],
  ['1|1/30/2021', '<', '0|1/30/2021'],
  ['1|2/31/2021', '<1', '1|2/31/2021'],
  ['12/25|/2020', '<6', '12/26|/2020'],
  ['12/25|/2020', '<<14', '12/14|/2020'],
  ['12/|25/2020', '<1', '11|/25/2020'],
  ['|09/25/2020', '10/31', '10/31|/2020'],
  ['|', ['12-25-2020'], '12/25/2020|'],
  ['|', ['1990-05-04'], '05/04/1990|'],
  ['|', ['25.12.1988'], '25.12.1988|'],
  ['|', ['1990.05.04'], '05/04/1990|'],
])('date: %s and %j give %s', (start, keys, result) => {
  expect(edit(<DateField />, start, keys)).toBe(result);
});

test.each<[string, string | string[], string, string]>([
  ['|', '78701-1234', '78701-1234|', '787011234'],
  ['|', '787011234', '78701-1234|', '787011234'],
  ['|', ['78701 1234'], '78701-1234|', '787011234'],
  ['|', '78701', '78701|', '78701'],
  ['78701-1234|', '<<<<<', '78701|', '78701'],
  ['78701-|1234', '<', '7870|-1234', '7870-1234'],
  ['|', 'K1A 0B1', 'K1A 0B1|', 'K1A 0B1'],
])('zip code: %s and %j give %s and hold %s', (start, keys, result, held) => {
  const onChange = jest.fn();
  expect(edit(<ZipCodeField onChange={onChange} />, start, keys)).toBe(result);
  expect(onChange.mock.lastCall[0]).toBe(held);
});

test.each([
  ['h:mma', '1030a', '10:30am|'],
  ['h:mma', '9:05p<', '9:05|'],
  ['hh:mm A', '0905p', '09:05 PM|'],
  ['YYYY-MM-DD', '20201225', '2020-12-25|'],
])('the format %s takes %s in the morning too', (format, keys, result) => {
  jest.setSystemTime(new Date(2024, 0, 1, 8));
  expect(edit(<DateField format={format} />, '|', keys)).toBe(result);
});

test('an amount takes nothing that would make it unreadable', () => {
  expect(edit(<MoneyField />, '1|2.5', 'x0.')).toBe('10|2.5');
  expect(edit(<MoneyField />, '|', ['$1,200.50'])).toBe('1,200.50|');
  expect(edit(<MoneyField />, '|', '12,50')).toBe('12,50|');
  expect(edit(<MoneyField />, '|', ['1.200,50'])).toBe('|');
});

test("a formatter's marker places the caret and never leaves the field", () => {
  const onChange = jest.fn();
  const onFormatValue: TextFieldProps['onFormatValue'] = (value, _step, { setCaretPos }) =>
    typeof value === 'string' ? setCaretPos(value, 1) : value;
  expect(edit(<TextField onFormatValue={onFormatValue} onChange={onChange} />, 'a|c', 'b')).toBe('a|bc');
  expect(onChange.mock.lastCall[0]).toBe('abc');
  expect(onChange.mock.lastCall[2].value()).toBe('abc');
});

test.each([
  ['Amoxicillin 500 mg|', 'Amoxicillin 500 mg|\nSick note until Sunday.'],
  ['Rest. Ib|', 'Fever. Rest. Ib|\nSick note.'],
  ['500 mg.| Rest.', 'Ibuprofen 400 mg.\n500 mg.| Rest. Fluids.'],
  ['За|щит|а.', 'Сон. За|щит|а.'],
  ['Since M|ay.', 'Since Ju|ne. More.'],
  ['|', 'Since May.|'],
  ['#cold|', 'Runny nose. Cough.|'],
  ['|Since May.', 'None. |Since May.'],
])("the caret stays where it was in %j when others' words make it %j", (start, result) => {
  const setSelection = jest.fn();
  const inputRef = (input: object | null) => input && Object.assign(input, { setSelection });
  const draw = (marked: string) => <TextField testID="input" value={marked.replaceAll('|', '')} inputRef={inputRef} />;
  const placesIn = (marked: string) => [marked.indexOf('|'), marked.lastIndexOf('|') - marked.split('|').length + 2];
  const { rerender } = renderComponent(draw(''));
  const input = screen.getByTestId('input');
  fireEvent(input, 'focus');
  fireEvent.changeText(input, start.replaceAll('|', ''));
  rerender(draw(start));
  const [from, to] = placesIn(start);
  fireEvent(input, 'selectionChange', { nativeEvent: { selection: { start: from, end: to } } });
  expect(setSelection).not.toHaveBeenCalled();

  rerender(draw(result));
  expect(setSelection.mock.calls).toEqual([placesIn(result)]);
});

test.each([
  ['a key that was pressed before they came up', 0, 'No fever. R', 'No fever.'],
  ['a key after them', 0, 'No fever.\nSick note. R', 'No fever.\nSick note.'],
  ['their removal', 0, 'No fever.', 'No fever.\nSick note.'],
  ['the removal of the whole text', 2001, '', 'No fever.\nSick note.'],
])("after others' words %s tells which text it has changed", (_name, pause, typed, changed) => {
  const onChange = jest.fn();
  const inputRef = (input: object | null) => input && Object.assign(input, { setSelection: () => {} });
  const draw = (value: string) => <TextField testID="input" value={value} inputRef={inputRef} onChange={onChange} />;
  const { rerender } = renderComponent(draw('No fever.'));
  fireEvent(screen.getByTestId('input'), 'focus');
  rerender(draw('No fever.\nSick note.'));
  jest.advanceTimersByTime(pause);
  fireEvent.changeText(screen.getByTestId('input'), typed);
  expect(onChange.mock.lastCall[2].changedText).toBe(changed);
});

test('no key is lost while the page slides in', () => {
  const navigator = {
    currentScene: undefined,
    stateUpdatesAreFrozen: () => true,
    updateHeaderBar() {},
    mayGoBack: () => true,
    scrollToPosition() {},
    scrollToView() {},
  };
  const context = { page: { getComponentID: () => 'page' }, navigator };
  renderComponent(<TextField testID="input" />, { context });
  const input = screen.getByTestId('input');
  fireEvent(input, 'focus');
  fireEvent.changeText(input, 'E');
  expect(input.props.value).toBe('E');
});
