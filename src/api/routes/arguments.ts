import { isDate } from '#/core/dates/dates';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import type { ID } from '#/core/records/id';

/**
 * Callers take most arguments from records whose fields may be absent. The compiler insists that an argument is
 * named; the route's `required` list insists that it has a value.
 */
export type Maybe<T> = T | null | undefined;

/** Arguments that are ids: `IDs<'visitID' | 'patientID'>`. */
export type IDs<Name extends string> = Record<Name, Maybe<ID>>;

/** Arguments that are texts. */
export type Texts<Name extends string> = Record<Name, Maybe<string>>;

/** A record of which a route reads the id alone. */
export type Identified = Maybe<{ id?: Maybe<ID> }>;

export type DateArgument = Dayjs | Date | string | number;

const SERVER_DAY = 'YYYY-MM-DD';

function validDate(date: Dayjs): Dayjs {
  if (!date.isValid()) throw new Error('Invalid date');
  return date;
}

export function toServerDay(date: Maybe<DateArgument>): string {
  return validDate(dayjs(date ?? null)).format(SERVER_DAY);
}

export function toServerTime(time: Maybe<DateArgument>): string {
  return validDate(dayjs(time ?? null)).format('HH:mm Z');
}

/** A birthday is a date, the month/day/year that someone typed, or the server's own text. None stays as it is. */
export function toServerBirthday(dob: unknown): unknown {
  if (isDate(dob)) return toServerDay(dob);
  if (!dob || typeof dob !== 'string') return dob;

  const [, month = '', day = '', year] = /^\s*(\d\d?)\D(\d\d?)\D(\d{4})\s*$/.exec(dob) ?? [];
  const text = year ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : dob.slice(0, 10);
  return toServerDay(dayjs(text, SERVER_DAY, true));
}
