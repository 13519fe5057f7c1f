/** Sentences and lines, each with the blanks after it. */
function split(text: string): string[] {
  return (text.match(/[^]*?(?:[.!?]+\s+|\n+|$)/g) ?? []).filter(Boolean);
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

/**
 * A text that two people have changed since both had `seen` it. What either has written stays, sentence by sentence: of
 * one that both have rewritten, both forms.
 */
export function joinTexts(seen: string, theirs: string, mine: string): string {
  const joined = split(theirs);
  const ownParts = split(mine);
  const dropped = split(seen);
  for (const part of ownParts) take(dropped, part);
  for (const part of dropped) take(joined, part);

  const known = split(seen);
  let place = 0;
  for (const part of ownParts) {
    const isKnown = take(known, part);
    const index = find(joined, part, place);
    if (index >= 0) place = index + 1;
    else if (!isKnown) joined.splice(place++, 0, part);
    // They have put another in its place, or taken it out.
    else if (!seen.includes(joined[place]?.trim() ?? '')) place++;
  }
  return joined.map((part, index) => (index === joined.length - 1 || /\s$/.test(part) ? part : `${part}\n`)).join('');
}
