import type { DateParser, DatePart, ParsedDate } from '#/core/dates/date-parser';
import type { TextEdit } from '#/ui/fields/text/text-edit';

const ALLOWED = /[\s\d/\\:.apm\u200B]/;
/** A part has been emptied and others follow it: masking would pull their digits into it. */
const HAS_GAP = /(^|[^\da-z\s])[^\da-z\s]\d/i;

function maskPart(part: DatePart, date: ParsedDate, beforeDeletion: ParsedDate | undefined): string {
  const typed = date[`${part}_parsed`];
  if (!typed) return '';
  const { format, [part]: normalized = typed, [`${part}_sep` as const]: typedSeparator } = date;
  const width = format[`${part}_maxLength`] ?? format[`${part}_length`] ?? typed.length;

  const isClosed = typed.length >= width ? normalized.length === typed.length : Boolean(typedSeparator);
  const output = (isClosed || part === 'meridiem' ? normalized : typed).slice(0, width);

  if (beforeDeletion && typedSeparator === undefined) {
    if (part === 'meridiem') return '';
    const lostSeparator = beforeDeletion[`${part}_sep`] && beforeDeletion[`${part}_parsed`] === typed;
    if (lostSeparator) return output.slice(0, -1);
  }
  return typedSeparator || output.length >= width ? output + (format[`${part}_sep`] ?? '') : output;
}

/** Shapes a text to the format as far as it has been typed: adds separators, pads and limits the parts. */
export function maskDate(text: string, previous: string, format: string, parse: DateParser | undefined): string {
  const date = HAS_GAP.test(text) ? undefined : parse?.(text);
  // A shorter text that was pasted over the old one is no deletion.
  const beforeDeletion = previous.length > text.length && previous.startsWith(text) ? parse?.(previous) : undefined;
  const masked = date ? date.format.order.map((part) => maskPart(part, date, beforeDeletion)).join('') : text;

  const ownCharacters = format.replace(/[YMDHhmsa]/g, '').replace('A', 'APM');
  return masked.replace(/[^\d]/g, (character) =>
    ALLOWED.test(character) || ownCharacters.includes(character) ? character : '',
  );
}

/** A key pressed inside a date writes over the next digit where there is no room, and steps over a separator. */
export function overwriteInDate(edit: TextEdit, parse: DateParser | undefined): TextEdit {
  const { head, inserted, tail } = edit;
  if (inserted.length !== 1 || tail === '') return edit;
  const separator = /^[^\da-z]*/i.exec(tail)?.[0] ?? '';
  const rest = tail.slice(separator.length);
  if (!/\d/.test(inserted)) return separator ? { ...edit, inserted: separator.charAt(0), tail: tail.slice(1) } : edit;

  const date = parse?.(head + inserted + tail);
  const spills = date?.format.order.some(
    (part, index, order) =>
      date.format[`${part}_sep`] && !date[`${part}_sep`] && date[`${order[index + 1] ?? part}_parsed`],
  );
  if (date && !spills) return edit;
  return /^\d/.test(rest) ? { ...edit, head: head + separator, tail: rest.slice(1) } : { ...edit, inserted: '' };
}
