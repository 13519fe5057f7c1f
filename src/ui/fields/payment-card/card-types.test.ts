import { identifyCardType } from './card-types';

test.each([
  ['visa', ['4', '4242 4242']],
  ['mastercard', ['51', '55']],
  ['american-express', ['34', '37']],
  ['discover', ['6011', '622126', '622199', '622200', '622899', '622925', '644', '649', '65']],
  ['diners-club', ['30', '36', '38']],
  ['jcb', ['3528', '3530', '3589']],
  [undefined, ['', '3', '50', '56', '6010', '622125', '622926', '643', '3527', '3590', '39']],
])('%s', (type, numbers) => {
  expect(numbers.filter((number) => identifyCardType(number) !== type)).toEqual([]);
});
