import type { ReactElement } from 'react';
import { getClassFacts } from './class-facts';
import type { Values } from './types';

/** Compares key by key, not deeply. */
export function propsDiffer(first: Values, second: Values): boolean {
  if (first === second) return false;
  for (const key in first) if (!Object.is(first[key], second[key])) return true;
  for (const key in second) if (!(key in first) && second[key] !== undefined) return true;
  return false;
}

/** A default fills an absent property, not a null one. */
export function withDefaults(props: Values, defaults: Values | undefined): Values {
  if (!defaults) return props;
  const result = { ...props };
  for (const key in defaults) if (result[key] === undefined) result[key] = defaults[key];
  return result;
}

/** An element's properties together with the defaults of its component, which `element.props` lacks. */
export function getElementProps<Props = Record<string, unknown>>(element: ReactElement): Props {
  const Class = (element.type as Values).getComponentClass?.();
  return withDefaults(element.props as Values, Class && getClassFacts(Class).defaultProps) as Props;
}

/** The properties whose names a pattern or a test lets through. */
export function filterProps<Props extends object>(
  filter: RegExp | ((name: string, value: unknown) => boolean),
  props: Props,
): Partial<Props> {
  const passes = filter instanceof RegExp ? (name: string) => name.search(filter) >= 0 : filter;
  return Object.fromEntries(Object.entries(props).filter(([name, value]) => passes(name, value))) as Partial<Props>;
}

type Merged<Records> = Records extends [infer First, ...infer Rest]
  ? (First extends object ? First : unknown) & Merged<Rest>
  : unknown;
export type PassedProps<Records> = Omit<Merged<Records>, 'id' | 'ref' | 'children' | 'key'>;

/** Merges records left to right, less the keys that belong to one element alone. */
export function passProps<Records extends (object | null | undefined)[]>(...records: Records): PassedProps<Records> {
  const { id, ref, children, key, ...passed } = Object.assign({}, ...records);
  return passed;
}
