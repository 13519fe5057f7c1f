import { prefixPad } from '#/core/utils/text';

export type DatePart = 'year' | 'month' | 'day' | 'hour' | 'minute' | 'second' | 'meridiem';
type SeparatorKey = `${DatePart | 0}_sep`;
type TokenKey = DatePart | SeparatorKey;

/** Under each key its token's text, with `_length` the token's length and with `_maxLength` the digits it accepts. */
export type DateFormatInfo = { order: DatePart[]; format: string } & { [Key in TokenKey]?: string } & {
  [Key in `${TokenKey}_length` | `${DatePart}_maxLength`]?: number;
};

/** Under each part its value as the format writes it, with `_parsed` what was typed for it and with `_sep` what was typed after it. */
export type ParsedDate = { input: string; format: DateFormatInfo } & {
  [Key in TokenKey | `${DatePart}_parsed`]?: string;
};

export type DateParser = (input: string | null | undefined) => ParsedDate | undefined;

interface PartToken {
  part: DatePart;
  text: string;
  length: number;
}

type Token = PartToken | { separator: SeparatorKey; text: string };

const PARTS: Record<string, DatePart | undefined> = {
  Y: 'year',
  M: 'month',
  D: 'day',
  H: 'hour',
  h: 'hour',
  m: 'minute',
  s: 'second',
  a: 'meridiem',
  A: 'meridiem',
};

function tokenize(format: string): Token[] {
  let previous: DatePart | 0 = 0;
  return (format.match(/([YMDHhms])\1*|[aA]|[^YMDHhmsaA]+/g) ?? []).map((text) => {
    const part = PARTS[text.charAt(0)];
    if (!part) return { separator: `${previous}_sep`, text };
    previous = part;
    return { part, text, length: part === 'meridiem' ? 2 : text.length };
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

/** Pads, but corrects nothing: what is no date must be seen and refused, not become another date. */
function write(token: PartToken, typed: string, result: ParsedDate): string {
  if (token.part === 'meridiem') {
    const meridiem = /^p/i.test(typed) ? 'PM' : 'AM';
    return token.text === 'A' ? meridiem : meridiem.toLowerCase();
  }
  const isPadded = token.part !== 'year' && result[`${token.part}_sep`] !== undefined;
  return isPadded ? prefixPad(typed, token.length) : typed;
}

/** The parser that a date field runs at each keystroke, to pad what was typed. Nothing without a format. */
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
      if (typed) result[token.part] = write(token, typed, result);
    }
    return result;
  };
}
