/*
 * Turns the personal fields of a form into a partial user record. Fields that the form leaves out
 * are missing from the result, so callers can assign it to an existing account without clearing
 * anything.
 */
import dayjs from 'dayjs';
import type { PersonalDetails } from '../data/user';
import type { Input } from '../http/input';
import { invalid } from '../http/refusal';

const NAME_PARTS = ['prefix', 'first_name', 'middle_name', 'last_name', 'suffix'] as const;
const OPTIONAL_TEXTS = [
  'gender',
  'dob',
  'phone_cell',
  'phone_home',
  'phone_work',
  'specialty',
  'timezone',
  'timezone_override',
  'relationship',
] as const;

function isPastDate(text: string): boolean {
  // An impossible day rolls over: 2023-02-30 comes back as 2023-03-02 and fails the comparison.
  // The added day admits a date that has already begun in a zone ahead of the server's.
  const date = dayjs(text);
  return date.format('YYYY-MM-DD') === text && date.isBefore(dayjs().add(1, 'day'));
}

function isTimeZone(timeZone: string): boolean {
  try {
    // The constructor throws a RangeError for a zone it doesn't know.
    return Boolean(new Intl.DateTimeFormat('en', { timeZone }));
  } catch {
    return false;
  }
}

/** The personal details among the input. Whatever else it holds, such as a role, is passed over. */
export function readPersonalDetails(input: Input): Partial<PersonalDetails> {
  const details: Partial<PersonalDetails> = {};
  for (const name of NAME_PARTS) if (input.has(name)) details[name] = input.text(name).trim();
  // An empty text clears the field to null, whereas an empty name part stays an empty string.
  for (const name of OPTIONAL_TEXTS) if (input.has(name)) details[name] = input.text(name).trim() || null;

  if (details.dob && !isPastDate(details.dob)) throw invalid('Date of birth is invalid');
  if ([details.timezone, details.timezone_override].some((zone) => zone && !isTimeZone(zone)))
    throw invalid('Time zone is invalid');
  return details;
}
