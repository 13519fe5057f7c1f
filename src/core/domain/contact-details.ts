import { digitsOf } from '#/core/utils/text';
import { formatPhoneGroups } from '#/core/validation/formatters';

type Phone = string | number | null | undefined;

/** Bare digits, or with its plus a foreign number. No area code begins with 1, so that is the country's and goes. */
export function toStoredPhone(phone: Phone): string {
  const text = String(phone ?? '');
  const hasPlus = /^\s*\+/.test(text);
  // The zero in "+44 (0)20" is for callers at home.
  const digits = digitsOf(hasPlus ? text.replace('(0)', '') : text);
  const isForeign = hasPlus && !digits.startsWith('1');
  return isForeign ? `+${digits}` : digits.replace(/^1(?=\d{10}$)/, '');
}

/** "(555) 010-0199", or "+44-555-010-0199" abroad. `mask` stands in for every digit but the last four. */
export function formatPhoneNumber(phone: Phone, { mask }: { mask?: string } = {}): string {
  const digits = digitsOf(phone);
  const shown = (group: string) => (mask ? mask.repeat(group.length) : group);
  // A short foreign number would pass for one of this country.
  if (toStoredPhone(phone).startsWith('+') && digits.length <= 10)
    return `+${shown(digits.slice(0, -4))}${digits.slice(-4)}`;
  if (digits.length < 10) return digits;

  const countryCode = digits.slice(0, -10);
  const areaCode = shown(digits.slice(-10, -7));
  const local = `${shown(digits.slice(-7, -4))}-${digits.slice(-4)}`;
  return countryCode && countryCode !== '1' ? `+${shown(countryCode)}-${areaCode}-${local}` : `(${areaCode}) ${local}`;
}

/** What hands the number to the phone's dialler. A foreign one needs its plus, also where it is stored without. */
export function toDialAddress(phone: Phone): string {
  const number = String(phone ?? '').replace(/[^\d+]/g, '');
  return `tel:${/^[2-9]\d{10}/.test(number) ? '+' : ''}${number}`;
}

/** "xxx-xxx-0199". */
export function maskPhoneNumber(phone: Phone): string {
  return formatPhoneGroups(phone ?? '', { mask: true });
}

/** "p•••••t@example.test". */
export function maskEmailAddress(email: string | null | undefined): string {
  const [local = '', domain] = (email ?? '').split('@');
  if (!domain) return email ?? '';
  const masked = local.length > 2 ? local.charAt(0) + '•'.repeat(local.length - 2) + local.slice(-1) : local;
  return `${masked}@${domain}`;
}
