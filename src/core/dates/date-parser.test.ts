import { getDateParserFromFormat } from './date-parser';

const parse = (format: string, input: string) => getDateParserFromFormat(format)?.(input);

test.each([
  ['MM/DD/YYYY', '1/5/2020', { month: '01', day: '05', year: '2020', month_sep: '/', year_sep: '', day_parsed: '5' }],
  ['MM/DD/YYYY', '1', { month: '1', month_sep: undefined }],
  ['MM/DD/YYYY', '13/40/2021', { month: '12', day: '31' }],
  ['MM/DD/YYYY', '00002021', { month: '1', day: '1', year: '2021' }],
  ['MM/DD/YY', '1/1/5', { year: '2005' }],
  ['MM/DD/YY', '1/1/19', { year: '2019' }],
  ['h:mma', '9:30p', { hour: '9', minute: '30', meridiem: 'pm' }],
  ['h:mm A', '13:75 p', { hour: '12', minute: '59', meridiem: 'PM' }],
])('%s reads %s', (format, input, expected) => {
  expect(parse(format, input)).toMatchObject(expected);
});

test.each([
  ['MM/DD/YYYY', '02/30/2024', '29'],
  ['MM/DD/YYYY', '02/29/2023', '28'],
  ['MM/DD/YYYY', '02/29/1900', '28'],
  ['MM/DD/YYYY', '02/29/2000', '29'],
  ['MM/DD/YYYY', '04/31/2023', '30'],
  ['MM/DD/YY', '02/29/23', '28'],
  ['YYYY/MM/DD', '2023/02/29', '28'],
  ['DD/MM/YYYY', '31/', '31'],
  ['DD/MM/YYYY', '31/04', '30'],
])('%s takes the day of %s as %s', (format, input, day) => {
  expect(parse(format, input)?.day).toBe(day);
});

test('29 February stands at every keystroke of a leap year', () => {
  const days = ['02/29', '02/29/', '02/29/2', '02/29/20', '02/29/202', '02/29/2020'].map(
    (typed) => parse('MM/DD/YYYY', typed)?.day,
  );
  expect(new Set(days)).toEqual(new Set(['29']));
});

test('the result describes its format', () => {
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
  expect(parse('MM/DD/YYYY hh:mm:ss', `${'/'.repeat(5000)}y`)).toBeUndefined();
});
