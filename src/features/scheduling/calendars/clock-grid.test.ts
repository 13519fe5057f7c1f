import { dayjs } from '#/core/dates/dayjs';
import { placeInGrid, writeWeek } from './clock-grid';
import { placeBlocks } from './schedule-blocks';

// 2027-03-03 is a Wednesday.
const wednesday = dayjs('2027-03-03T10:00:00');
const block = { date: '2027-03-03', begin_time: '09:00:00', end_time: '10:30:00', available: true, schedulable: true };

test.each([
  ['a single one', block, { column: 3, columns: 7, begin: 540, length: 90 }],
  ['one of another week', { ...block, date: '2027-03-10' }, undefined],
  ['a weekly one of later', { ...block, date: '2027-03-10', repeat: true }, { column: 3, columns: 7 }],
  ['a weekly one with an exception', { ...block, repeat: true, exceptions: ['2027-03-03'] }, undefined],
  ['on call only', { ...block, schedulable: false }, { column: 6, columns: 14 }],
  ['bookable only', { ...block, available: false }, { column: 7, columns: 14 }],
  ['neither', { ...block, available: false, schedulable: false }, { column: 3, columns: 7 }],
  ['until midnight', { ...block, end_time: '00:00:00' }, { begin: 540, length: 900 }],
])('a block stands at its weekday and clock time: %s', (_name, given, expected) => {
  expect(placeBlocks([given], wednesday)).toMatchObject(expected ? [expected] : []);
});

test('a short block is drawn one row high', () => {
  const scale = { pixelsPerMinute: 19 / 15, leastHeight: 19 };
  const place = { column: 3, columns: 7, begin: 540, length: 90 };
  expect(placeInGrid(place, scale)).toMatchObject({ top: 684, height: 114 });
  expect(placeInGrid({ ...place, length: 5 }, scale)).toMatchObject({ height: 19 });
});

test.each([
  ['2027-03-03', 'en_US', 'Feb 28 - Mar 6'],
  ['2027-03-10', 'en_US', 'Mar 7 - 13'],
  ['2027-03-10', 'es_MX', '7 - 13 mar'],
] as const)('the week of %s reads in %s', (date, locale, text) => {
  expect(writeWeek(locale, dayjs(date))).toBe(text);
});
