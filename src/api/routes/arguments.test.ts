/*
 * Checks that every accepted form of a birthday comes out as the same day, and that blank values
 * pass through untouched.
 */
import { dayjs } from '#/core/dates/dayjs';
import { toServerBirthday } from './arguments';

test.each([
  ['03/04/1990', '1990-03-04'],
  ['3-4-1990', '1990-03-04'],
  ['1990-03-04', '1990-03-04'],
  ['1990-03-04T00:00:00.000Z', '1990-03-04'],
  [dayjs('1990-03-04'), '1990-03-04'],
  ['', ''],
  [undefined, undefined],
])('the birthday %p is sent as %p', (dob, sent) => {
  expect(toServerBirthday(dob)).toBe(sent);
});

// A two-digit year misses the typed pattern, so its raw text meets the strict parse and fails
// there.
test.each(['02/30/1990', '03/04/90', 'soon'])('%p is refused rather than sent as another day', (dob) => {
  expect(() => toServerBirthday(dob)).toThrow('Invalid date');
});
