import { get, isRecord } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import { joinZipPlusFour } from '#/core/validation/formatters';
import { escapeValidatorValue, parseSpecification } from '#/core/validation/specification';
import { type Locale, langTerm } from '#/locales/terms';
import type { FieldProps } from '#/ui/fields/field/field-props';

export type AddressPart = 'line1' | 'line2' | 'city' | 'state' | 'zip' | 'country';

/** A stored address keeps its further members, such as its `id`. */
export interface AddressValue extends Partial<Record<AddressPart, string | null>> {
  /** Shown in the first line while there is no `line1`. */
  description?: string | null;
  /** Both are true after the ZIP suggestion was taken, until the next change by hand. */
  details?: true | null;
  verified?: boolean;
}

const SHOWN = ['line1', 'line2', 'city', 'state', 'zip', 'country', 'description'] as const;

/** Whether both read the same. What else a record holds differs between the server's answers. */
export function isSameAddress(first: unknown, second: unknown): boolean {
  return SHOWN.every((part) => toText(get(first, part)) === toText(get(second, part)));
}

/** In columns; 0 hides a part. The country shows only when it is named, where null gives it the usual span. */
export type AddressSpans = Partial<Record<AddressPart, number | null>>;

export interface ZipSuggestion {
  description: string;
  isZipCode: true;
  zipCode: string;
}

type PartValidators = Partial<Record<AddressPart, string>>;

/** The first line's caption may be a practice's question, which makes no sense in a message. */
function requireAllParts(locale: Locale): PartValidators {
  const message = langTerm(locale, 'field_required', { caption: langTerm(locale, 'address') });
  return {
    line1: `required(message:${escapeValidatorValue(message)},extract:line1)`,
    city: 'required',
    state: 'required',
    zip: 'required,zipCode',
    country: 'required',
  };
}

function namesRequired(specification: string): boolean {
  try {
    return parseSpecification(specification).some(({ name }) => name === 'required');
  } catch {
    // Read while drawing, where a practice's faulty rule must not cost the person the field.
    return /\brequired\b/.test(specification);
  }
}

export function getPartValidators(validate: FieldProps['validate'], locale: Locale): PartValidators {
  if (typeof validate === 'string') return namesRequired(validate) ? requireAllParts(locale) : {};
  return isRecord(validate) ? validate : {};
}

/** Rounds down, but takes a third written as 0.3333 for a whole one. */
const share = (columns: number, fraction: number) => Math.floor(columns * fraction + 0.005) || 1;

export function getPartSpans(columns: number, given: AddressSpans = {}): Record<AddressPart, number> {
  const narrow = columns > 1 ? share(columns, 0.3333) : 0.5;
  return {
    line1: given.line1 ?? share(columns, 0.6666),
    line2: given.line2 ?? share(columns, 0.3334),
    city: given.city ?? share(columns, 0.3333),
    state: given.state ?? narrow,
    zip: given.zip ?? narrow,
    country: 'country' in given ? (given.country ?? narrow) : 0,
  };
}

export function suggestZipCode(text: string, locale: Locale): ZipSuggestion[] {
  const zipCode = joinZipPlusFour(text.trim(), '');
  if (!/^(\d{5}|\d{9})$/.test(zipCode)) return [];
  const description = `${langTerm(locale, 'zip_code').toUpperCase()}: ${joinZipPlusFour(zipCode)}`;
  return [{ description, isZipCode: true, zipCode }];
}
