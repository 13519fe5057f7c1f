/*
 * Builds the table of functions that template expressions call by name. Arguments may be text,
 * numbers, booleans or absent, so each entry converts its own before it calculates, edits text or
 * hands over to the theme, which does the clamping and the colour work. The table is bound to the
 * theme it was built with.
 */
import type { ThemeTable } from '#/core/theme/theme-properties';
import { capitalize } from '#/core/utils/text';
import type { Primitive } from '#/core/utils/values';

/** An author may leave any argument out. */
type Argument = Primitive | undefined;
type TemplateFunction = (...args: Argument[]) => Primitive;

const text = (value: Argument) => String(value ?? '');
/**
 * Keeps an absent argument absent, where `Number(undefined)` would hand the theme NaN.
 */
const optionalNumber = (value: Argument) => (value === undefined ? undefined : Number(value));

function compare(a: Argument, operator: Argument, b: Argument): boolean {
  // Two texts compare as text, so "10" is less than "9"; if either side is no text, both become
  // numbers. A side that can't be read is NaN, for which only "!=" holds.
  const [left, right] = typeof a === 'string' && typeof b === 'string' ? [a, b] : [Number(a), Number(b)];
  switch (operator) {
    case '==':
      return left === right;
    case '!=':
      return left !== right;
    case '>':
      return left > right;
    case '<':
      return left < right;
    case '>=':
      return left >= right;
    case '<=':
      return left <= right;
    default:
      return false;
  }
}

/** What `{NAME:argument:…}` can call. */
export function getTemplateFunctions(theme: ThemeTable): ReadonlyMap<Argument, TemplateFunction> {
  const functions: Record<string, TemplateFunction> = {
    MUL: (a, b) => Number(a) * Number(b),
    // One text is enough to join instead of add: 2 and "3" give "23".
    ADD: (a, b) => (typeof a === 'string' || typeof b === 'string' ? text(a) + text(b) : Number(a) + Number(b)),
    ROUND: (x) => Math.round(Number(x)),
    FLOOR: (x) => Math.floor(Number(x)),
    CEIL: (x) => Math.ceil(Number(x)),
    UPPER: (x) => text(x).toUpperCase(),
    LOWER: (x) => text(x).toLowerCase(),
    // Combining marks count as part of a word, so an accent written as its own character doesn't
    // split it.
    CAPITALIZE: (x) => text(x).replace(/[\p{L}\p{M}\d_]+/gu, capitalize),
    // An unknown operator compares as false and leads to `otherwise`; a branch that was left out
    // gives an empty text.
    IF: (a, operator, b, then, otherwise) => (compare(a, operator, b) ? then : otherwise) ?? '',
    CLAMP: (x, min, max) => theme.clamp(Number(x), optionalNumber(min), optionalNumber(max)),
    BLEND_COLORS: (ground, top) => theme.blendColors(text(ground), text(top)),
    TRANSPARENT_COLOR: (color, opacity) => theme.transparentColor(text(color), optionalNumber(opacity)),
    FADED_COLOR: (color, share) => theme.fadedColor(text(color), optionalNumber(share)),
    OPAQUE_COLOR: (color) => theme.opaqueColor(text(color)),
    TEXT_COLOR: (ground, level) => theme.textColor(text(ground), optionalNumber(level)),
    CONTRAST_COLOR: (color) => theme.contrastColor(text(color)),
    INVERSE_CONTRAST_COLOR: (color) => theme.inverseContrastColor(text(color)),
    GET_COLOR_NAME_FROM_STRINGS: (...texts) => theme.getColorNameFromStrings(...texts.map(text)),
  };
  // In a Map, a name such as "constructor" finds nothing, while a plain object would answer with
  // an inherited member.
  return new Map(Object.entries(functions));
}
