import { get, isFilled, noe } from '#/core/utils/records';
import { digitsOf } from '#/core/utils/text';
import { toNumber } from '#/core/utils/values';

const ADDRESS_PARTS = ['line1', 'line2', 'city', 'state', 'zipCode', 'country'] as const;

/** A part that is false is left out. */
type AddressOptions = { [Part in (typeof ADDRESS_PARTS)[number]]?: boolean };

interface PhoneOptions {
  mask?: boolean;
  maskChar?: string;
}

export type FormatStep = 'format' | 'unformat';

/** "format" turns a value into its display text, "unformat" turns the text back. */
export type Formatter = (value: unknown, step: FormatStep, options?: AddressOptions & PhoneOptions) => unknown;

/** Joins the two groups of a ZIP+4, which is stored as nine digits. Any other postal code stays as it is. */
export function joinZipPlusFour(zipCode: string, separator = '-'): string {
  return zipCode.replace(/^\s*(\d{5})[- ]?(\d{4})\s*$/, `$1${separator}$2`);
}

/** A stored address has its ZIP code under `zip`. */
function readAddressPart(address: unknown, part: (typeof ADDRESS_PARTS)[number]): string | undefined {
  return get(address, part) ?? (part === 'zipCode' ? joinZipPlusFour(get(address, 'zip', '')) : undefined);
}

export function formatAddress(address: unknown, options: AddressOptions = {}): string {
  return ADDRESS_PARTS.filter((part) => options[part] !== false)
    .map((part) => readAddressPart(address, part))
    .filter(isFilled)
    .join(', ');
}

function formatZipCode(zipCode: string | number): string {
  return digitsOf(zipCode).replace(/(\d{5})(\d{4})/g, '$1-$2');
}

/** 555-010-0199, as far as it has been typed. With `mask`, only the last group stays readable. */
export function formatPhoneGroups(phone: string | number, { mask, maskChar = 'x' }: PhoneOptions = {}): string {
  const digits = digitsOf(phone);
  return [digits.slice(0, 3), digits.slice(3, 6), digits.slice(6)]
    .filter(isFilled)
    .map((group, index, groups) => (mask && index < groups.length - 1 ? maskChar.repeat(group.length) : group))
    .join('-');
}

/** The amount that a text such as "$1,200.50" or "12,50" stands for; 0 for one that can't be read. */
export function parseMoney(value: unknown): number {
  if (typeof value !== 'string') return toNumber(value);
  return toNumber(value.replace(/,(?=\d{1,2}\s*$)/, '.').replace(/[$,\s]/g, ''));
}

/** Half a cent is rounded away from zero. */
export function toCents(amount: number): number {
  // Fifteen digits drop the binary noise that would round 1.005 down.
  return Math.sign(amount) * Math.round(Number((Math.abs(amount) * 100).toPrecision(15)));
}

/** An amount in currency units as "$1,200.50". */
export function formatMoney(value: unknown): string {
  const amount = parseMoney(value);
  const cents = Math.abs(toCents(amount));
  const digits = (cents / 100).toFixed(2).replace(/\B(?=(\d{3})+\.)/g, ',');
  return `${amount < 0 && cents > 0 ? '-' : ''}$${digits}`;
}

function isFormattable(value: unknown, step: FormatStep): value is string | number {
  return step === 'format' && (typeof value === 'number' || (typeof value === 'string' && value !== ''));
}

const formatters = new Map<string, Formatter>([
  ['address', (value, step, options) => (step === 'format' ? formatAddress(value, options) : value)],
  ['zipCode', (value, step) => (isFormattable(value, step) ? formatZipCode(value) : value)],
  ['phone', (value, step, options) => (isFormattable(value, step) ? formatPhoneGroups(value, options) : value)],
  [
    'money',
    (value, step) => {
      if (noe(value)) return value;
      return step === 'format' ? formatMoney(value) : parseMoney(value);
    },
  ],
]);

export function addFormatter(name: string, formatter: Formatter): void {
  formatters.set(name, formatter);
}

/** The formatter that a field names. Code that knows which one it wants calls the typed functions above. */
export function formatterFunction(name: string): Formatter {
  const formatter = formatters.get(name);
  if (!formatter) throw new Error(`Unknown formatter "${name}"`);
  return formatter;
}
