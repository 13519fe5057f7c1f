import { regExpEscape } from '#/core/utils/text';

/** In a formatted text one of these marks the caret, and two a selection. */
export const CARET_CODE = '\u200B';

export type SelectionRange = [start: number, end: number];

export function replaceAll<Text extends string | null | undefined>(
  text: Text,
  search: string,
  replacement: string | ((match: string, offset: number) => string),
): Text | string {
  if (!text) return text;
  const replace = typeof replacement === 'function' ? replacement : () => replacement;
  return text.replace(new RegExp(regExpEscape(search), 'g'), replace);
}

/** The text without its markers. Anything but a text is returned as it is. */
export function unsetCaretPos<Value>(value: Value): Value | string {
  return typeof value === 'string' ? value.replaceAll(CARET_CODE, '') : value;
}

/** Marks one position, or the selection between two. Negative positions count from the end, which is -1. */
export function setCaretPos<Text extends string | null | undefined>(
  text: Text,
  positions?: number | readonly number[],
): Text | string {
  const clean = unsetCaretPos(text);
  if (!clean) return clean;
  const given = new Set([positions ?? []].flat().filter(Number.isFinite).slice(0, 2));
  const places = [...given].map((place) => Math.max(0, place < 0 ? clean.length + 1 + place : place));
  return places
    .sort((first, second) => second - first)
    .reduce<string>((marked, place) => marked.slice(0, place) + CARET_CODE + marked.slice(place), clean);
}

/** What the markers select, counted in the text without them. */
export function getSelectionRange(text: string): SelectionRange | undefined {
  const start = text.indexOf(CARET_CODE);
  if (start < 0) return undefined;
  const second = text.indexOf(CARET_CODE, start + 1);
  return [start, second < 0 ? start : second - 1];
}
