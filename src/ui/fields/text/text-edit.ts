import { diffArrays } from 'diff/lib/diff/array.js';

/** One change of a text: between `head` and `tail`, `inserted` took the place of `removed`. The caret follows it. */
export interface TextEdit {
  head: string;
  removed: string;
  inserted: string;
  tail: string;
  /** Made with the key that deletes ahead of the caret. */
  forward?: boolean;
}

/** What the person types, as against what a mask puts between. */
const TYPED = /[\da-z]/i;

/** In milliseconds. Nobody should wait longer for a caret. */
const LONGEST_COMPARISON = 100;

export function textAfter({ head, inserted, tail }: TextEdit): string {
  return head + inserted + tail;
}

function removesOnlySeparators({ inserted, removed }: TextEdit): boolean {
  return inserted === '' && removed !== '' && !TYPED.test(removed);
}

/** Works out the change between two texts. Without the caret, a change in a run of equal characters lies at its end. */
export function describeEdit(before: string, after: string, caret?: number): TextEdit {
  const shorter = Math.min(before.length, after.length);
  const knownTail = caret !== undefined && before.endsWith(after.slice(caret)) ? after.slice(caret).length : undefined;

  let head = 0;
  while (head < shorter - (knownTail ?? 0) && before[head] === after[head]) head += 1;
  let tail = knownTail ?? 0;
  while (knownTail === undefined && tail < shorter - head && before.at(-1 - tail) === after.at(-1 - tail)) tail += 1;

  return {
    head: after.slice(0, head),
    removed: before.slice(head, before.length - tail),
    inserted: after.slice(head, after.length - tail),
    tail: after.slice(after.length - tail),
  };
}

/** How many characters it took to make the one text of the other. */
export function measureEdit(before: string, after: string): number {
  const { removed, inserted } = describeEdit(before, after);
  return removed.length + inserted.length;
}

/** A mask would put a deleted separator straight back, so the key takes the character beyond it. */
export function deleteBeyondSeparator(edit: TextEdit): TextEdit {
  if (!removesOnlySeparators(edit)) return edit;
  const { head, removed, tail } = edit;
  if (edit.forward) return { head: head + removed, removed: tail.slice(0, 1), inserted: '', tail: tail.slice(1) };
  return { head: head.slice(0, -1), removed: head.slice(-1), inserted: '', tail: tail && removed + tail };
}

/** Where the caret belongs once the edited text has been reshaped: before as many typed characters as it was. */
export function caretAfter(edit: TextEdit, shown: string): number {
  if (shown === textAfter(edit)) return shown.length - edit.tail.length;
  let typedAhead = edit.tail.split('').filter((character) => TYPED.test(character)).length;
  if (typedAhead === 0) return shown.length;

  let caret = shown.length;
  while (caret > 0 && typedAhead > 0) if (TYPED.test(shown.charAt(--caret))) typedAhead -= 1;
  const followsTyped = TYPED.test((edit.head + edit.inserted).slice(-1));
  while (followsTyped && caret > 0 && !TYPED.test(shown.charAt(caret - 1))) caret -= 1;
  return caret;
}

const splitWords = (text: string) => text.match(/[^\s.,;:!?]+|[\s.,;:!?]/g) ?? [];

/** Where a place in a text lies once others have changed the text: behind the words that it followed. */
export function followPlace(place: number, before: string, after: string): number {
  const parts = diffArrays(splitWords(before), splitWords(after), { timeout: LONGEST_COMPARISON });
  if (!parts) return Math.max(0, after.length - before.length + place);

  let [read, shown, unchanged] = [0, 0, 0];
  for (const { value, added, removed } of parts) {
    const { length } = value.join('');
    if (!added && !removed && place <= read + length) break;
    if (!added) read += length;
    if (!removed) shown += length;
    if (!added && !removed) unchanged = shown;
  }
  // In a word that was replaced, as far from its end as before.
  return Math.max(unchanged, shown + place - read);
}
