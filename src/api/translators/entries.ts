import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import { isFilled } from '#/core/utils/records';

/** The server sends one record, a list or nothing in the same place. */
export type OneOrMany<T> = T | readonly (T | null | undefined)[] | null | undefined;

/** The non-empty entries of all sources, in one list. */
export function gather<T>(...sources: OneOrMany<T>[]): T[] {
  return (sources.flat() as (T | null | undefined)[]).filter(isFilled);
}

/** What the given field of every record holds, in one list. */
export function gatherFrom<Holder, T>(holders: readonly Holder[], read: (holder: Holder) => OneOrMany<T>): T[] {
  return holders.flatMap((holder) => gather(read(holder)));
}

/** Folds the entries that share a key into one, where the first of them stood. Entries without a key all stay. */
export function combineBy<T>(
  entries: readonly T[],
  keyOf: (entry: T) => unknown,
  fold: (earlier: T, later: T) => T,
): T[] {
  const combined = new Map<string | symbol, T>();
  for (const entry of entries) {
    const id = keyOf(entry);
    const key = typeof id === 'string' || typeof id === 'number' ? String(id) : Symbol();
    const earlier = combined.get(key);
    combined.set(key, earlier ? fold(earlier, entry) : entry);
  }
  return [...combined.values()];
}

/** One non-empty entry for each id, in which the later entry's fields prevail. */
export function combineByID<T extends { id?: ID | null }>(...sources: OneOrMany<T>[]): T[] {
  return combineBy(
    gather<T>(...sources),
    (entry) => entry.id,
    (earlier, later) => ({ ...earlier, ...later }),
  );
}

export function findByID<T extends { id?: ID }>(
  entries: readonly T[] | undefined,
  id: ID | null | undefined,
): T | undefined {
  return entries?.find((entry) => isSameID(entry.id, id));
}
