import type { HealthDocument } from '#/core/records/health-record';
import { get } from '#/core/utils/records';
import { holdsChange, keepBoth } from './keep-both';

export type Repair = (document: HealthDocument, onJoin?: () => void) => HealthDocument;

/** No request runs longer. */
const LONGEST_WRITE = 60_000;
/** What still stands after that was not undone. */
const SAFE_AFTER = 14_000;

/** Somebody who takes the same out again and again means it. */
const MOST_REPAIRS = 3;

/**
 * The writes of this device that another may still undo: one that had read the document before them, and writes it after
 * them.
 */
export class LatestWrites {
  private writes: { before: HealthDocument; after: HealthDocument; time: number; repairs: number }[] = [];

  get size(): number {
    return this.writes.length;
  }

  add(before: HealthDocument, after: HealthDocument): void {
    if (after !== before) this.writes.push({ before, after, time: Date.now(), repairs: 0 });
  }

  /** After a repair was written, which may be undone in its turn. */
  renew(): void {
    for (const write of this.writes) {
      write.time = Date.now();
      write.repairs += 1;
    }
    this.writes = this.writes.filter(({ repairs }) => repairs <= MOST_REPAIRS);
  }

  /** Puts back into a document what has vanished from the newest one; nothing when all of it stands. */
  findRepair(newest: HealthDocument): Repair | undefined {
    // Whoever has changed it later than that had read those writes.
    const lastChange = Math.min(Date.now(), get(newest, 'meta.updated_at', 0));
    this.writes = this.writes.filter(({ time }) => lastChange < time + LONGEST_WRITE);

    let before: HealthDocument = {};
    let after: HealthDocument = {};
    for (const write of this.writes) {
      // What the document would be without any of them.
      before = keepBoth(after, write.before, before);
      after = write.after;
    }
    if (holdsChange(newest, before, after)) {
      this.writes = this.writes.filter(({ time }) => Date.now() < time + SAFE_AFTER);
      return undefined;
    }
    return (document, onJoin) => keepBoth(before, document, after, onJoin);
  }
}
