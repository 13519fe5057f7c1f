import type { Style } from './style';
import { isConstantName, StyleSheetBuilder } from './style-sheet-builder';
import { PLATFORM_NAMES, type PlatformName, type ThemeBase } from './theme-base';

type Letters<Text extends string> = Text extends `${infer First}${infer Rest}` ? First | Letters<Rest> : never;
type Letter = Letters<'abcdefghijklmnopqrstuvwxyz'>;
type StyleKey = `${Letter}${string}`;
type ConstantKey = `${Uppercase<Letter>}${string}`;

/** A style as a sheet declares it, with optional sub-records that apply on one platform only. */
export type StyleEntry = Style & { readonly [Platform in PlatformName]?: Style };

/** What a builder answers: styles under lower-case names, constants under upper-case names. */
export type Declarations = { [name: StyleKey]: StyleEntry } & { [name: ConstantKey]: unknown };

/** Turns a misspelt style property into a compile error. */
export type KnownProperties<Declared> = {
  [Name in keyof Declared]: Name extends StyleKey
    ? { [Property in Exclude<keyof Declared[Name], keyof StyleEntry>]: never }
    : unknown;
};

/** A style sheet, yet to be resolved for a theme. `Entries` holds its styles and constants, own and inherited. */
export interface Sheet<Entries extends object = object> {
  /** Builds the sheet once per theme table; every further call is a lookup. */
  resolve(theme: ThemeBase): StyleSheetBuilder<Entries>;
}

export type EntriesOf<S> = S extends Sheet<infer Entries> ? Entries : never;
/** The style names of a sheet, the inherited ones included. */
export type StyleName<S> = Exclude<keyof EntriesOf<S> & string, ConstantKey>;
/** The constants of a sheet with their types, the inherited ones included. */
export type SheetConstants<S> = Pick<EntriesOf<S>, Extract<keyof EntriesOf<S>, ConstantKey>>;

export type SheetList<Given> = Given extends readonly Sheet[] ? Given : [Given];
export type EntriesOfEach<List> = List extends readonly [infer First, ...infer Rest]
  ? [EntriesOf<First>, ...EntriesOfEach<Rest>]
  : [];

type Overlay<Layers> = Layers extends [...infer Lower, infer Top] ? Omit<Overlay<Lower>, keyof Top> & Top : unknown;
type Resolved<Entries> = { readonly [Name in keyof Entries]: Name extends ConstantKey ? Entries[Name] : Style } & {};

/** The entries of a sheet that declares `Own` over the sheets `Parents`. */
export type MergedEntries<Parents, Own> = Resolved<Overlay<[...EntriesOfEach<Parents>, Own]>>;

export interface SheetOptions {
  /** Parents, whose entries the sheet inherits; a later one wins over an earlier one. */
  mergeStyles?: Sheet | readonly Sheet[];
  /** Sheets that the builder only reads. */
  resolveStyles?: Sheet | readonly Sheet[];
}

type EntryRecord = Record<string, any>;
type Builder = (table: any, ...sheets: any[]) => object;

function forPlatform(entry: StyleEntry, theme: ThemeBase): Style {
  const named = PLATFORM_NAMES.filter((platform) => platform in entry);
  if (named.length === 0) return entry;
  const style: EntryRecord = { ...entry };
  for (const platform of named) {
    delete style[platform];
    if (theme.isCurrentPlatform(platform)) Object.assign(style, entry[platform]);
  }
  return style;
}

function mergeEntries(layers: readonly object[], theme: ThemeBase): EntryRecord {
  const merged: EntryRecord = {};
  for (const layer of layers) {
    for (const [name, entry] of Object.entries(layer)) {
      merged[name] = isConstantName(name) ? entry : { ...merged[name], ...forPlatform(entry, theme) };
    }
  }
  return merged;
}

/** Declares a sheet whose entries merge over its parents' entry by entry and property by property. */
export function createStyleSheet<Entries extends object>(build: Builder, options: SheetOptions = {}): Sheet<Entries> {
  const { mergeStyles = [], resolveStyles = [] } = options;
  const resolved = new WeakMap<object, StyleSheetBuilder<Entries>>();

  function resolveAnew(theme: ThemeBase, table: object) {
    const entriesOf = (sheets: Sheet | readonly Sheet[]) =>
      [sheets].flat().map((sheet) => sheet.resolve(theme).getRawStyle());
    const parents = entriesOf(mergeStyles);
    const own = build(table, ...parents, ...entriesOf(resolveStyles));
    const builder = new StyleSheetBuilder(mergeEntries([...parents, own], theme) as Entries, table);
    resolved.set(table, builder);
    return builder;
  }

  return {
    resolve(theme) {
      const table = theme.getThemeProperties();
      return resolved.get(table) ?? resolveAnew(theme, table);
    },
  };
}

/** For components that declare no sheet: it has no entries, but still answers the theme's constants. */
export const emptySheet = createStyleSheet<Record<never, never>>(() => ({}));
