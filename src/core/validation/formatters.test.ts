/*
 * Table-driven checks of the registered formatters, each looked up by name: the first table runs
 * the `format` step, the second `unformat`.
 */
import { formatterFunction } from './formatters';

const address = { line1: '1 Main', line2: '', city: 'Mesa', state: 'AZ', zipCode: '85201', country: 'US' };

test.each([
  ['phone', '(123) 456 7890', {}, '123-456-7890'],
  ['phone', '12345678901', {}, '123-456-78901'],
  ['phone', '1234567890', { mask: true }, 'xxx-xxx-7890'],
  ['phone', '1234', { mask: true, maskChar: '•' }, '•••-4'],
  ['phone', '12', { mask: true }, '12'],
  ['phone', null, {}, null],
  ['zipCode', '85201 1234', {}, '85201-1234'],
  ['zipCode', '85201-12', {}, '8520112'],
  ['address', address, { country: false }, '1 Main, Mesa, AZ, 85201'],
  [
    'address',
    { line1: '9 Elm St', city: 'Austin', zip: '787011234', verified: false },
    {},
    '9 Elm St, Austin, 78701-1234',
  ],
  ['address', null, {}, ''],
  ['money', 0, {}, '$0.00'],
  ['money', 1.005, {}, '$1.01'],
  ['money', '-1234567.5', {}, '-$1,234,567.50'],
])('%s formats %j with %j', (name, value, options, expected) => {
  expect(formatterFunction(name)(value, 'format', options)).toBe(expected);
});

// A comma before one or two last digits is a decimal point, so "12,50" is 12.5.
test.each([
  ['money', '$1,200.50', 1200.5],
  ['money', '12,50', 12.5],
  ['money', 'free', 0],
  ['phone', '123-456', '123-456'],
])('%s unformats %p', (name, text, expected) => {
  expect(formatterFunction(name)(text, 'unformat')).toBe(expected);
});
