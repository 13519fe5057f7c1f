import type { HealthDocument } from '#/core/records/health-record';
import { get, isRecord, isSafeKey, type PlainRecord } from '#/core/utils/records';
import { joinTexts } from './join-texts';

/** The members in which people write freely. Of any other value that two have changed, one has to win. */
const FREE_TEXTS: Record<string, string> = { chart: 'value', phh: 'value', reason: 'response' };
const FREE_KINDS = new Set<unknown>([undefined, 'string', 'text']);

type Place = 'entry' | 'text' | undefined;

/** A missing value is as good as none. */
export function isSame(first: unknown, second: unknown): boolean {
  return first === second || JSON.stringify(first ?? null) === JSON.stringify(second ?? null);
}

/** By what tells an entry from the others, wherever it stands. */
function nameEntries(list: unknown): PlainRecord {
  const named: PlainRecord = {};
  for (const entry of Array.isArray(list) ? list : []) {
    const { label, id, posted_at, text }: PlainRecord = isRecord(entry) ? entry : { label: entry };
    let name = JSON.stringify(label ?? id ?? [posted_at, text]);
    // Never a bare number, which a record would sort to its front.
    while (`#${name}` in named) name += '+';
    named[`#${name}`] = entry;
  }
  return named;
}

class SectionMerge {
  constructor(
    private readonly textKey: string | undefined,
    private readonly onJoin: () => void,
  ) {}

  merge(seen: unknown, theirs: unknown, mine: unknown, place?: Place): unknown {
    if (isSame(mine, theirs) || isSame(mine, seen)) return theirs;
    if (isSame(theirs, seen)) return mine;
    // Of what somebody else has just changed, no more is removed than was seen.
    if (mine === undefined || theirs === undefined) {
      const rest = this.empty(seen, place);
      if (rest === undefined) return theirs ?? mine;
      const kept = this.merge(seen, theirs ?? rest, mine ?? rest, place);
      return isSame(kept, rest) ? undefined : kept;
    }

    // That stands alone: nothing of a policy goes with it.
    if (get(mine, 'no_insurance')) return mine;
    if (isRecord(theirs) && isRecord(mine)) return this.mergeMembers(seen, theirs, mine);
    if (Array.isArray(theirs) && Array.isArray(mine)) {
      const entries = nameEntries(theirs);
      const merged = this.mergeMembers(nameEntries(seen), entries, nameEntries(mine), 'entry');
      return merged === entries ? theirs : Object.values(merged);
    }
    if (place !== 'text' || typeof theirs !== 'string' || typeof mine !== 'string') return mine;

    const joined = joinTexts(typeof seen === 'string' ? seen : '', theirs, mine);
    if (joined !== theirs && joined !== mine) this.onJoin();
    return joined;
  }

  private mergeMembers(seen: unknown, theirs: PlainRecord, mine: PlainRecord, place?: Place): PlainRecord {
    const merged: PlainRecord = {};
    let lacksNothing = true;
    for (const key of Object.keys({ ...mine, ...theirs })) {
      if (!isSafeKey(key)) continue;
      const isText = key === this.textKey && FREE_KINDS.has(theirs.kind);
      const value = this.merge(isRecord(seen) ? seen[key] : undefined, theirs[key], mine[key], isText ? 'text' : place);
      lacksNothing &&= value === theirs[key];
      if (value !== undefined) merged[key] = value;
    }
    return lacksNothing ? theirs : merged;
  }

  private empty(value: unknown, place: Place): unknown {
    if (place === 'text') return '';
    if (Array.isArray(value)) return [];
    if (!isRecord(value)) return undefined;
    if (place !== 'entry') return {};
    return this.textKey && this.textKey in value ? { ...value, [this.textKey]: '' } : undefined;
  }
}

/**
 * What two people have made of a document that both had `seen`: of each section, entry and text the changes of both.
 * Gives `theirs` itself when it lacks nothing of `mine`. `onJoin` hears of each text that both have changed.
 */
export function keepBoth(
  seen: HealthDocument,
  theirs: HealthDocument,
  mine: HealthDocument,
  onJoin = () => {},
): HealthDocument {
  const merged: PlainRecord = {};
  for (const section of Object.keys({ ...theirs, ...mine }) as (keyof HealthDocument)[]) {
    const merge = new SectionMerge(FREE_TEXTS[section], onJoin);
    const value = merge.merge(seen[section], theirs[section], mine[section]);
    if (value !== undefined) merged[section] = value;
  }
  const lacksNothing = Object.keys({ ...theirs, ...merged }).every(
    (section) => merged[section] === get(theirs, section),
  );
  return lacksNothing ? theirs : merged;
}

/** Whether the document holds what was changed from one form of it to another. When, and by whom, says nothing. */
export function holdsChange(document: HealthDocument, before: HealthDocument, after: HealthDocument): boolean {
  return keepBoth(before, document, { ...after, meta: document.meta }) === document;
}

/** Whether both hold the same, in whatever order. */
export function isSameContent(first: HealthDocument, second: HealthDocument): boolean {
  return holdsChange(first, {}, second) && holdsChange(second, {}, first);
}
