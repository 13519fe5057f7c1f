/*
 * Checks the rules about people: who may change whose data, when a profile is complete, and how
 * pictures, ages, phone numbers and e-mail addresses are shown. Most cases are tables of input and
 * expected result, so a new edge case is usually one more row.
 */
import { dayjs } from '#/core/dates/dayjs';
import { DEFAULT_THUMB } from '#/core/first-pictures';
import { calculateAge } from './age';
import { doesUserHaveAvatar, getTinyAvatar } from './avatars';
import { formatPhoneNumber, maskEmailAddress, maskPhoneNumber, toDialAddress } from './contact-details';
import { canUserModifyData, isUserProfileComplete } from './users';

// Having created a user isn't enough: the third row differs from the second only in
// `is_dependent`, and is refused.
test.each([
  [{ id: 1 }, { id: 1 }, true],
  [{ id: 2, is_dependent: true, creator_user_id: 1 }, { id: 1 }, true],
  [{ id: 2, is_dependent: false, creator_user_id: 1 }, { id: 1 }, false],
  [{ id: 2, is_dependent: true, creator_user_id: 3 }, { id: 1 }, false],
  [{ id: 2, is_dependent: true }, undefined, false],
])('%j may be changed by %j: %p', (user, currentUser, expected) => {
  expect(canUserModifyData(user, currentUser)).toBe(expected);
});

// The work number is the last one that `getUserPhoneNumber` falls back to, so a profile that
// passes with it alone needs neither of the others.
test('a complete profile has any one phone and a whole address', () => {
  const user = { first_name: 'Ana', last_name: 'Ruiz', dob: '1990-01-02', gender: 'f', phone_work: '5550100199' };
  const address = { line1: '1 Main', city: 'Mesa', state: 'AZ', zip: '85201' };
  expect(isUserProfileComplete(user, address)).toBe(true);
  expect(isUserProfileComplete({ ...user, phone_work: '' }, address)).toBe(false);
  expect(isUserProfileComplete(user, { ...address, zip: null })).toBe(false);
});

test("the server's placeholder is no picture of the user's own", () => {
  expect(doesUserHaveAvatar({ thumb_url: 'https://practice.test/static/apps/img/empty-portrait.png' })).toBeUndefined();
  expect(doesUserHaveAvatar({ thumb_url: 'https://practice.test/1.png' })).toBe('https://practice.test/1.png');
  // A user with only `thumb_url` gets the default picture as the tiny one, not the larger picture.
  expect(getTinyAvatar({ thumb_url: 'https://practice.test/1.png' })).toBe(DEFAULT_THUMB);
});

test.each([
  ['1990-06-16', '34 yrs'],
  ['05/11/2024', '1 yr'],
  ['2025-05-06', '1 month'],
  ['2025-05-26', '20 days'],
  ['2025-06-15', undefined],
  ['2030-01-01', undefined],
  ['unknown', 'unknown'],
])('born %s is %p', (birthDate, age) => {
  // Months count from zero here, so today is noon on 15 June 2025. Someone born on 16 June 1990
  // turns 35 tomorrow and is still 34, and someone born today has no age to show.
  jest.useFakeTimers({ now: new Date(2025, 5, 15, 12) });
  expect(calculateAge(birthDate)).toBe(age);
  jest.useRealTimers();
});

// The Russian word follows the number's ending: 1 and 21 take one form, 4 and 34 another, while 5,
// 11 and 12 share a third. The number is read back from the expected text.
test.each(['1 год', '4 года', '5 лет', '11 лет', '12 лет', '21 год', '34 года'])('a Russian age reads "%s"', (age) => {
  expect(calculateAge(dayjs().subtract(Number.parseInt(age, 10), 'year'), 'ru_RU')).toBe(age);
});

// "+47 2155 0199" has ten digits, like a US number, but its plus keeps it from being grouped as
// one. A mask spares the plus, the separators and the last four digits.
test.each([
  ['1 555 010 0199', undefined, '(555) 010-0199'],
  ['445550100199', undefined, '+44-555-010-0199'],
  ['445550100199', '•', '+••-•••-•••-0199'],
  ['010-0199', undefined, '0100199'],
  ['+47 2155 0199', undefined, '+4721550199'],
  ['+47 2155 0199', '•', '+••••••0199'],
  [null, undefined, ''],
])('the phone %p with the mask %p is %p', (phone, mask, expected) => {
  expect(formatPhoneNumber(phone, { mask })).toBe(expected);
});

test.each([
  ['(555) 010-0199', 'tel:5550100199'],
  ['+47 2155 0199', 'tel:+4721550199'],
  ['445550100199', 'tel:+445550100199'],
])('%s is dialled as %s', (phone, address) => {
  expect(toDialAddress(phone)).toBe(address);
});

// A name of two letters has nothing between its first and last letter to hide, so "ab" stays,
// while the eight letters of "patients" keep two.
test('contact details are masked', () => {
  const addresses = ['patients@example.test', 'ab@example.test', 'nodomain', null];
  expect(addresses.map(maskEmailAddress)).toEqual(['p••••••s@example.test', 'ab@example.test', 'nodomain', '']);
  expect(['5550100199', null].map(maskPhoneNumber)).toEqual(['xxx-xxx-0199', '']);
});
