import { flattenStyle, type StyleValue } from '#/framework/theme/style';
import { isConstantName } from '#/framework/theme/style-sheet-builder';

/** A style for web content, which knows more properties and values than a view does. */
export type CSSRecord = Record<string, string | number | null | undefined>;
export type CSSStyle = StyleValue | CSSRecord | readonly CSSStyle[];

export interface CSSRule {
  selector?: string;
  style: CSSStyle;
}

/** Styles by selector, as a list or as a record such as a sheet's entries. */
export type CSSRules = readonly CSSRule[] | Readonly<Record<string, CSSStyle | number>>;

const UNITLESS = new Set(['text-decoration', 'flex-grow', 'flex-shrink', 'flex', 'opacity', 'z-index', 'font-weight']);

/** A line height below this is a multiple of the font size, as authors write it; from here on it is a view's length. */
const SMALLEST_LINE_LENGTH = 6;

function toCSSName(name: string): string {
  if (name === 'textDecorationLine') return 'text-decoration';
  return name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
}

function toDeclaration(property: string, value: unknown): string {
  if (typeof value !== 'string' && typeof value !== 'number') return '';
  const name = toCSSName(property);
  const isLength =
    typeof value === 'number' && !UNITLESS.has(name) && !(name === 'line-height' && value < SMALLEST_LINE_LENGTH);
  return `${name}:${value}${isLength ? 'px' : ''};`;
}

/** The style as CSS declarations, or as a rule when a selector is given; nothing for an empty style. */
export function styleToCSS(style: CSSStyle, selector?: string): string | undefined {
  const properties = Object.entries(flattenStyle(style as StyleValue));
  if (!properties.length) {
    console.warn('Warning: The specified style is empty. Ignoring.');
    return undefined;
  }

  const declarations = properties
    .sort(([first], [second]) => (first < second ? -1 : 1))
    .map(([name, value]) => toDeclaration(name, value))
    .join('');
  return selector ? `${selector}{${declarations}}` : declarations;
}

/** CSS rules for styles named by their selectors, each confined to the scope. A sheet's constants are skipped. */
export function generateStyleSheetFromStyles(styles: CSSRules | null | undefined, scope = ''): string {
  if (!styles || typeof styles !== 'object') return '';
  const rules: CSSRule[] = Array.isArray(styles)
    ? styles
    : Object.entries(styles).flatMap(([selector, style]) => (isConstantName(selector) ? [] : [{ selector, style }]));

  const prefix = `${scope} `;
  return rules
    .map(({ selector = '', style }) => {
      const parts = selector.split(',').map((part) => part.trim());
      return styleToCSS(style, prefix + parts.filter(Boolean).join(`,${prefix}`)) ?? '';
    })
    .join(' ');
}

function toValue(text: string): string | number {
  if (/^[\d.-]+$/.test(text)) return Number.parseFloat(text) || 0;
  return /^(["'])((?:(?!\1).)*)\1$/s.exec(text)?.[2] ?? text;
}

/** Inline declarations as a style record: names in camel case, bare numbers as numbers. */
export function parseCSS(text: string): Record<string, string | number> {
  const declarations = [...text.matchAll(/(?:^|[^\w-])([\w-]+)\s*:\s*([^;]+)/g)];
  return Object.fromEntries(
    declarations.map(([, name = '', value = '']) => [
      name.replace(/-([a-z\d])/gi, (_, letter: string) => letter.toUpperCase()),
      toValue(value),
    ]),
  );
}

/** Makes CSS safe to stand in a `style` element, which a "<" could otherwise end. */
export const escapeStyleText = (css: string): string => css.replaceAll('<', '\\3c ');
