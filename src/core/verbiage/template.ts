import { convertHTML, type HTMLNode, parseHTML } from '#/core/html/html-tree';
import type { ThemeTable } from '#/core/theme/theme-properties';
import { get } from '#/core/utils/records';
import { isPrimitive, type Primitive, toNumber } from '#/core/utils/values';
import { dropConditionalLoads, mayTellOfPerson } from './personal-values';
import { getTemplateFunctions } from './template-functions';
import { tellsOfPerson, type ValueTable } from './template-values';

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

interface Value {
  value: Primitive;
  /** It tells of the reader or the patient, or was chosen by something that does. */
  isPersonal: boolean;
}

/** Keeps values out of the text, so that none is ever read as an expression or as markup. */
class StoredValues {
  private readonly values: Value[] = [];
  hasToldOfPerson = false;

  toPlaceholder(value: Value): string {
    return `${MARK}${this.values.push(value) - 1}${MARK}`;
  }

  findIn(text: string): Value | undefined {
    const [, serial] = text.split(MARK);
    return serial === undefined ? undefined : this.values[Number(serial)];
  }

  fill(text: string, mayTellOfPerson: boolean): string {
    return text.replace(PLACEHOLDER, (_, serial: string) => {
      const { value = '', isPersonal = false } = this.values[Number(serial)] ?? {};
      if (isPersonal && !mayTellOfPerson) return '';
      this.hasToldOfPerson ||= isPersonal;
      return String(value);
    });
  }
}

function evaluateExpressions(content: string, { names, theme }: TemplateScope, stored: StoredValues): string {
  const functions = getTemplateFunctions(theme);

  function read(part: string): Value {
    const known = stored.findIn(part);
    if (known || !NAME.test(part)) return known ?? { value: part, isPersonal: false };
    const value = names[part] ?? get(theme, part);
    return { value: isPrimitive(value) ? value : part, isPersonal: tellsOfPerson(part, names) };
  }

  function toArgument(part: string): Value {
    if (/^[\d.-]+$/.test(part)) return { value: toNumber(part), isPersonal: false };
    if (part === 'true' || part === 'false') return { value: part === 'true', isPersonal: false };
    return read(part);
  }

  function evaluate(body: string): Value {
    if (!body.includes(':')) return read(body);
    const parts = body.split(':').filter(Boolean);
    const values = parts.map(toArgument);
    const [command, ...args] = values.map(({ value }) => value);
    const run = functions.get(parts[0]) ?? functions.get(command);
    // As written: its value could be a person's data, which has no place in a log.
    if (!run) console.warn(`Invalid command in style attribute for VerbiageView content: ${parts[0] ?? ''}`);
    return { value: run ? run(...args) : "'<ERROR>'", isPersonal: values.some(({ isPersonal }) => isPersonal) };
  }

  let text = content;
  for (let depth = 0; depth < DEEPEST_NESTING && text.search(EXPRESSION) >= 0; depth++) {
    text = text.replace(EXPRESSION, (_, body: string) => stored.toPlaceholder(evaluate(body)));
  }
  return text;
}

/**
 * The tree of a verbiage with its template keys and brace expressions filled in. Values go in after parsing, into
 * texts and attribute values alone; a person's only where `mayTellOfPerson`. The tree is not yet safe to show: see
 * `sanitizeTree`.
 */
export function parseTemplate(content: string, scope: TemplateScope): HTMLNode {
  const stored = new StoredValues();
  const withKeys = content.replaceAll(MARK, '').replace(KEY, (_, key: string) => {
    const value = scope.keys[key];
    return value ? stored.toPlaceholder({ value, isPersonal: tellsOfPerson(key, scope.keys) }) : '';
  });

  const root = parseHTML(evaluateExpressions(withKeys, scope, stored));
  convertHTML(root, (node, _children, parent) => {
    node.value = stored.fill(node.value, mayTellOfPerson(parent));
    for (const [name, value] of Object.entries(node.attributes))
      node.attributes[name] = stored.fill(value, mayTellOfPerson(node, name));
  });
  if (stored.hasToldOfPerson) dropConditionalLoads(root);
  return root;
}
