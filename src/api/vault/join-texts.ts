import { diffArrays } from 'diff/lib/diff/array.js';

/** Lines, and sentences within them, each with the blanks after it. "p.o." and "Dr." end none. */
const PARTS = /[^]+?(?:(?<!(?:^|[\s.(])\p{L}{1,2})[.!?]+[^\S\n]+(?![\p{Ll}\s])|\n+|$)/gu;

interface Changes {
  /** The former parts that are still there, by their places, with the blanks that they have now. */
  left: Map<number, string>;
  /** What was put before each former part, and last at the end. */
  added: string[][];
}

const split = (text: string): string[] => text.match(PARTS) ?? [];
const isSamePart = (first: string | undefined, second: string | undefined) => first?.trim() === second?.trim();

function compare(former: readonly string[], parts: readonly string[]): Changes {
  const left = new Map<number, string>();
  const added: string[][] = Array.from({ length: former.length + 1 }, () => []);
  let place = 0;
  // What replaces a part stands in its place.
  let gap = 0;
  for (const { value, added: isNew, removed } of diffArrays([...former], [...parts], { comparator: isSamePart })) {
    if (isNew) added[gap]?.push(...value);
    else if (removed) place += value.length;
    else {
      for (const part of value) left.set(place++, part);
      gap = place;
    }
  }

  // Of equal lines, as the doses of two medicines, those that were there stay with what stands before them.
  for (const [index, run] of added.entries()) {
    let end = index;
    while (run.length > 0 && left.has(end) && isSamePart(run[0], left.get(end))) {
      run.push(left.get(end) ?? '');
      left.set(end, run.shift() ?? '');
      end += 1;
    }
    if (end > index) added[end]?.unshift(...run.splice(0));
  }
  return { left, added };
}

/** A dose below its medicine begins with a figure or a small letter. */
const goesOn = ([first = '']: readonly string[]) => /^[\d\p{Ll}]/u.test(first);

interface Gap {
  theirs: readonly string[];
  mine: readonly string[];
}

/** What both have put between two parts that are left. */
function fill(gaps: readonly Gap[], shareMore: boolean): readonly string[] {
  const theirs = gaps.flatMap((gap) => gap.theirs);
  const mine = gaps.flatMap((gap) => gap.mine);
  if (theirs.length === mine.length && theirs.every((part, index) => isSamePart(part, mine[index]))) return theirs;
  if (shareMore) {
    const all = diffArrays(theirs, mine, { comparator: isSamePart }).flatMap(({ value }) => value);
    const isBeginning = (part: string) =>
      all.some((other) => other.length > part.length && other.startsWith(part.trim()));
    return all.filter((part) => !isBeginning(part));
  }
  return gaps.flatMap((gap) => {
    const isMineFirst = goesOn(gap.mine) && !goesOn(gap.theirs);
    return isMineFirst ? [...gap.mine, ...gap.theirs] : [...gap.theirs, ...gap.mine];
  });
}

/** What two have made of a list that both had seen: what either has added, in its place, and nothing that either removed. */
export function joinParts(
  seen: readonly string[],
  theirs: readonly string[],
  mine: readonly string[],
  shareMore = false,
): string[] {
  const their = compare(seen, theirs);
  const own = compare(seen, mine);
  const joined: string[] = [];
  let gaps: Gap[] = [];
  for (let place = 0; place <= seen.length; place++) {
    gaps.push({ theirs: their.added[place] ?? [], mine: own.added[place] ?? [] });
    const [theirPart, ownPart] = [their.left.get(place), own.left.get(place)];
    const isLeft = theirPart !== undefined && ownPart !== undefined;
    if (!isLeft && place < seen.length) continue;
    joined.push(...fill(gaps, shareMore));
    gaps = [];
    if (isLeft) joined.push(ownPart === seen[place] ? theirPart : ownPart);
  }
  return joined;
}

/** So that the parts are the same when the text is split again. */
function write(parts: readonly string[]): string {
  return parts.reduceRight((rest, part) => (!rest || split(part + rest)[0] === part ? part : `${part}\n`) + rest, '');
}

/**
 * A text that two people have changed since both had `seen` it. What either has written stays, sentence by sentence: of
 * one that both have rewritten, both forms.
 */
export function joinTexts(seen: string, theirs: string, mine: string, shareMore?: boolean): string {
  return write(joinParts(split(seen), split(theirs), split(mine), shareMore));
}
