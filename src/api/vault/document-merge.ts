import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import { cloneDeep, extendDeep, get, isRecord, type PlainRecord, set } from '#/core/utils/records';

/** New values by section. That of `prescriptions` is one prescription, unless merging is skipped. */
export type HealthDocumentChanges = { [Section in keyof HealthDocument]?: unknown } | PlainRecord;

/**
 * The changes, or how they follow from the newest document: so one entry joins a list that others write too. The
 * function runs again on each document that is read before the write, which may hold the change already.
 */
export type HealthDocumentChange = HealthDocumentChanges | ((newest: HealthDocument) => HealthDocumentChanges);

export interface MergeOptions {
  /** These sections are replaced whole. */
  skipMerge?: { insurance?: boolean; prescriptions?: boolean };
  /** Removes the given prescription. */
  delete?: boolean;
}

export interface Stamp {
  time: number;
  userID?: ID | null;
}

type Merger = (old: unknown, change: unknown, options: MergeOptions) => unknown;

const replace: Merger = (_old, change) => change;
const mergeDeep: Merger = (old, change) => (isRecord(old) && isRecord(change) ? extendDeep({}, old, change) : change);
const prescriptionID = (prescription: unknown) => Number.parseInt(get(prescription, 'id', ''), 10);

const SECTION_MERGERS: Record<string, Merger> = {
  chart: replace,
  reason: replace,
  phh: (old, change) => ({ ...(isRecord(old) ? old : {}), ...(isRecord(change) ? change : {}) }),
  insurance: (old, change, options) => {
    if (!change || get(change, 'no_insurance')) return { no_insurance: true };
    return options.skipMerge?.insurance ? change : mergeDeep(old, change, options);
  },
  prescriptions: (old, change, options) => {
    if (options.skipMerge?.prescriptions) return change;
    const id = prescriptionID(change);
    const others: unknown[] = Array.isArray(old) ? old.filter((entry) => prescriptionID(entry) !== id) : [];
    if (options.delete || !isRecord(change)) return others;
    return [...others, Object.fromEntries(Object.entries(change).filter(([, value]) => value !== undefined))];
  },
};

function isUnchanged(old: unknown, value: unknown): boolean {
  if (!Array.isArray(value)) return !isRecord(value) && old === value;
  return Array.isArray(old) && old.length === value.length && value.every((item) => old.includes(item));
}

/** The dotted paths at which the changes differ from the current value, members before their record. */
export function findChangedPaths(current: unknown, changes: object): string[] {
  return Object.entries(changes).flatMap(([key, value]: [string, unknown]) => {
    const old = isRecord(current) ? current[key] : undefined;
    if (isUnchanged(old, value)) return [];
    const inner = isRecord(value) ? findChangedPaths(old, value) : [];
    return [...inner.map((path) => `${key}.${path}`), key];
  });
}

/** A new document with the changes merged in section by section and stamped in `meta`. It shares what stays the same. */
export function mergeHealthDocument(
  current: HealthDocument,
  changes: HealthDocumentChanges,
  options: MergeOptions,
  { time, userID }: Stamp,
  changedPaths = findChangedPaths(current, changes),
): HealthDocument {
  const merged: PlainRecord = { ...current };
  for (const [section, change] of Object.entries(changes)) {
    merged[section] = (SECTION_MERGERS[section] ?? mergeDeep)(merged[section], change, options);
  }

  if (changedPaths.length === 0) return merged;

  merged.meta = cloneDeep(merged.meta);
  for (const path of [...changedPaths.map((changed) => `meta.${changed}`), 'meta']) {
    set(merged, `${path}.updated_at`, time);
    if (userID) set(merged, `${path}.updated_by`, userID);
  }
  return merged;
}
