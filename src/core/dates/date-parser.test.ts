/*
 * Checks what the parser makes of finished, half-typed and unfitting input.
 */
import { getDateParserFromFormat } from './date-parser';

const parse = (format: string, input: string) => getDateParserFromFormat(format)?.(input);

test.each([
  ['MM/DD/YYYY', '1/5/2020', { month: '01', day: '05', year: '2020', month_sep: '/', year_sep: '', day_parsed: '5' }],
  ['MM/DD/YYYY', '1', { month: '1', month_sep: undefined }],
  ['MM/DD/YYYY', '25.2.88', { month: '25', day: '02', year: '88' }],
  ['h:mma', '9:30p', { hour: '9', minute: '30', meridiem: 'pm' }],
  ['h:mm A', '9:5 p', { hour: '9', minute: '05', meridiem: 'PM' }],
])('%s reads %s', (format, input, expected) => {
  // A lone "1" stays unpadded, as it may yet become "12"; the separator in "1/" settles it as
  // "01".
  expect(parse(format, input)).toMatchObject(expected);
});

test('the result describes its format', () => {
  // `M` has length 1 but accepts two digits, for the months from 10 on. A year gets no
  // `_maxLength`.
  expect(parse('M/YYYY', '1')?.format).toEqual({
    format: 'M/YYYY',
    order: ['month', 'year'],
    month: 'M',
    month_length: 1,
    month_maxLength: 2,
    month_sep: '/',
    month_sep_length: 1,
    year: 'YYYY',
    year_length: 4,
  });
});

test('what does not fit gives nothing, however long it is', () => {
  expect(parse('MM/DD/YYYY', '')).toBeUndefined();
  expect(parse('MM/DD/YYYY', '12/12/2020x')).toBeUndefined();
  // Guards against backtracking: a pattern that tried each split of the slashes would hang here.
  expect(parse('MM/DD/YYYY hh:mm:ss', `${'/'.repeat(5000)}y`)).toBeUndefined();
});
