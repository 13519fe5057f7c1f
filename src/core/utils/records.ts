export type PlainRecord = Record<string, unknown>;

/** Writing under one of these would change every object of the program. */
const PROTOTYPE_KEYS = new Set(['__proto__', 'constructor', 'prototype']);

/** False for the keys that must never be taken from a link or a server into a record. */
export function isSafeKey(key: string): boolean {
  return !PROTOTYPE_KEYS.has(key);
}

/** A plain record: no list, date or instance of a class. */
export function isRecord(value: unknown): value is PlainRecord {
  if (typeof value !== 'object' || value === null) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}

function hasMembers(value: unknown): value is PlainRecord {
  return typeof value === 'object' && value !== null;
}

function isEmpty(value: unknown): boolean {
  if (value == null || value === '') return true;
  return (Array.isArray(value) || isRecord(value)) && sizeOf(value) === 0;
}

/** "Null or empty": true when any value is missing, or an empty text, list or record. 0 and false are not empty. */
export function noe(...values: unknown[]): boolean {
  return values.some(isEmpty);
}

/** The opposite of `noe` for one value, in the form that narrows types. */
export function isFilled<T>(value: T): value is NonNullable<T> {
  return !isEmpty(value);
}

/** The number of a list's items or a record's keys; 0 for anything else. */
export function sizeOf(value: unknown): number {
  if (Array.isArray(value)) return value.length;
  return hasMembers(value) ? Object.keys(value).length : 0;
}

/** The value at a dotted path such as `chart.0.value`; the default where the path leads nowhere or to null. */
export function get<T = unknown>(source: unknown, path: string): T | undefined;
export function get<T>(source: unknown, path: string, defaultValue: T): T;
export function get(source: unknown, path: string, defaultValue?: unknown): unknown {
  let value = source;
  for (const key of path.split('.')) {
    if (!hasMembers(value) || !isSafeKey(key)) return defaultValue;
    value = value[key];
  }
  return value ?? defaultValue;
}

/** Stores a value at a dotted path, making the records on the way. A path through a prototype is ignored. */
export function set(target: object, path: string, value: unknown): void {
  const keys = path.split('.');
  if (!keys.every(isSafeKey)) return;

  const lastKey = keys.pop() ?? path;
  let holder = target as PlainRecord;
  for (const key of keys) {
    const existing = holder[key];
    const next = hasMembers(existing) ? existing : {};
    holder[key] = next;
    holder = next;
  }
  holder[lastKey] = value;
}

export interface ExtendOptions {
  /** Merge nested records instead of replacing them. Lists are copied and replace each other whole. */
  deep?: boolean;
  /** Only entries it accepts are copied, at every depth. */
  filter?: (key: string, value: unknown) => boolean;
}

type Source = object | null | undefined;

function copyOver(existing: unknown, value: unknown, options: ExtendOptions): unknown {
  if (Array.isArray(value)) return value.map((item) => copyOver(undefined, item, options));
  // A view looks like a record, but a copy of one can't be drawn.
  if (isRecord(value) && '$$typeof' in value) return value;
  // The target's nested record may be shared with another holder, so the merge goes into a new one.
  if (isRecord(value)) return extendWith(options, isRecord(existing) ? { ...existing } : {}, value);
  return value;
}

/** Copies the sources over the target from left to right and returns the target. Prototype keys are left out. */
export function extendWith<T extends object>(options: ExtendOptions, target: T, ...sources: Source[]): T & PlainRecord {
  const result = target as PlainRecord;
  for (const source of sources) {
    for (const [key, value] of Object.entries(source ?? {})) {
      if (!isSafeKey(key) || options.filter?.(key, value) === false) continue;
      result[key] = options.deep ? copyOver(result[key], value, options) : value;
    }
  }
  return result as T & PlainRecord;
}

/** `extendWith` for the top level alone. */
export function extend<T extends object>(target: T, ...sources: Source[]): T & PlainRecord {
  return extendWith({}, target, ...sources);
}

/** `extendWith` that merges nested records; the target shares no record or list with a source afterwards. */
export function extendDeep<T extends object>(target: T, ...sources: Source[]): T & PlainRecord {
  return extendWith({ deep: true }, target, ...sources);
}

/** A copy that shares no record or list with the original. */
export function cloneDeep<T>(value: T): T {
  return copyOver(undefined, value, { deep: true }) as T;
}

/** One level of leaves, named by their keys joined with "_". Keys that begin with "_" are private and left out. */
export function flattenObject(source: Source, prefix?: string): PlainRecord {
  const flat: PlainRecord = {};
  for (const [key, value] of Object.entries(source ?? {})) {
    if (key.startsWith('_')) continue;
    const name = prefix ? `${prefix}_${key}` : key;
    if (hasMembers(value)) Object.assign(flat, flattenObject(value, name));
    else flat[name] = value;
  }
  return flat;
}

type Joined<Records> = Records extends [infer First, ...infer Rest] ? First & Joined<Rest> : unknown;

/** One table of several that share no key. For hundreds of keys a spread takes twenty times as long. */
export function joinTables<Tables extends object[]>(...tables: Tables): Joined<Tables> {
  return Object.assign({}, ...tables);
}
