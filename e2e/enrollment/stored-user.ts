/*
 * Looks up a practice's stored users by exact first name.
 */
import type { PracticeSwitches } from '../../practice/test-switches/client';

export async function storedUsersNamed(practice: PracticeSwitches, firstName: string) {
  return (await practice.storedUsers()).filter((user) => user.first_name === firstName);
}

/**
 * The first match wins; with no match the result is undefined.
 */
export async function storedUser(practice: PracticeSwitches, firstName: string) {
  return (await storedUsersNamed(practice, firstName))[0];
}
