import { digitsOf } from '#/core/utils/text';

/** By the first digits of the number; the first that fits. */
const CARD_TYPES: [RegExp, string][] = [
  [/^4/, 'visa'],
  [/^5[1-5]/, 'mastercard'],
  [/^3[47]/, 'american-express'],
  [/^(6011|622(12[6-9]|1[3-9]\d|[2-8]\d\d|91\d|92[0-5])|64[4-9]|65)/, 'discover'],
  [/^3[068]/, 'diners-club'],
  [/^35(2[89]|[3-8]\d)/, 'jcb'],
];

/** The type's name, which is also that of its picture. Nothing until the digits tell. */
export function identifyCardType(cardNumber: string | null | undefined): string | undefined {
  const digits = digitsOf(cardNumber);
  return CARD_TYPES.find(([start]) => start.test(digits))?.[1];
}
