import type { HealthDocument } from '#/core/records/health-record';
import { get } from '#/core/utils/records';
import { isSameContent, keepBoth } from './keep-both';

/** No request runs longer. Whoever has changed the document later than that had read the write. */
const LONGEST_WRITE = 60_000;
/** What still stands after that was not undone. */
const SAFE_AFTER = 14_000;
/** Somebody who takes the same out again and again means it. */
const MOST_REMOVALS = 3;

interface Write {
  before: HealthDocument;
  after: HealthDocument;
  time: number;
  removals: number;
}

/**
 * The writes of this device that another may still undo: one that had read the document before them, and writes it after
 * them.
 */
export class LatestWrites {
  /** Whether the vault lacked something of them when it was read last. */
  areUndone = false;
  private writes: Write[] = [];

  get size(): number {
    return this.writes.length;
  }

  add(before: HealthDocument, after: HealthDocument): void {
    if (after !== before) this.writes.push({ before, after, time: Date.now(), removals: 0 });
  }

  /** The newest document with what it lacks of these writes. */
  restore(newest: HealthDocument): HealthDocument {
    const wereUndone = this.areUndone;
    if (!wereUndone) {
      const lastChange = Math.min(Date.now(), get(newest, 'meta.updated_at', 0));
      this.writes = this.writes.filter(
        ({ time, removals }) => lastChange < time + LONGEST_WRITE && removals <= MOST_REMOVALS,
      );
    }

    // One after the other, since the vault may hold what stood between two of them.
    const restored = this.writes.reduce((document, { before, after }) => keepBoth(before, document, after), newest);
    this.areUndone = !isSameContent(newest, restored);
    if (this.areUndone) {
      if (!wereUndone) for (const write of this.writes) write.removals += 1;
      return restored;
    }
    // They came back with a write whose answer was lost.
    if (wereUndone) this.renew();
    this.writes = this.writes.filter(({ time }) => Date.now() < time + SAFE_AFTER);
    return newest;
  }

  /** After what was undone is written again, which may be undone in its turn. */
  renew(): void {
    this.areUndone = false;
    for (const write of this.writes) write.time = Date.now();
  }
}
