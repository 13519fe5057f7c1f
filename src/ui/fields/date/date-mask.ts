import type { DateParser, DatePart, ParsedDate } from '#/core/dates/date-parser';
import { isDayFirst } from '#/core/dates/dates';
import type { TextEdit } from '#/ui/fields/text/text-edit';

/** One part of a half-typed date, such as the month of "3/1" in the format MM/DD/YYYY. */
interface TypedPart {
  name: DatePart;
  /** "3"; empty while nothing has been typed for it. */
  typed: string;
  /** Padded once it is closed by a separator: "03". */
  written: string;
  /** How many characters it has room for. */
  room: number;
  /** What was typed behind it: "/". Undefined while there is none yet; empty if the part is full and needs none. */
  separator: string | undefined;
  /** What the format has behind it. */
  formatSeparator: string;
}

function listParts(date: ParsedDate): TypedPart[] {
  const { format } = date;
  return format.order.map((name) => {
    const typed = date[`${name}_parsed`] ?? '';
    return {
      name,
      typed,
      written: date[name] ?? typed,
      room: format[`${name}_maxLength`] ?? format[`${name}_length`] ?? typed.length,
      separator: date[`${name}_sep`],
      formatSeparator: format[`${name}_sep`] ?? '',
    };
  });
}

/** What the field shows for the part. `before` is the same part before a deletion at the end of the text. */
function maskPart(part: TypedPart, before: TypedPart | undefined): string {
  const { name, typed, written, room, separator, formatSeparator } = part;
  if (!typed) return '';

  const shown = written.slice(0, room);
  if (before && separator === undefined) {
    // Of "am" and "pm" the last letter takes the other with it.
    if (name === 'meridiem') return '';
    // The mask would put a deleted separator straight back, so the digit before it goes too.
    if (before.separator && before.typed === typed) return shown.slice(0, -1);
  }
  return separator || shown.length >= room ? shown + formatSeparator : shown;
}

/** A part has been emptied and others follow it, as in "12//2024": masking would pull their digits into it. */
const HAS_GAP = /(^|[^\da-z\s])[^\da-z\s]\d/i;
/** The beginnings of "1990-02-01". No month is 19 or 20, so where the month comes first, this is the year. */
const BEGINS_WITH_YEAR = /^(19|20)(\d{0,2}|\d\d[-/.]\d{0,2}([-/.]\d{0,2})?)$/;
/** Beside these, a date has the separators of its format. */
const USUAL_CHARACTERS = /[\s\d/\\:.apm\u200B-]/;

function dropForeignCharacters(text: string, format: string): string {
  const ownCharacters = format.replace(/[YMDHhmsa]/g, '').replace('A', 'APM');
  return text.replace(/\D/g, (character) =>
    USUAL_CHARACTERS.test(character) || ownCharacters.includes(character) ? character : '',
  );
}

/** Shapes a text to the format as far as it has been typed: adds separators and pads the parts. */
export function maskDate(text: string, previous: string, format: string, parse: DateParser | undefined): string {
  // The mask may have put its own separator there before the dot.
  if (isDayFirst(text, format)) return dropForeignCharacters(text.replace(/[^\da-z.]+\./gi, '.'), format);

  const staysAsTyped = HAS_GAP.test(text) || (/^M.*D.*Y/.test(format) && BEGINS_WITH_YEAR.test(text));
  const date = staysAsTyped ? undefined : parse?.(text);
  if (!date) return dropForeignCharacters(text, format);

  // A shorter text that was pasted over the old one is no deletion.
  const isDeletion = previous.length > text.length && previous.startsWith(text);
  const dateBefore = isDeletion ? parse?.(previous) : undefined;
  const partsBefore = dateBefore && listParts(dateBefore);
  const masked = listParts(date).map((part, index) => maskPart(part, partsBefore?.[index]));
  return dropForeignCharacters(masked.join(''), format);
}

/** Whether digits have run over into the next part, with no separator between. */
function hasOverflow(date: ParsedDate): boolean {
  return listParts(date).some(
    (part, index, parts) => part.formatSeparator && !part.separator && (parts[index + 1] ?? part).typed,
  );
}

/**
 * What a key does that is pressed inside a date. In "12/|25/2024" there is no room for another digit, so it writes over
 * the 2; in "12|/25/2024" any separator steps over the one that stands there.
 */
export function overwriteInDate(edit: TextEdit, parse: DateParser | undefined): TextEdit {
  const { head, inserted, tail } = edit;
  if (inserted.length !== 1 || tail === '') return edit;
  const separator = /^[^\da-z]*/i.exec(tail)?.[0] ?? '';
  const rest = tail.slice(separator.length);
  if (!/\d/.test(inserted)) return separator ? { ...edit, inserted: separator.charAt(0), tail: tail.slice(1) } : edit;

  const date = parse?.(head + inserted + tail);
  if (date && !hasOverflow(date)) return edit;
  return /^\d/.test(rest) ? { ...edit, head: head + separator, tail: rest.slice(1) } : { ...edit, inserted: '' };
}
