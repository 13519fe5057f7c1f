import { get, isRecord, type PlainRecord } from '#/core/utils/records';

/** An entry of a health history list: a text, or a record by another writer that says how it is called. */
export type HistoryEntry = string | (PlainRecord & { label: string });

export interface ListChanges {
  added: readonly HistoryEntry[];
  removed: readonly HistoryEntry[];
}

/** The only entry of a section that was answered with nothing to list. */
const NONE = 'none';

const isText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== '';
const isEntry = (value: unknown): value is HistoryEntry => isText(value) || (isRecord(value) && isText(value.label));
const isNone = (value: unknown) => isEntry(value) && toLabel(value).trim().toLowerCase() === NONE;
const elementsOf = (stored: unknown): unknown[] => (Array.isArray(stored) ? stored : [stored]);

export function toLabel(entry: HistoryEntry): string {
  return typeof entry === 'string' ? entry : entry.label;
}

export function isSameEntry(first: HistoryEntry, second: HistoryEntry): boolean {
  return toLabel(first) === toLabel(second);
}

const lacks = (list: readonly HistoryEntry[]) => (entry: HistoryEntry) =>
  !list.some((listed) => isSameEntry(listed, entry));

/** What a section lists, without what can't be shown. */
export function readList(stored: unknown): HistoryEntry[] {
  return elementsOf(stored).filter((value): value is HistoryEntry => isEntry(value) && !isNone(value));
}

/** An absent or empty section has not been answered yet; "none" answers it. */
export function isAnswered(stored: unknown): boolean {
  return elementsOf(stored).some((value) => isEntry(value) || isRecord(value));
}

export function findChanges(before: readonly HistoryEntry[], after: readonly HistoryEntry[]): ListChanges {
  return { added: after.filter(lacks(before)), removed: before.filter(lacks(after)) };
}

/** The list to store: the newest one with the changes, also when others have written to it meanwhile. */
export function applyChanges(stored: unknown, { added, removed }: ListChanges): unknown[] {
  const kept = withoutNone(stored).filter((value) => !isEntry(value) || lacks(removed)(value));
  const list = [...added.filter((entry) => !isNone(entry) && lacks(kept.filter(isEntry))(entry)), ...kept];
  return list.length > 0 ? list : [NONE];
}

/** The list of a section that is to have entries, and has those that it had. */
export function withoutNone(stored: unknown): unknown[] {
  return elementsOf(stored).filter((value) => (isEntry(value) ? !isNone(value) : isRecord(value)));
}

export const readSection = (document: unknown, key: string): unknown => get(document, `phh.${key}`);

/** When the section was last written, in milliseconds. */
export function getSectionTime(document: unknown, key: string): number | undefined {
  const time = get(document, `meta.phh.${key}.updated_at`);
  return typeof time === 'number' ? time : undefined;
}
