/*
 * Covers reading dates from text, writing them back, keeping them within bounds and matching them
 * against a format. Refused input shows up as the text "Invalid Date", which is what formatting an
 * invalid date gives, so good and bad input share one table.
 */
import { dateMatchesFormat, getDate, getDateWithFormat, parseDateWithFormat, toLocalDate } from './dates';
import { describeFormat } from './written-dates';

test.each([
  ['01/05/2020', '2020-01-05'],
  ['1/5/2020', '2020-01-05'],
  [' 01-5-2020 ', '2020-01-05'],
  ['2020-01-05', '2020-01-05'],
  ['2012-11-10T08:00:00', '2012-11-10'],
  [new Date(2020, 0, 5).getTime(), '2020-01-05'],
  ['03.11.2024', 'Invalid Date'],
  ['02/30/2020', 'Invalid Date'],
  ['2020-13-01', 'Invalid Date'],
  ['01/05', 'Invalid Date'],
  ['patient 1', 'Invalid Date'],
  [undefined, 'Invalid Date'],
])('%p reads as %s', (value, expected) => {
  expect(getDateWithFormat(value).format('YYYY-MM-DD')).toBe(expected);
});

test('times are read with or without their zero', () => {
  // The strict reading fails because `hh` would write "09"; the second attempt, with `h`,
  // succeeds.
  expect(parseDateWithFormat('9:05pm', 'hh:mma', 'HH:mm')).toBe('21:05');
});

test.each(['dddd, MMMM D, YYYY', 'ddd MMM D, YYYY', 'MM/DD/YYYY dddd', 'dd, D. MMM YYYY', 'MMMM Do, YYYY'])(
  'a day that is written as %s can be read again',
  (format) => {
    const day = getDateWithFormat('05/01/2021');
    // None of the formats writes a time, so the equality holds only because the day starts at
    // midnight.
    expect(getDateWithFormat(day.format(format), format)).toEqual(day);
  },
);

test('the hint at a date field is written in the letters of its reader', () => {
  const hints = (['en_US', 'es_MX', 'ru_RU'] as const).map((locale) => describeFormat(locale, 'MM/DD/YYYY'));
  expect(hints).toEqual(['MM/DD/YYYY', 'MM/DD/AAAA', 'ММ/ДД/ГГГГ']);
});

test.each([
  ['01/01/2019', '01/01/2020', '01/01/2021', '01/01/2020'],
  ['01/01/2022', '01/01/2020', '01/01/2021', '01/01/2021'],
  ['06/01/2020', undefined, undefined, '06/01/2020'],
  ['06/01/2020', '01/01/2021', '01/01/2020', '01/01/2020'],
  ['01/01/2019', '01/01/2021', '01/01/2020', '01/01/2020'],
])('%s between %s and %s is %s', (value, minimum, maximum, expected) => {
  // A missing bound is an invalid date, whose value is NaN; comparisons with it are false, so it
  // limits nothing. With crossed bounds, 06/01/2020 is first raised to 01/01/2021 and then lowered
  // to the maximum, 01/01/2020.
  expect(getDate(value, undefined, minimum, maximum).format('MM/DD/YYYY')).toBe(expected);
});

test('toLocalDate keeps the instant', () => {
  // 10:00 at seven hours behind UTC is 17:00 UTC, whatever zone the tests run in.
  expect(toLocalDate('2020-01-05T10:00:00-0700').toISOString()).toBe('2020-01-05T17:00:00.000Z');
  expect(toLocalDate('01/05/2020 10:00 -07:00', 'MM/DD/YYYY HH:mm Z').toISOString()).toBe('2020-01-05T17:00:00.000Z');
});

test.each([
  [' 01/05/2020 ', true, true],
  ['1/5/2020', false, true],
  ['01/05/20', false, false],
  ['01x05x2020', false, false],
])('%p matches the format: %p, loosely: %p', (value, exactly, loosely) => {
  // Loose matching frees only months and days: "01/05/20" fails both ways because the year needs
  // four digits.
  expect([false, true].map((loose) => dateMatchesFormat(value, 'MM/DD/YYYY', loose))).toEqual([exactly, loosely]);
});
