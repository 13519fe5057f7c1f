/*
 * Checks how nested data becomes form fields and when two sets of data count as different.
 */
import { dayjs } from '#/core/dates/dayjs';
import { formDataHasChanged, toFormData } from './form-data';

test('toFormData names each leaf by its path', () => {
  expect(toFormData({ a: 0, b: { c: null, d: ['x', { id: 2 }] }, e: {} })).toEqual([
    { name: 'a', value: 0 },
    { name: 'b[d][0]', value: 'x' },
    { name: 'b[d][1][id]', value: 2 },
  ]);
});

// Two dayjs objects are never identical, so the last two rows depend on the comparison going into
// their fields, where the day of the month differs.
test.each([
  [{ a: { b: 1 } }, { a: { b: 1 } }, false],
  [{ a: { b: 1 } }, { a: { b: 2 } }, true],
  [{ a: 1 }, { a: '1' }, true],
  [{}, { a: 1 }, true],
  [{ dob: dayjs('1990-01-02') }, { dob: dayjs('1990-01-02') }, false],
  [{ dob: dayjs('1990-01-02') }, { dob: dayjs('1990-01-03') }, true],
])('formDataHasChanged from %j to %j is %p', (initial, current, expected) => {
  expect(formDataHasChanged(initial, current)).toBe(expected);
});
