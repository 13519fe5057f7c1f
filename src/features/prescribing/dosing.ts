import pluralize from 'pluralize';
import { get, noe } from '#/core/utils/records';
import { addValidator } from '#/core/validation/validator-registry';
import type { Validator } from '#/core/validation/validators';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { DIRECTIONS, UNITS } from './dosing-tables';

/** Enough for any dose, and short of where a product of fractions goes astray. */
const CERTAIN_DIGITS = 12;

export interface Dosing {
  frequency?: unknown;
  dose?: unknown;
  /** In days. */
  duration?: unknown;
  dispenseUnitID?: unknown;
}

/** Plain digits with at most one point. "1,5" and "-5" are no amounts, and neither is a blank. */
export function readAmount(value: unknown): number | undefined {
  const text = typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
  return /^(\d+\.?\d*|\.\d+)$/.test(text) ? Number(text) : undefined;
}

export const findDirection = (frequency: unknown) => DIRECTIONS.find(({ label }) => label === frequency);

/** How the unit in the form came there: as a strength's own, or chosen before or after the strength. */
export type UnitOrigin = 'proposed' | 'chosen before' | 'chosen after';

/** The unit to show once the strength's own is known. None, where what was chosen for another strength may be wrong. */
export function settleUnit(shown: number | null, origin: UnitOrigin, proposed: number | null): number | null {
  if (!proposed || shown === proposed || origin === 'chosen after') return shown;
  return shown && origin === 'chosen before' ? null : proposed;
}

/** The unit that the server calls "Tablet(s)". */
export function findUnitID(text: string | null | undefined): number | undefined {
  const name = text?.split('(s)')[0]?.trim().toLowerCase();
  return UNITS.find((unit) => unit.name.toLowerCase() === name)?.id;
}

/** The amount that follows from the dose; nothing while there is none. Without a duration it is 0. */
export function computeDispense({ frequency, dose, duration }: Dosing): number | undefined {
  const [perDose, days] = [readAmount(dose), readAmount(duration)];
  if (perDose === undefined) return undefined;
  const amount = perDose * (days ?? 0) * (findDirection(frequency)?.multiplier ?? 0);
  return Number(amount.toPrecision(CERTAIN_DIGITS));
}

/** "Use 2 Tablets twice a day." */
export function writeDirections({ frequency, dose, dispenseUnitID }: Dosing): string {
  const direction = findDirection(frequency);
  const unit = UNITS.find(({ id }) => id === Number(dispenseUnitID));
  const amount = direction?.needs_dispense_input ? undefined : readAmount(dose);
  const counted = unit && amount !== undefined ? [String(amount), !unit.isUnnamed && pluralize(unit.name, amount)] : [];
  return ['Use', ...counted, direction?.note].filter(Boolean).join(' ');
}

type Complaint = 'number_above_zero' | 'whole_number_above_zero' | 'whole_number_from_zero';

/** Lets an empty value pass, as "required" is there to refuse it. */
function amountValidator(complaint: Complaint, isValid: (amount: number) => boolean): Validator {
  return (value, _step, { props, locale = DEFAULT_LOCALE }) => {
    const amount = readAmount(value);
    if (noe(value) || (amount !== undefined && isValid(amount))) return undefined;
    return { type: 'error', message: langTerm(locale, complaint, { caption: get(props, 'caption', '') }) };
  };
}

/** For the amount that follows from the other fields. Each of them has a check of its own, which says what is wrong. */
const checkComputedAmount: Validator = (value, _step, { props, formData, locale = DEFAULT_LOCALE }) => {
  const [dose, duration] = [readAmount(get(formData, 'dose')), get(formData, 'duration')];
  if (readAmount(value) || !dose || !findDirection(get(formData, 'frequency'))) return undefined;
  if (noe(duration)) return { type: 'error', message: langTerm(locale, 'dispense_needs_duration') };
  if (!readAmount(duration)) return undefined;
  return { type: 'error', message: langTerm(locale, 'number_above_zero', { caption: get(props, 'caption', '') }) };
};

addValidator('computedAmount', checkComputedAmount);
addValidator(
  'amount',
  amountValidator('number_above_zero', (amount) => amount > 0),
);
addValidator(
  'days',
  amountValidator('whole_number_above_zero', (days) => days > 0 && Number.isInteger(days)),
);
addValidator('refills', amountValidator('whole_number_from_zero', Number.isInteger));
