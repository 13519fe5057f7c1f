import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import type { User } from '../data/user';
import { Input } from '../http/input';

/** The practices that one lists, by id or handle, in its preference `accessible_practices`. */
export function partnersOf({ data }: Platform, practice: Practice): Practice[] {
  const listed = new Input(practice.preferences).list('accessible_practices');
  return data.practices.filter(({ id, handle }) => listed.includes(id) || listed.includes(handle));
}

/** The practices that a person may find and join: their own, and the partners of these. */
export function accessiblePractices(platform: Platform, user: User): Practice[] {
  const { practices } = platform.data;
  const partners = user.practice_ids.flatMap((id) => partnersOf(platform, practices.require(id)));
  return practices.filter((practice) => user.practice_ids.includes(practice.id) || partners.includes(practice));
}

/** Returns the agreement's name. */
export function recordAgreement(user: User, kind: string, practiceID: number): string {
  const name = `${kind}-${practiceID}`;
  user.terms_agreements.push(name);
  return name;
}

export function joinPractice(user: User, practice: Practice): string {
  if (!user.practice_ids.includes(practice.id)) user.practice_ids.push(practice.id);
  return recordAgreement(user, 'add_patient_to_practice', practice.id);
}
