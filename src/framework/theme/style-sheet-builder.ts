import type { Style, StyleArgument } from './style';

export interface StyleRequest {
  styleName: string;
  style: Style;
  sheet: StyleSheetBuilder;
}

/** Filters a named entry on its way out: the result replaces the entry, and none drops it. */
export type StyleHelper = (request: StyleRequest) => Style | null | undefined;

/** The merged style of one sequence of names, and the longer sequences that begin with it. */
interface Combination {
  style: Style;
  next?: Map<string, Combination>;
}

export const isConstantName = (name: string) => /^[A-Z]/.test(name);

/** A sheet resolved for one theme table. It answers the lookups of every render, so it keeps what it has merged. */
export class StyleSheetBuilder<Entries extends object = object> {
  private readonly styles = new Map<string, Style>();
  private readonly root: Combination = { style: {} };

  constructor(
    private readonly entries: Entries,
    private readonly table: object,
  ) {
    for (const [name, entry] of Object.entries(entries)) if (!isConstantName(name)) this.styles.set(name, entry);
  }

  /** All named styles and constants, the inherited ones included. */
  getRawStyle(): Entries {
    return this.entries;
  }

  /** The sheet's constant of that name, else the theme's, else the fallback. */
  styleProp(name: string, fallback?: unknown): any {
    return (this.entries as any)[name] ?? (this.table as any)[name] ?? fallback;
  }

  /** Merges names and records, later ones winning. The same names give the same record, so React sees no change. */
  style(...items: StyleArgument[]): Style {
    return this.merge(this.root, items, undefined).style;
  }

  /** As `style`, with every entry that the sheet defines passing through the helper first. */
  styleWithHelper(helper: StyleHelper | null | undefined, ...items: StyleArgument[]): Style {
    return this.merge(this.root, items, helper).style;
  }

  private merge(start: Combination, items: readonly unknown[], helper: StyleHelper | null | undefined): Combination {
    let merged = start;
    for (const item of items) {
      if (!item) continue;
      if (typeof item === 'string') merged = this.addNamed(merged, item, helper);
      else if (Array.isArray(item)) merged = this.merge(merged, item, helper);
      else merged = { style: { ...merged.style, ...(item as Style) } };
    }
    return merged;
  }

  private addNamed(merged: Combination, styleName: string, helper: StyleHelper | null | undefined): Combination {
    const style = this.styles.get(styleName);
    if (!style) return merged;

    // A helper may answer differently each time, so only entries that it leaves alone are kept.
    const filtered = helper ? helper({ styleName, style, sheet: this }) : style;
    if (filtered !== style) return filtered ? { style: { ...merged.style, ...filtered } } : merged;

    let combination = merged.next?.get(styleName);
    if (!combination) {
      combination = { style: { ...merged.style, ...style } };
      merged.next ??= new Map();
      merged.next.set(styleName, combination);
    }
    return combination;
  }
}
