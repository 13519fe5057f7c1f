import type { ID } from '#/core/records/id';

/** Ids come as numbers in one place and as texts in another. */
export function isSameID(first: ID | null | undefined, second: ID | null | undefined): boolean {
  return first != null && second != null && String(first) === String(second);
}
