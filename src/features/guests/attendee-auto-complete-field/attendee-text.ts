import type { UserRecord } from '#/core/records/user';
import { capitalize } from '#/core/utils/text';

/** Somebody who was typed, and whom the server doesn't know yet. */
export interface NewAttendee {
  id: '';
  full_name: string;
  first_name: string;
  last_name: string;
  email: string;
}

const LETTER = 'a-z\\u00A0-\\uD7FF\\uF900-\\uFDCF\\uFDF0-\\uFFEF';
const CHARACTER = `0-9${LETTER}`;
const ATOM = `[${CHARACTER}!#$%&'*+/=?^_\`{|}~-]+`;
const QUOTED = '"(?:[^"\\\\]|\\\\.)*"';
const LABEL = `[${CHARACTER}](?:[${CHARACTER}_~-]*[${CHARACTER}])?`;
const EMAIL = new RegExp(
  `^(?:${ATOM}(?:\\.${ATOM})*|${QUOTED})@(?:${LABEL}\\.)+[${LETTER}][${CHARACTER}_~-]*[${LETTER}]$`,
  'i',
);

/** First name, last name and what stands in the parentheses. What follows them is ignored. */
export function splitAttendeeText(text: string): [firstName?: string, lastName?: string, email?: string] {
  const [firstName, lastName, third] = text.trimStart().split(/\s+/);
  return [firstName, lastName, third?.replace(/[\s()]/g, '')];
}

export function readNewAttendee(text: string): NewAttendee | undefined {
  const [first, last, email] = splitAttendeeText(text);
  if (!first || !last || !email || !EMAIL.test(email)) return undefined;
  const [first_name, last_name] = [capitalize(first.toLowerCase()), capitalize(last.toLowerCase())];
  return { id: '', full_name: `${first_name} ${last_name}`, first_name, last_name, email };
}

const firstWord = (text: string | null | undefined) => text?.trim().split(/\s+/)[0] ?? '';

/** Empty for a record that has no name. */
export function describeAttendee({ id, first_name, last_name, email }: Partial<UserRecord> | NewAttendee): string {
  const name = [firstWord(first_name), firstWord(last_name)].filter(Boolean).join(' ');
  return name && !id && email ? `${name} (${email})` : name;
}
