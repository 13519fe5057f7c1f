import { isSamePolicy } from '#/core/domain/insurance';
import type { HealthDocument } from '#/core/records/health-record';
import { get, isRecord, isSafeKey, type PlainRecord } from '#/core/utils/records';
import { joinParts, joinTexts } from './join-texts';

interface Section {
  /** The member in which people write freely. Of any other value that two have changed, one has to win. */
  text?: string;
  /** Where nothing of the one goes with the other: which of them stands alone. */
  choose?(seen: PlainRecord, theirs: PlainRecord, mine: PlainRecord, options: JoinOptions): PlainRecord | undefined;
}

const SECTIONS: Record<string, Section> = {
  chart: {
    text: 'value',
    // The text says what the answers of a form say, and who has signed them when.
    choose: (_seen, theirs, mine) =>
      [theirs, mine].every((note) => note.generated_from_dynamic_template_id) ? mine : undefined,
  },
  phh: { text: 'value' },
  reason: { text: 'response' },
  insurance: {
    choose: (seen, theirs, mine, { areWritten }) => {
      if (isSamePolicy(theirs, mine)) return undefined;
      if (isSamePolicy(theirs, seen)) return mine;
      // What was made of the policy before, or before there was one, says nothing of theirs.
      return areWritten && !isSamePolicy(mine, seen) ? mine : theirs;
    },
  },
};
const FREE_KINDS = new Set<unknown>([undefined, 'string', 'text']);

export interface JoinOptions {
  /** Hears of each text that both have changed. */
  onJoin?(): void;
  /** Both had seen more than is known: the same words in one place were written once. */
  shareMore?: boolean;
  /** Both were saved, the one over the other unread. So the other may be a late save of the same device. */
  areWritten?: boolean;
}

type Place = 'entry' | 'text' | undefined;

/** A missing value is as good as none. */
export function isSame(first: unknown, second: unknown): boolean {
  return first === second || JSON.stringify(first ?? null) === JSON.stringify(second ?? null);
}

/** A field drops the blanks around a text as it is left, so what is typed next was made of a text without them. */
const isSameText = (first: unknown, second: unknown) =>
  typeof first === 'string' && typeof second === 'string' && first.trim() === second.trim();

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
    private readonly section: Section,
    private readonly options: JoinOptions,
  ) {}

  merge(seen: unknown, theirs: unknown, mine: unknown, place?: Place): unknown {
    if (isSame(mine, theirs) || isSame(mine, seen)) return theirs;
    if (isSame(theirs, seen) || (place === 'text' && isSameText(theirs, seen))) return mine;
    // Of what somebody else has just changed, no more is removed than was seen.
    if (mine === undefined || theirs === undefined) {
      const rest = this.empty(seen, place);
      if (rest === undefined) return theirs ?? mine;
      const kept = this.merge(seen, theirs ?? rest, mine ?? rest, place);
      return isSame(kept, rest) ? undefined : kept;
    }

    if (isRecord(theirs) && isRecord(mine)) {
      const chosen = this.section.choose?.(isRecord(seen) ? seen : {}, theirs, mine, this.options);
      return chosen ?? this.mergeMembers(seen, theirs, mine);
    }
    if (Array.isArray(theirs) && Array.isArray(mine)) return this.mergeLists(seen, theirs, mine);
    if (place !== 'text' || typeof theirs !== 'string' || typeof mine !== 'string') return mine;

    const joined = joinTexts(typeof seen === 'string' ? seen : '', theirs, mine, this.options.shareMore);
    if (joined !== theirs && joined !== mine) this.options.onJoin?.();
    return joined;
  }

  private mergeLists(seen: unknown, theirs: unknown[], mine: unknown[]): unknown[] {
    const [former, others, own] = [nameEntries(seen), nameEntries(theirs), nameEntries(mine)];
    const merged = this.mergeMembers(former, others, own, 'entry');
    if (merged === others) return theirs;
    const order = joinParts(Object.keys(former), Object.keys(others), Object.keys(own));
    const names = new Set([...order, ...Object.keys(merged)]);
    return [...names].filter((name) => name in merged).map((name) => merged[name]);
  }

  private mergeMembers(seen: unknown, theirs: PlainRecord, mine: PlainRecord, place?: Place): PlainRecord {
    const merged: PlainRecord = {};
    let lacksNothing = true;
    for (const key of Object.keys({ ...mine, ...theirs })) {
      if (!isSafeKey(key)) continue;
      const isText = key === this.section.text && FREE_KINDS.has(theirs.kind);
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
    const { text } = this.section;
    return text && text in value ? { ...value, [text]: '' } : undefined;
  }
}

/**
 * What two people have made of a document that both had `seen`: of each section, entry and text the changes of both.
 * Gives `theirs` itself when it lacks nothing of `mine`.
 */
export function keepBoth(
  seen: HealthDocument,
  theirs: HealthDocument,
  mine: HealthDocument,
  options: JoinOptions = {},
): HealthDocument {
  const merged: PlainRecord = {};
  for (const section of Object.keys({ ...theirs, ...mine }) as (keyof HealthDocument)[]) {
    const merge = new SectionMerge(SECTIONS[section] ?? {}, options);
    const value = merge.merge(seen[section], theirs[section], mine[section]);
    if (value !== undefined) merged[section] = value;
  }
  const lacksNothing = Object.keys({ ...theirs, ...merged }).every(
    (section) => merged[section] === get(theirs, section),
  );
  return lacksNothing ? theirs : merged;
}
