import { regExpEscape } from '#/core/utils/text';
import { type DateInput, type Dayjs, dayjs } from './dayjs';

export const DEFAULT_DATE_FORMAT = 'MM/DD/YYYY';

const ISO_PATTERN = /^(\d{4}-\d{2}-\d{2})([T ]\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:?\d{2})?)?$/;

const WEEKDAY_TOKEN = /\bd{2,4}\b/;
const WEEKDAY = /\b(Su|Mo|Tu|We|Th|Fr|Sa)[a-z]*/;

export const isDate = (value: unknown): value is Dayjs | Date => dayjs.isDayjs(value) || value instanceof Date;

const invalidDate = () => dayjs(Number.NaN);

function numbersIn(text: string): number[] {
  return (text.match(/\d+/g) ?? []).map(Number);
}

/** The library writes weekdays, but takes them for the month when it reads. */
function dropWeekday(text: string, format: string): [text: string, format: string] {
  return WEEKDAY_TOKEN.test(format) ? [text.replace(WEEKDAY, ''), format.replace(WEEKDAY_TOKEN, '')] : [text, format];
}

/** With dots people write the day first: read with the month first, 03.11.2024 would become a day in March. */
export function isDayFirst(text: string, format: string): boolean {
  return /^\s*\d{1,2}[^\da-z.]*\./i.test(text) && /^M+[^.]*D[^.]*$/.test(format);
}

/** Forgives missing zeros, other separators and trailing text. */
function parseWithFormat(given: string, givenFormat: string): Dayjs {
  if (isDayFirst(given, givenFormat)) return invalidDate();
  const [text, format] = dropWeekday(given, givenFormat);
  const exact = dayjs(text, format, true);
  if (exact.isValid()) return exact;

  const unpaddedFormat = format.replace(/([MDHh])\1+/g, (token, letter: string) =>
    token.length === 2 ? letter : token,
  );
  const date = dayjs(text, unpaddedFormat);
  // A text with its own offset reads differently on the device's clock, so there is nothing to compare.
  if (!date.isValid() || format.includes('Z')) return date;

  // The library rolls 02/30 over into March: the date must say what the text says.
  const written = numbersIn(text);
  return numbersIn(date.format(format)).every((number, index) => number === written[index]) ? date : invalidDate();
}

/** Other texts are refused, because every script engine reads them its own way. */
function parseWithoutFormat(value: DateInput): Dayjs {
  if (typeof value !== 'string') return value == null ? invalidDate() : dayjs(value);
  const text = value.trim();
  const day = ISO_PATTERN.exec(text)?.[1];
  if (!day || !dayjs(day, 'YYYY-MM-DD', true).isValid()) return invalidDate();
  return dayjs(text.replace(' ', 'T').replace(/([+-]\d{2})(\d{2})$/, '$1:$2'));
}

/** Reads a text in the format, else ISO 8601 text, a date or milliseconds. Anything else gives an invalid date. */
export function getDateWithFormat(value: DateInput, format = DEFAULT_DATE_FORMAT): Dayjs {
  const date = typeof value === 'string' ? parseWithFormat(value.trim(), format) : undefined;
  return date?.isValid() ? date : parseWithoutFormat(value);
}

/** The date of the value (now without one), kept within the bounds. The maximum wins over the minimum. */
export function getDate(value?: DateInput, format?: string, minimum?: DateInput, maximum?: DateInput): Dayjs {
  const date = getDateWithFormat(value ?? Date.now(), format);
  const latest = getDateWithFormat(maximum, format);
  const earliest = getDateWithFormat(minimum, format);
  const raised = date.valueOf() < earliest.valueOf() ? earliest : date;
  return raised.valueOf() > latest.valueOf() ? latest : raised;
}

/** Reads a date in one format and writes it in another. */
export function parseDateWithFormat(value: DateInput, format = DEFAULT_DATE_FORMAT, outputFormat = format): string {
  return getDate(value, format).format(outputFormat);
}

/** The same instant on the device's clock. */
export function toLocalDate(value: DateInput, format?: string): Dayjs {
  return (format ? getDateWithFormat(value, format) : parseWithoutFormat(value)).local();
}

/** Whether the text has the format's digits and separators; `loose` lets months and days drop their zero. */
export function dateMatchesFormat(value: string | null | undefined, format: string, loose = false): boolean {
  const pattern = format.replace(/Y+|M+|D+|[^YMD]+/g, (run) => {
    if (!/^[YMD]/.test(run)) return regExpEscape(run);
    return loose && !run.startsWith('Y') ? `\\d{1,${run.length}}` : `\\d{${run.length}}`;
  });
  return new RegExp(`^${pattern}$`).test((value ?? '').trim());
}
