/*
 * Holds the built-in checks that a specification can name, each a function that gives a failure
 * record for a refused value and undefined for an accepted one. The options merge what the field
 * passes with the arguments of the specification, so one object carries both the caption and form
 * data and the limits or a custom message. Small helpers read the value and choose the wording,
 * which comes from the locale's terms unless a check takes a `message` and has one. No check keeps
 * state, but `age` depends on the current date.
 */
import { getDateWithFormat, isDate } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';
import { get, isRecord, noe } from '#/core/utils/records';
import { digitsOf } from '#/core/utils/text';
import { toNumber } from '#/core/utils/values';
import { DEFAULT_LOCALE, type Locale, langTerm } from '#/locales/terms';

export interface ValidationFailure {
  type: 'error';
  message: string;
  /** It holds somebody's data, so analytics get none of it. */
  isPrivate?: boolean;
}

/** What the field passes, with the arguments written in its specification. */
export interface ValidatorOptions {
  props?: object;
  state?: object;
  component?: object;
  formData?: object;
  /** The language of the built-in messages. */
  locale?: Locale;
  message?: string;
  connectWith?: unknown;
  extract?: string;
  /**
   * Type names separated by commas; blanks around each are ignored.
   */
  types?: string;
  matchAgainst?: string;
  /**
   * Arguments from a specification arrive as text, so the limits are converted before they are
   * compared.
   */
  min?: string | number;
  max?: string | number;
}

type Verdict = ValidationFailure | undefined;

/** Gives nothing for a valid value. */
export type Validator = (value: unknown, step: 'validate', options: ValidatorOptions) => Verdict | Promise<Verdict>;

const EMAIL_PATTERN = /^[^\s@,;<>]+@(?:[^\s@,;<>.]+\.)+[^\s@,;<>.]{2,}$/;

function failure(message: string): ValidationFailure {
  return { type: 'error', message };
}

/**
 * Anything but a string or number becomes an empty text, so an object never reaches a pattern as
 * "[object Object]".
 */
function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

function captionOf({ props }: ValidatorOptions): string {
  return textOf(get(props, 'caption'));
}

function forCaption(message: string, options: ValidatorOptions): string {
  return captionOf(options) ? `${message} for ${captionOf(options)}` : message;
}

/**
 * The given term is used only when there is a caption to put into it; without one, both callers
 * get the same general message.
 */
function requiredMessage(options: ValidatorOptions, term: 'field_required' | 'value_required_for'): string {
  const { locale = DEFAULT_LOCALE } = options;
  const caption = captionOf(options);
  return caption ? langTerm(locale, term, { caption }) : langTerm(locale, 'value_required');
}

/** A field that is connected with another holds both values in a list, its own first. */
function ownValue(value: unknown, { connectWith }: ValidatorOptions): unknown {
  return connectWith && Array.isArray(value) && value.length > 0 ? value[0] : value;
}

/**
 * `typeof` alone would also answer "object" for null and for lists, hence the separate branches.
 */
function isOfType(value: unknown, type: string): boolean {
  if (type === 'array') return Array.isArray(value);
  return type === 'object' ? isRecord(value) : typeof value === type;
}

/**
 * Full years up to now, with the fraction dropped; undefined when the value can't be read as a
 * date.
 */
function ageOf(value: unknown): number | undefined {
  const born = getDateWithFormat(isDate(value) ? value : textOf(value));
  return born.isValid() ? dayjs().diff(born, 'year') : undefined;
}

/** Only `required`, `truthy` and `typeof` refuse an empty value, so the others suit optional fields too. */
export const BUILT_IN_VALIDATORS: Record<string, Validator> = {
  required(value, _step, options) {
    const own = ownValue(value, options);
    // With `extract`, one field decides for the whole record: for "line1", an address with only a
    // city is refused.
    if (!noe(options.extract ? get(own, options.extract) : own)) return undefined;
    return failure(options.message || requiredMessage(options, 'field_required'));
  },

  truthy(value, _step, options) {
    const own = ownValue(value, options);
    return own && !noe(own) ? undefined : failure(options.message || requiredMessage(options, 'value_required_for'));
  },

  typeof(value, _step, options) {
    if (!options.types || options.types.split(',').some((type) => isOfType(value, type.trim()))) return undefined;
    return failure(options.message || forCaption('Invalid Value', options));
  },

  password(value, _step, { matchAgainst, formData, locale = DEFAULT_LOCALE }) {
    if (!matchAgainst) return undefined;
    const other = get(formData, matchAgainst);
    // Two empty values match even if they differ in kind, such as null and an empty text.
    return value === other || (noe(value) && noe(other))
      ? undefined
      : failure(langTerm(locale, 'passwords_must_match'));
  },

  // What is no date has no age and passes: the date field has its own message for it.
  age(value, _step, { min, max, message, locale = DEFAULT_LOCALE }) {
    const age = ageOf(value);
    if (age === undefined) return undefined;
    // A limit that is missing or unreadable converts to 0, which switches its comparison off.
    if (toNumber(min) && age < toNumber(min))
      return failure(message || langTerm(locale, 'age_must_be_at_least', { age: min }));
    if (toNumber(max) && age > toNumber(max))
      return failure(message || langTerm(locale, 'age_must_be_at_most', { age: max }));
    return undefined;
  },

  zipCode(value, _step, { locale = DEFAULT_LOCALE }) {
    // The digits must stand alone: "852011234" passes, "85201-1234" does not.
    if (noe(value) || /^(\d{5}|\d{9})$/.test(textOf(value))) return undefined;
    return failure(langTerm(locale, 'zip_code_length'));
  },

  email(value, _step, { message, locale = DEFAULT_LOCALE }) {
    if (noe(value) || EMAIL_PATTERN.test(textOf(value).trim())) return undefined;
    return failure(message || langTerm(locale, 'invalid_email'));
  },

  phone(value, _step, { message, locale = DEFAULT_LOCALE }) {
    const text = textOf(value).trim();
    // After a plus, a number is 1 and ten digits, or 8 to 15 digits that don't start with 1.
    // Without it, ten digits not starting with 1 may follow an optional 1, so "1512555018" fails:
    // its 1 leaves only nine.
    const isPhone = text.startsWith('+') ? /^(1\d{10}|[^1]\d{7,14})$/ : /^1?[^1]\d{9}$/;
    // The characters are checked on the text itself, since its digits alone would not show that
    // letters stood between them.
    if (noe(value) || (/^[\d\s().+-]+$/.test(text) && isPhone.test(digitsOf(text)))) return undefined;
    return failure(message || langTerm(locale, 'invalid_phone'));
  },
};
