/*
 * Checks the strict reading of texts as numbers and flags, and the error for a missing argument.
 */
import { castValueToPrimitive, checkRequiredArguments, toNumber } from './values';

test('only a text that a number gives back unchanged becomes that number', () => {
  expect(['42', '-1.5', '0', 'true', 'false'].map(castValueToPrimitive)).toEqual([42, -1.5, 0, true, false]);
  // Each of these would be written differently after conversion or is no finite number: "1.50"
  // would return as "1.5", and the twenty digits exceed what a number holds exactly.
  const texts = ['00123', '1e5', '1.50', '', ' 1', '0x1f', 'NaN', 'Infinity', '12345678901234567890', '+1'];
  expect(texts.map(castValueToPrimitive)).toEqual(texts);
});

test('toNumber reads the whole text or gives the default', () => {
  expect([' 12.5 ', '12.', '-.5', 0].map((value) => toNumber(value, null))).toEqual([12.5, 12, -0.5, 0]);
  // Plain `Number()` would turn the empty text, null and the empty list into 0 and true into 1;
  // here they must give the default.
  for (const value of ['', '1,200', '12px', Number.NaN, true, null, []]) expect(toNumber(value, 'none')).toBe('none');
});

test('a missing argument is named, and false is not missing', () => {
  const args = { force: false, user: null };
  // The pattern wants the function's name first and then the quoted argument, so the message must
  // tell both.
  expect(() => checkRequiredArguments('saveUser', ['force', 'user'], args)).toThrow(/saveUser.*"user"/);
});
