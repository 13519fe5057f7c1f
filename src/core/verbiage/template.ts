import { convertHTML, type HTMLNode, parseHTML } from '#/core/html/html-tree';
import type { ThemeTable } from '#/core/theme/theme-properties';
import { get } from '#/core/utils/records';
import { type Primitive, toNumber } from '#/core/utils/values';
import { getTemplateFunctions } from './template-functions';
import type { ValueTable } from './template-values';

export interface TemplateScope {
  /** For `!!KEY!!`. */
  keys: ValueTable;
  /** For `{NAME}`; the theme's constants stand behind them. */
  names: ValueTable;
  theme: ThemeTable;
}

const KEY = /!!([A-Z0-9_]+)!!/g;
const EXPRESSION = /\{\s*([^{}\s]+)\s*\}/g;
const NAME = /^[A-Z0-9_]+$/;
/** A stored value's number between two marks, which Unicode reserves for a program's inner use. */
const MARK = '\ufdd0';
const PLACEHOLDER = /\ufdd0(\d+)\ufdd0/g;
/** Each level costs a pass over the whole text. */
const DEEPEST_NESTING = 32;

/** Keeps values out of the text, so that none is ever read as an expression or as markup. */
class StoredValues {
  private readonly values: Primitive[] = [];

  toPlaceholder(value: Primitive): string {
    return `${MARK}${this.values.push(value) - 1}${MARK}`;
  }

  findIn(text: string): Primitive | undefined {
    const [, serial] = text.split(MARK);
    return serial === undefined ? undefined : this.values[Number(serial)];
  }

  fill(text: string): string {
    return text.replace(PLACEHOLDER, (_, serial: string) => String(this.values[Number(serial)] ?? ''));
  }
}

function evaluateExpressions(content: string, { names, theme }: TemplateScope, stored: StoredValues): string {
  const functions = getTemplateFunctions(theme);

  function toValue(part: string): Primitive {
    const value = stored.findIn(part) ?? (NAME.test(part) ? (names[part] ?? get(theme, part)) : part);
    return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? value : part;
  }

  function toArgument(part: string): Primitive {
    if (/^[\d.-]+$/.test(part)) return toNumber(part);
    return part === 'true' || part === 'false' ? part === 'true' : toValue(part);
  }

  function evaluate(body: string): Primitive {
    if (!body.includes(':')) return toValue(body);
    const [command = '', ...parts] = body.split(':').filter(Boolean);
    const run = functions.get(command) ?? functions.get(toArgument(command));
    if (run) return run(...parts.map(toArgument));
    // As written: its value could be a person's data, which has no place in a log.
    console.warn(`Invalid command in style attribute for VerbiageView content: ${command}`);
    return "'<ERROR>'";
  }

  let text = content;
  for (let depth = 0; depth < DEEPEST_NESTING && text.search(EXPRESSION) >= 0; depth++) {
    text = text.replace(EXPRESSION, (_, body: string) => stored.toPlaceholder(evaluate(body)));
  }
  return text;
}

/**
 * The tree of a verbiage with its template keys and brace expressions filled in. Values go in after parsing, into
 * texts and attribute values alone. The tree is not yet safe to show: see `sanitizeTree`.
 */
export function parseTemplate(content: string, scope: TemplateScope): HTMLNode {
  const stored = new StoredValues();
  const withKeys = content.replaceAll(MARK, '').replace(KEY, (_, key: string) => {
    const value = scope.keys[key];
    return value ? stored.toPlaceholder(value) : '';
  });

  return convertHTML<HTMLNode>(parseHTML(evaluateExpressions(withKeys, scope, stored)), (node) => {
    node.value = stored.fill(node.value);
    for (const [name, value] of Object.entries(node.attributes)) node.attributes[name] = stored.fill(value);
    return node;
  });
}
