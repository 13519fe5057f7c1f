import type { ID } from './id';

/** A preference or a verbiage: a named value owned by a practice, a user or a visit. */
export interface TraitableRecord {
  /** In the store: owner type, owner id and name joined by colons. */
  id?: ID;
  /** "Practice", "User" or "Visit", in any case. */
  owner_type?: string;
  owner_id?: ID;
  name: string;
  value?: unknown;
  group?: string;
  default?: unknown;
  description?: string;
}
