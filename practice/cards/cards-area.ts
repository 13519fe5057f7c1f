import type { Area } from '../area';
import { randomHex } from '../data/tokens';
import { headerOf, type Input, inputOf } from '../http/input';
import { Refusal } from '../http/refusal';

const LIVE_KEY = process.env.EXPO_PUBLIC_CARDS_LIVE_KEY || 'local_live_key';
const TEST_KEY = process.env.EXPO_PUBLIC_CARDS_TEST_KEY || 'local_test_key';

/** A well-formed number that the processor always declines. */
const DECLINED_CARD = '4000000000000002';

/** All that a token tells of its card: never its number or its code. */
interface CardSummary {
  id: string;
  object: 'card';
  brand: string;
  last4: string;
  name: string;
  exp_month: number;
  exp_year: number;
}

const BRANDS: [RegExp, string][] = [
  [/^4/, 'Visa'],
  [/^(5[1-5]|2[2-7])/, 'MasterCard'],
  [/^3[47]/, 'American Express'],
  [/^6/, 'Discover'],
];

const refuse = (status: number, code: string, message: string) =>
  new Refusal(status, message, { error: { code, message } });

function hasValidCheckDigit(number: string): boolean {
  const weighted = Array.from(number, Number)
    .reverse()
    .map((digit, place) => (place % 2 ? digit * 2 - (digit > 4 ? 9 : 0) : digit));
  return weighted.reduce((sum, digit) => sum + digit, 0) % 10 === 0;
}

function readCard(form: Input): CardSummary {
  const number = form.text('card[number]').replace(/[\s-]/g, '');
  if (!/^\d{13,19}$/.test(number) || !hasValidCheckDigit(number)) {
    throw refuse(402, 'incorrect_number', 'Your card number is incorrect.');
  }
  const month = form.number('card[exp_month]') ?? 0;
  if (month < 1 || month > 12) throw refuse(402, 'invalid_expiry_month', "Your card's expiration month is invalid.");
  const year = 2000 + ((form.number('card[exp_year]') ?? 0) % 100);
  if (Date.UTC(year, month) <= Date.now()) throw refuse(402, 'expired_card', 'Your card has expired.');
  if (!/^\d{3,4}$/.test(form.text('card[cvc]')))
    throw refuse(402, 'invalid_cvc', "Your card's security code is invalid.");
  if (number === DECLINED_CARD) throw refuse(402, 'card_declined', 'Your card was declined.');

  return {
    id: `card_${randomHex(24)}`,
    object: 'card',
    brand: BRANDS.find(([start]) => start.test(number))?.[1] ?? 'Unknown',
    last4: number.slice(-4),
    name: form.text('card[name]'),
    exp_month: month,
    exp_year: year,
  };
}

export const cardsArea: Area = {
  routes(server) {
    server.post('/cards/v1/tokens', async (request) => {
      const key = headerOf(request, 'authorization').replace(/^Bearer /, '');
      if (key !== LIVE_KEY && key !== TEST_KEY) throw refuse(401, 'invalid_key', 'Invalid API key provided.');

      const card = readCard(inputOf(request));
      return { id: `tok_${randomHex(24)}`, object: 'token', livemode: key === LIVE_KEY, card };
    });
  },
};
