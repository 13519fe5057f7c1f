import type { ID } from '#/core/records/id';
import { createReducer, type Leaf } from './nodes';

export interface StoreEntry<Item> {
  /** When the entry was written, in milliseconds. */
  ts: number;
  awaitingData: boolean;
  /** Null in a placeholder. */
  data: Item | null;
}

export type Collection<Item> = Record<ID, StoreEntry<Item>>;

export type OneOrMany<Item> = Item | null | undefined | false | readonly (Item | null | undefined | false)[];

/** Records or parts of records; a bare id stores a placeholder. */
export type CollectionPayload<Item> = OneOrMany<(Partial<Item> & { awaitingData?: boolean }) | ID>;

/** Gives one of the keys that a record is filed under. */
type KeySpec<Item> = (record: Partial<Item>) => ID | null | undefined;

/** The elements of a payload, without the empty ones. */
export function elementsOf<Item>(payload: OneOrMany<Item>): Item[] {
  return (Array.isArray(payload) ? payload : [payload]).filter(Boolean);
}

/**
 * A collection that files each record under every key it has, merged shallowly over the stored one.
 * `finish` has the last word on what is stored.
 */
export function mapPayloadToKeys<Item extends object>(
  keySpecs: KeySpec<Item>[],
  finish?: (record: Item, key: ID) => Item,
): Leaf<Collection<Item>, CollectionPayload<Item>> {
  function keysOf(record: Partial<Item>): ID[] {
    const keys: ID[] = [];
    for (const keySpec of keySpecs) {
      const key = keySpec(record);
      if (key !== null && key !== undefined && key !== '') keys.push(key);
    }
    return keys;
  }

  function reduce(current: Collection<Item>, payload: CollectionPayload<Item>, remove: boolean): Collection<Item> {
    const ts = Date.now();
    let copy: Collection<Item> | undefined;

    for (const element of elementsOf(payload)) {
      if (typeof element !== 'object') {
        copy ??= { ...current };
        copy[element] = { ts, awaitingData: true, data: null };
        continue;
      }

      const ownKeys = keysOf(element);
      if (ownKeys.length === 0) continue;
      copy ??= { ...current };

      let merged = element;
      for (const key of ownKeys) merged = { ...copy[key]?.data, ...merged };
      // Records are taken as the server sends them; nothing checks that their fields are complete.
      const record = merged as Item;

      // The merged record's keys, so that a visit changed by its id changes under its obfuscated id too.
      for (const key of keySpecs.length > 1 ? keysOf(merged) : ownKeys) {
        if (remove) delete copy[key];
        else copy[key] = { ts, awaitingData: Boolean(merged.awaitingData), data: finish?.(record, key) ?? record };
      }
    }
    return copy ?? current;
  }

  return createReducer(reduce, () => ({}));
}

/** A collection keyed by `id`. */
export function mapPayloadToID<Item extends { id?: ID }>() {
  return mapPayloadToKeys<Item>([(record) => record.id]);
}

/** The record under a key; nothing for a placeholder or without a key. */
export function recordAt<Item>(collection: Collection<Item>, key: ID | null | undefined): Item | undefined {
  return key === null || key === undefined ? undefined : (collection[key]?.data ?? undefined);
}

/** A collection's records in key order; of those that share a value of `uniqueField`, only the first. */
export function mapToArray<Item>(collection: Collection<Item> | null | undefined, uniqueField?: keyof Item): Item[] {
  const records: Item[] = [];
  const seen = new Set<unknown>();
  for (const entry of Object.values(collection ?? {})) {
    if (!entry?.data) continue;
    const value = uniqueField && entry.data[uniqueField];
    if (value && seen.has(value)) continue;
    if (value) seen.add(value);
    records.push(entry.data);
  }
  return records;
}

/** An id is its own id; a record gives its `id`, else its value of `fallbackField`. */
export function getModelID<Field extends string = 'id'>(
  model: ID | ({ id?: ID | null } & { [Key in NoInfer<Field>]?: ID | null }) | null | undefined,
  fallbackField?: Field,
): ID | undefined {
  if (typeof model !== 'object') return model;
  return model?.id || (fallbackField && model?.[fallbackField]) || undefined;
}
