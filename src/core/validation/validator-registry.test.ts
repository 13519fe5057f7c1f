/*
 * Runs validator specifications from text to verdict, through the parser, the registry and the
 * built-in checks together. `messageFor` turns each outcome into a message or undefined, which
 * lets one table cover passing and failing values. The remaining tests cover ages at a fixed
 * clock, escaping with generated captions, a function given in place of a text, and specifications
 * that are refused outright.
 */
import fc from 'fast-check';
import { dayjs } from '#/core/dates/dayjs';
import { escapeValidatorValue } from './specification';
import { ValidationError, validatorFunction } from './validator-registry';
import type { Validator, ValidatorOptions } from './validators';

async function messageFor(specification: string | Validator, value: unknown, options?: ValidatorOptions) {
  try {
    await validatorFunction(specification)(value, 'validate', options);
    return undefined;
  } catch (error) {
    // Only a refused value counts as a result. Any other error, such as one for an unknown
    // validator name, is thrown on and fails the test.
    if (error instanceof ValidationError) return error.error.message;
    throw error;
  }
}

const city = { props: { caption: 'City' } };
const withPassword = (password: string) => ({ formData: { password } });

// A list counts as a pair only with `connectWith`: [''] passes plain `required`, while ['', 'x']
// is judged by its first item. The doubled backslash puts one into the specification, which keeps
// "object, number" a single argument.
test.each<[string, unknown, ValidatorOptions, string | undefined]>([
  ['required', '', {}, 'Value required'],
  ['required', null, city, 'City required'],
  ['required', false, {}, undefined],
  ['required', [''], {}, undefined],
  ['required(connectWith:other)', ['', 'x'], {}, 'Value required'],
  ['required(message:Address required,extract:line1)', { line1: '', city: 'Mesa' }, {}, 'Address required'],
  ['required(message:Address required,extract:line1)', { line1: '1 Main' }, {}, undefined],
  ['required,truthy', false, city, 'Value required for City'],
  ['truthy', true, {}, undefined],
  ['required,typeof(types:object)', 'typed text', city, 'Invalid Value for City'],
  ['typeof(types:object\\, number)', 5, {}, undefined],
  ['password(matchAgainst:password)', null, withPassword(''), undefined],
  ['password(matchAgainst:password)', 'one', withPassword(''), 'Passwords must match'],
  ['password(matchAgainst:password)', '', withPassword('one'), 'Passwords must match'],
  ['required,password', 'one', {}, undefined],
  ['required(message:ZIP Code required),zipCode', '', {}, 'ZIP Code required'],
  ['required(message:ZIP Code required),zipCode', '85201-1234', {}, 'Zip code must be 5 or 9 digits long'],
  ['zipCode', '852011234', {}, undefined],
  ['email', "o'neil+visit@mail.example.test", {}, undefined],
  ['email', 'patient@example', {}, 'Invalid email address'],
  ['email', 'a b@example.test', {}, 'Invalid email address'],
  ['phone', '+1 (555) 010-0199', {}, undefined],
  ['phone', '+44 20 7946 0958', {}, undefined],
  ['phone', '555010019', {}, 'Invalid phone number'],
  ['phone', '1512555018', {}, 'Invalid phone number'],
  ['phone', '51255501888', {}, 'Invalid phone number'],
  ['email, phone, zipCode, age(min:18)', '', {}, undefined],
])('%s on %j', async (specification, value, options, message) => {
  expect(await messageFor(specification, value, options)).toBe(message);
});

test('a person comes of age on the birthday, not the day before', async () => {
  // Months count from zero, so this is 15 June 2025, a minute past midnight. A birth on 06/16/2007
  // gives 17 full years, one on 06/15/2007 gives 18.
  jest.useFakeTimers({ now: new Date(2025, 5, 15, 0, 1) });
  expect(await messageFor('age(min:18)', '06/16/2007')).toBe('Age must be 18 or above');
  expect(await messageFor('age(max:17)', '06/16/2007')).toBeUndefined();
  expect(await messageFor('age(min:18)', '06/15/2007')).toBeUndefined();
  expect(await messageFor('age(max:17)', dayjs('2007-06-15'))).toBe('Age must be 17 or below');
  jest.useRealTimers();
});

test('any escaped caption arrives whole, and the next check still runs', async () => {
  // The alphabet holds the characters that mean something in a specification. A caption has at
  // least one character because an empty message falls back to the built-in one.
  const captions = fc.string({ unit: fc.constantFrom(...',:()\\ a\n'.split('')), minLength: 1 });
  await fc.assert(
    fc.asyncProperty(captions, async (caption) => {
      const specification = `required(message:${escapeValidatorValue(caption)}),truthy(message:Unticked)`;
      // The empty text stops at `required`; false passes it and reaches `truthy`, which proves
      // that the caption did not swallow the second check.
      expect(await messageFor(specification, '')).toBe(caption);
      expect(await messageFor(specification, false)).toBe('Unticked');
    }),
  );
});

test('a function serves as a specification', async () => {
  expect(await messageFor(async () => ({ type: 'error', message: 'Taken' }), 'name')).toBe('Taken');
});

test.each(['required(message:open', 'required(a:b)c', 'required(message:One, two)', ',', 'Required', 'toString'])(
  '%p is refused',
  (specification) => {
    // The error comes while the specification is read, before there is a value, so nothing is
    // awaited. "toString" is refused because the registry is a Map, which finds no inherited
    // names.
    expect(() => validatorFunction(specification)).toThrow(specification);
  },
);
