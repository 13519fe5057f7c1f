import { prefixPad } from '#/core/utils/text';
import { clamp } from '#/framework/clamp';

export type DatePart = 'year' | 'month' | 'day' | 'hour' | 'minute' | 'second' | 'meridiem';
type SeparatorKey = `${DatePart | 0}_sep`;
type TokenKey = DatePart | SeparatorKey;

/** Under each key its token's text, with `_length` the token's length and with `_maxLength` the digits it accepts. */
export type DateFormatInfo = { order: DatePart[]; format: string } & { [Key in TokenKey]?: string } & {
  [Key in `${TokenKey}_length` | `${DatePart}_maxLength`]?: number;
};

/** Under each part its normalised value, with `_parsed` what was typed for it and with `_sep` what was typed after it. */
export type ParsedDate = { input: string; format: DateFormatInfo } & {
  [Key in TokenKey | `${DatePart}_parsed`]?: string;
};

export type DateParser = (input: string | null | undefined) => ParsedDate | undefined;

interface PartRule {
  part: DatePart;
  min: number;
  max: number;
}

interface PartToken extends PartRule {
  text: string;
  length: number;
}

type Token = PartToken | { separator: SeparatorKey; text: string };

const MERIDIEM: PartRule = { part: 'meridiem', min: 0, max: 0 };

const RULES: Record<string, PartRule | undefined> = {
  Y: { part: 'year', min: 0, max: 9999 },
  M: { part: 'month', min: 1, max: 12 },
  D: { part: 'day', min: 1, max: 31 },
  H: { part: 'hour', min: 0, max: 23 },
  h: { part: 'hour', min: 1, max: 12 },
  m: { part: 'minute', min: 0, max: 59 },
  s: { part: 'second', min: 0, max: 59 },
  a: MERIDIEM,
  A: MERIDIEM,
};

const ANY_LEAP_YEAR = 2000;
const ANY_LONG_MONTH = 1;

function tokenize(format: string): Token[] {
  let previous: DatePart | 0 = 0;
  return (format.match(/([YMDHhms])\1*|[aA]|[^YMDHhmsaA]+/g) ?? []).map((text) => {
    const rule = RULES[text.charAt(0)];
    if (!rule) return { separator: `${previous}_sep`, text };
    previous = rule.part;
    return { ...rule, text, length: rule === MERIDIEM ? 2 : text.length };
  });
}

function describeFormat(format: string, tokens: Token[]): DateFormatInfo {
  const info: DateFormatInfo = { order: [], format };
  for (const token of tokens) {
    if ('separator' in token) {
      info[token.separator] = token.text;
      info[`${token.separator}_length`] = token.text.length;
    } else {
      info.order.push(token.part);
      info[token.part] = token.text;
      info[`${token.part}_length`] = token.length;
      if (token.part !== 'year') info[`${token.part}_maxLength`] = 2;
    }
  }
  return info;
}

/** Every group is optional, so that each beginning of a date matches while it is typed. */
function buildPattern(tokens: Token[], hasMeridiem: boolean): RegExp {
  const separator = `[^\\dymdhsa${hasMeridiem ? 'p' : ''}]`;
  const groups = tokens.map((token) => {
    // A separator takes its whole run: trying every split of a long pasted one would take for ever.
    if ('separator' in token) return `(${separator}+(?!${separator}))?`;
    if (token.part === 'meridiem') return '([ap]m?)?';
    return `(\\d{1,${token.part === 'year' ? token.length : 2}})?`;
  });
  return new RegExp(`^${groups.join('')}$`, 'i');
}

/** A month or year that is still to be typed must not cut the day short: 02/29/202 may yet become 02/29/2020. */
function lastDayOfMonth(typed: ParsedDate): number {
  const { format, year_parsed: typedYear = '', month_parsed: typedMonth } = typed;
  const today = new Date();

  let year = today.getFullYear();
  if (format.year) {
    const isComplete = typedYear.length >= format.year.length || (typedYear && typed.year_sep);
    year = isComplete ? Number(typedYear) + (format.year.length === 2 ? 2000 : 0) : ANY_LEAP_YEAR;
  }
  const month = format.month ? Number(typedMonth ?? ANY_LONG_MONTH) : today.getMonth() + 1;

  if (month === 2) return year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0) ? 29 : 28;
  return [4, 6, 9, 11].includes(month) ? 30 : 31;
}

function normalize(token: PartToken, typed: string, result: ParsedDate): string {
  if (token.part === 'meridiem') {
    const meridiem = /^p/i.test(typed) ? 'PM' : 'AM';
    return token.text === 'A' ? meridiem : meridiem.toLowerCase();
  }

  const max = token.part === 'day' ? lastDayOfMonth(result) : token.max;
  const number = clamp(Number(typed), token.min, max);
  if (token.text === 'YY') return String(2000 + number);
  return result[`${token.part}_sep`] === undefined ? String(number) : prefixPad(number, token.length);
}

/** The parser that a date field runs at each keystroke, to limit and pad what was typed. Nothing without a format. */
export function getDateParserFromFormat(format: string | null | undefined): DateParser | undefined {
  if (!format) return undefined;
  const tokens = tokenize(format);
  const info = describeFormat(format, tokens);
  const pattern = buildPattern(tokens, info.order.includes('meridiem'));

  return (input) => {
    const match = input ? pattern.exec(input.trimStart()) : null;
    if (!input || !match) return undefined;

    const result: ParsedDate = { input, format: info };
    for (const [index, token] of tokens.entries()) {
      const typed = match[index + 1];
      if ('separator' in token) {
        result[token.separator] = typed;
      } else if (typed) {
        result[`${token.part}_parsed`] = typed;
        if (typed.length >= token.length) result[`${token.part}_sep`] = '';
      }
    }
    for (const token of tokens) {
      if ('separator' in token) continue;
      const typed = result[`${token.part}_parsed`];
      if (typed) result[token.part] = normalize(token, typed, result);
    }
    return result;
  };
}
