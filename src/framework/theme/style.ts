import type { ImageStyle, StyleProp, TextStyle, ViewStyle } from 'react-native';

/** A flat style that any view, text or image accepts. Lookups share their results, so never change one in place. */
export type Style = Readonly<ViewStyle & TextStyle & ImageStyle>;

/** What a component takes as a `style` property: a record, nothing, or nested lists of them. */
export type StyleValue = StyleProp<ViewStyle | TextStyle | ImageStyle>;

/** What a lookup takes: entry names, records, blanks (which add nothing) and nested lists of these. */
export type StyleArgument<Name extends string = string> = Name | StyleValue | readonly StyleArgument<Name>[];

/** Lays a view over the whole of its parent. */
export const FILL = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

/** Makes one new record of a style or nested list of styles; later properties win. */
export function flattenStyle(style: StyleValue | readonly StyleValue[]): Style {
  const flat = {};
  const add = (item: unknown) => {
    if (Array.isArray(item)) item.forEach(add);
    else if (typeof item === 'object') Object.assign(flat, item);
  };
  add(style);
  return flat;
}
