import { isFilled, isSafeKey } from './records';

type MaybeList<T> = readonly T[] | null | undefined;

/** The one empty list that stands for a missing one, so that it doesn't look like a change. */
export const NONE: never[] = [];

/** What should be a list, but came from outside: anything else reads as an empty one. */
export function listOf<T>(list: T[] | null | undefined): T[];
export function listOf<T>(list: MaybeList<T>): readonly T[];
export function listOf(list: unknown): unknown[];
export function listOf(list: unknown): unknown[] {
  return Array.isArray(list) ? list : NONE;
}

export function firstOf<T>(list: MaybeList<T>): T | undefined;
export function firstOf<T, D>(list: MaybeList<T>, defaultValue: D): T | D;
export function firstOf<T, D>(list: MaybeList<T>, defaultValue?: D) {
  const items = listOf(list);
  return items.length > 0 ? items[0] : defaultValue;
}

export function lastOf<T>(list: MaybeList<T>): T | undefined;
export function lastOf<T, D>(list: MaybeList<T>, defaultValue: D): T | D;
export function lastOf<T, D>(list: MaybeList<T>, defaultValue?: D) {
  const items = listOf(list);
  return items.length > 0 ? items[items.length - 1] : defaultValue;
}

/** The items by the value they hold under the key; of two with the same value the later wins. */
export function toLookup<T>(key: keyof T, list: MaybeList<T>): Record<string, T> {
  const lookup: Record<string, T> = {};
  for (const item of listOf(list)) {
    const id = item?.[key];
    if (id != null && isSafeKey(String(id))) lookup[String(id)] = item;
  }
  return lookup;
}

export function extract<T, Key extends keyof T>(key: Key, list: MaybeList<T>): T[Key][] {
  return listOf(list).map((item) => item[key]);
}

export function filterToUnique<T>(list: MaybeList<T>): T[] {
  return [...new Set(listOf(list))];
}

/** The items of the second list that the first holds too, compared as texts: an intersection, despite the name. */
export function arrayUnion<T>(first: MaybeList<unknown>, second: MaybeList<T>): T[] {
  const texts = new Set(listOf(first).map(String));
  return listOf(second).filter((item) => texts.has(String(item)));
}

type Nested<T> = T | readonly Nested<T>[];

/** The items of nested lists, at any depth, in one list. Anything but a list comes back as it is. */
export function flattenArray<T>(list: readonly Nested<T>[]): T[];
export function flattenArray<T>(value: T): T;
export function flattenArray(value: unknown): unknown {
  return Array.isArray(value) ? value.flat(Infinity) : value;
}

export function shuffleArray<T>(list: readonly T[]): T[] {
  const items = [...list];
  for (let last = items.length - 1; last > 0; last--) {
    const drawn = Math.floor(Math.random() * (last + 1));
    [items[last], items[drawn]] = [items[drawn] as T, items[last] as T];
  }
  return items;
}

function compareFields<T>(a: T, b: T): number {
  // A missing field is neither less nor more than any other, which would leave the whole order to chance.
  if (a == null || b == null) return Number(a != null) - Number(b != null);
  return a < b ? -1 : Number(a > b);
}

/** A sorted copy without the empty items. Items that lack the field count as the smallest. */
export function sortItemsByKey<T>(
  key: keyof NonNullable<T>,
  items: MaybeList<T>,
  descending = false,
): NonNullable<T>[] {
  const direction = descending ? -1 : 1;
  return listOf(items)
    .filter(isFilled)
    .sort((a, b) => direction * compareFields(a[key], b[key]));
}
