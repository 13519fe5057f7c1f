import type { ID } from './id';

/** A report run, as its push event carries it. */
export interface ReportRecord {
  id: ID;
  name?: string;
  status?: string;
}
