import type { FastifyInstance } from 'fastify';
import { areaState, type Platform } from '../area';
import { randomHex } from '../data/tokens';
import { headerOf, Input, inputOf } from '../http/input';
import { Refusal } from '../http/refusal';

const LIVE_KEY = process.env.EXPO_PUBLIC_CARDS_LIVE_KEY || 'local_live_key';
const TEST_KEY = process.env.EXPO_PUBLIC_CARDS_TEST_KEY || 'local_test_key';

/** A well-formed number that is always declined. */
const DECLINED_CARD = '4000000000000002';
/** One that is accepted, and then declines every payment. */
const PENNILESS_CARD = '4000000000000341';

/** All that is kept of a card: never its number or its code. */
export interface CardSummary {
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
  [/^3[068]/, 'Diners Club'],
  [/^35/, 'JCB'],
  [/^6/, 'Discover'],
];

const tokensOf = areaState(() => new Map<string, CardSummary>());

const refuse = (status: number, code: string, message: string) =>
  new Refusal(status, message, { error: { code, message } });

/** Whether a card that was accepted can be charged. */
export const isChargeable = ({ last4 }: { last4: string }) => last4 !== PENNILESS_CARD.slice(-4);

function hasValidCheckDigit(number: string): boolean {
  const weighted = Array.from(number, Number)
    .reverse()
    .map((digit, place) => (place % 2 ? digit * 2 - (digit > 4 ? 9 : 0) : digit));
  return weighted.reduce((sum, digit) => sum + digit, 0) % 10 === 0;
}

/** Checks a card's `name`, `number`, `exp_month`, `exp_year` and `cvc`. */
export function readCard(details: Input): CardSummary {
  const number = details.text('number').replace(/[\s-]/g, '');
  if (!/^\d{13,19}$/.test(number) || !hasValidCheckDigit(number)) {
    throw refuse(402, 'incorrect_number', 'Your card number is incorrect.');
  }
  const month = details.number('exp_month') ?? 0;
  if (month < 1 || month > 12) throw refuse(402, 'invalid_expiry_month', "Your card's expiration month is invalid.");
  const year = 2000 + ((details.number('exp_year') ?? 0) % 100);
  if (Date.UTC(year, month) <= Date.now()) throw refuse(402, 'expired_card', 'Your card has expired.');
  if (!/^\d{3,4}$/.test(details.text('cvc'))) throw refuse(402, 'invalid_cvc', "Your card's security code is invalid.");
  if (number === DECLINED_CARD) throw refuse(402, 'card_declined', 'Your card was declined.');

  return {
    id: `card_${randomHex(24)}`,
    object: 'card',
    brand: BRANDS.find(([start]) => start.test(number))?.[1] ?? 'Unknown',
    last4: number.slice(-4),
    name: details.text('name'),
    exp_month: month,
    exp_year: year,
  };
}

/** The card for which the processor gave the token, which works once. */
export function redeemToken(platform: Platform, token: string): CardSummary | undefined {
  const card = tokensOf(platform).get(token);
  tokensOf(platform).delete(token);
  return card;
}

export function addProcessorRoutes(server: FastifyInstance, platform: Platform): void {
  server.post('/cards/v1/tokens', async (request) => {
    const key = headerOf(request, 'authorization').replace(/^Bearer /, '');
    if (key !== LIVE_KEY && key !== TEST_KEY) throw refuse(401, 'invalid_key', 'Invalid API key provided.');

    const form = Object.entries(inputOf(request).fields);
    const details = form.map(([name, value]) => [name.replace(/^card\[(\w+)]$/, '$1'), value]);
    const card = readCard(new Input(Object.fromEntries(details)));
    const id = `tok_${randomHex(24)}`;
    tokensOf(platform).set(id, card);
    return { id, object: 'token', livemode: key === LIVE_KEY, card };
  });
}
