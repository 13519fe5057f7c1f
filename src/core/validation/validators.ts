import { getDateWithFormat } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';
import { get, isRecord, noe } from '#/core/utils/records';
import { digitsOf } from '#/core/utils/text';
import { toNumber } from '#/core/utils/values';

export interface ValidationFailure {
  type: 'error';
  message: string;
}

/** What the field passes, with the arguments written in its specification. */
export interface ValidatorOptions {
  props?: object;
  state?: object;
  component?: object;
  formData?: object;
  message?: string;
  connectWith?: unknown;
  extract?: string;
  types?: string;
  matchAgainst?: string;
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

function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

function captionOf({ props }: ValidatorOptions): string {
  return textOf(get(props, 'caption'));
}

function forCaption(message: string, options: ValidatorOptions): string {
  return captionOf(options) ? `${message} for ${captionOf(options)}` : message;
}

/** A field that is connected with another holds both values in a list, its own first. */
function ownValue(value: unknown, { connectWith }: ValidatorOptions): unknown {
  return connectWith && Array.isArray(value) && value.length > 0 ? value[0] : value;
}

function isOfType(value: unknown, type: string): boolean {
  if (type === 'array') return Array.isArray(value);
  return type === 'object' ? isRecord(value) : typeof value === type;
}

function ageOf(value: unknown): number | undefined {
  const isDate = dayjs.isDayjs(value) || value instanceof Date;
  const born = getDateWithFormat(isDate ? value : textOf(value));
  return born.isValid() ? dayjs().diff(born, 'year') : undefined;
}

/** Only `required`, `truthy` and `typeof` refuse an empty value, so the others suit optional fields too. */
export const BUILT_IN_VALIDATORS: Record<string, Validator> = {
  required(value, _step, options) {
    const own = ownValue(value, options);
    if (!noe(options.extract ? get(own, options.extract) : own)) return undefined;
    return failure(options.message || `${captionOf(options) || 'Value'} required`);
  },

  truthy(value, _step, options) {
    const own = ownValue(value, options);
    return own && !noe(own) ? undefined : failure(options.message || forCaption('Value required', options));
  },

  typeof(value, _step, options) {
    if (!options.types || options.types.split(',').some((type) => isOfType(value, type.trim()))) return undefined;
    return failure(options.message || forCaption('Invalid Value', options));
  },

  password(value, _step, { matchAgainst, formData }) {
    if (!matchAgainst) return undefined;
    const other = get(formData, matchAgainst);
    return value === other || (noe(value) && noe(other)) ? undefined : failure('Passwords must match');
  },

  // What is no date has no age and passes: the date field has its own message for it.
  age(value, _step, { min, max, message }) {
    const age = ageOf(value);
    if (age === undefined) return undefined;
    if (toNumber(min) && age < toNumber(min)) return failure(message || `Age must be ${min} or above`);
    if (toNumber(max) && age > toNumber(max)) return failure(message || `Age must be ${max} or below`);
    return undefined;
  },

  zipCode(value) {
    if (noe(value) || /^(\d{5}|\d{9})$/.test(textOf(value))) return undefined;
    return failure('Zip code must be 5 or 9 digits long');
  },

  email(value, _step, { message }) {
    if (noe(value) || EMAIL_PATTERN.test(textOf(value).trim())) return undefined;
    return failure(message || 'Invalid email address');
  },

  phone(value, _step, { message }) {
    const text = textOf(value);
    if (noe(value) || (/^[\d\s().+-]+$/.test(text) && /^\d{10,15}$/.test(digitsOf(text)))) return undefined;
    return failure(message || 'Invalid phone number');
  },
};
