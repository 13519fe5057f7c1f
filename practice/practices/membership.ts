import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import type { User } from '../data/user';
import { Input } from '../http/input';

/** The practices that a person may find and join: their own, and those that these list in `accessible_practices`. */
export function accessiblePractices({ data }: Platform, user: User): Practice[] {
  const listed = user.practice_ids.flatMap((id) =>
    new Input(data.practices.require(id).preferences).list('accessible_practices'),
  );
  return data.practices.filter(
    ({ id, handle }) => user.practice_ids.includes(id) || listed.includes(id) || listed.includes(handle),
  );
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
