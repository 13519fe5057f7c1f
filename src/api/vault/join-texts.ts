/** Sentences and lines, each with the blanks after it. A heading goes with what it is about, as "Skin:" with "Normal". */
function split(text: string): string[] {
  return (text.match(/[^]*?(?:[.!?]+\s+|[^:]\n+|$)/g) ?? []).filter(Boolean);
}

function find(parts: readonly string[], part: string, from = 0): number {
  return parts.findIndex((other, index) => index >= from && other.trim() === part.trim());
}

/** Takes one part like this out of the list, and tells whether there was one. */
function take(parts: string[], part: string): boolean {
  const index = find(parts, part);
  if (index >= 0) parts.splice(index, 1);
  return index >= 0;
}

/** The parts of the one list that the other lacks. */
function subtract(parts: readonly string[], others: readonly string[]): string[] {
  const rest = [...parts];
  for (const part of others) take(rest, part);
  return rest;
}

/**
 * A text that two people have changed since both had `seen` it. What either has written stays, sentence by sentence: of
 * one that both have rewritten, both forms.
 */
export function joinTexts(seen: string, theirs: string, mine: string): string {
  const former = split(seen);
  const joined = split(theirs);
  const own = split(mine);
  const theirNew = subtract(joined, former);
  const added = subtract(subtract(own, former), theirNew);
  const removed = subtract(subtract(former, own), subtract(former, joined));
  for (const part of removed) take(joined, part);

  let place = 0;
  for (const part of own) {
    const index = find(joined, part, place);
    if (take(added, part)) joined.splice(place++, 0, part);
    else if (index >= 0) place = index + 1;
    // They have put another in its place.
    else if (find(theirNew, joined[place] ?? '') >= 0) place++;
  }
  return joined.map((part, index) => (index === joined.length - 1 || /\s$/.test(part) ? part : `${part}\n`)).join('');
}
