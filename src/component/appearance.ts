import { isValidElement, type ReactNode } from 'react';
import type { DateInput } from '#/core/dates/dayjs';
import { type DateWording, writeDate } from '#/core/dates/written-dates';
import type { ThemeTable } from '#/core/theme/theme-properties';
import { cloneComponents, type ElementVisitor } from '#/framework/component/elements';
import type { TermResult } from '#/framework/terms/term-types';
import type { Style, StyleArgument } from '#/framework/theme/style';
import { emptySheet, type Sheet, type SheetConstants, type StyleName } from '#/framework/theme/style-sheet';
import type { StyleHelper, StyleRequest } from '#/framework/theme/style-sheet-builder';
import type { TermArguments, TermKey, TextTermKey } from '#/locales/terms';
import { DEFAULT_LOCALE, type Locale, langTerm, langTermExists } from '#/locales/terms';
import { formatClientText, type TermReference } from './client-text';
import type {
  ElementLayoutContext,
  LayoutContextEntry,
  LayoutContextSpec,
  LayoutOptions,
  LayoutProps,
  ProcessedElements,
} from './layout-context';
import { StoreBinding } from './store-binding';
import { type GeneratedStyleName, generateStyleNames, type StyleFlags } from './style-names';

type ConstantName<S> = (keyof SheetConstants<S> | keyof ThemeTable) & string;
type Constant<S, Name> = Name extends keyof SheetConstants<S>
  ? SheetConstants<S>[Name]
  : ThemeTable[Name & keyof ThemeTable];

/** Not `Sheet`: every mixin carries this type, and its `resolve` would hide the entries of the parent's sheet. */
type SomeSheet = object;

/** Styles, terms and layout contexts. */
export class Appearance extends StoreBinding {
  /** A derived component's sheet has this one among its parents. */
  styleSheet: SomeSheet = emptySheet;

  /** Filters each named entry of this component: the answer replaces the entry, and none drops it. */
  styleHelper?(request: StyleRequest): Style | null | undefined;

  /** Merges entries of the sheet and style records, later ones winning. */
  style<S>(this: { styleSheet: S }, ...items: StyleArgument<StyleName<NoInfer<S>> | GeneratedStyleName>[]): Style;
  style(...items: StyleArgument[]): Style {
    return resolveSheet(this).styleWithHelper(getStyleHelper(this), ...items);
  }

  /** A constant of the sheet, else of the theme. */
  styleProp<S, Name extends ConstantName<S>>(this: { styleSheet: S }, name: Name): Constant<S, Name>;
  styleProp<S, Name extends ConstantName<S>, Fallback>(
    this: { styleSheet: S },
    name: Name,
    fallback: Fallback,
  ): NonNullable<Constant<S, Name>> | Fallback;
  styleProp(name: string, fallback?: unknown): unknown {
    return resolveSheet(this).styleProp(name, fallback);
  }

  generateStyleNames(theme: string | null | undefined, part: string, ...flags: StyleFlags[]): GeneratedStyleName[] {
    return generateStyleNames(theme, part, ...flags);
  }

  /** The given duration, else the theme's. */
  getAnimationDuration(milliseconds?: number | null): number {
    return milliseconds ?? this.getTheme().getThemeProperties().DEFAULT_ANIMATION_DURATION;
  }

  getCurrentLocale(): Locale {
    return this.findApp()?.getLocale() ?? this.context.locale ?? DEFAULT_LOCALE;
  }

  /** The text of a term, or of the first known term of a list: `this.langTerm('patient', '{^term}:')`. */
  langTerm<Key extends TermKey, Arguments extends TermArguments<Key>>(
    key: Key | readonly Key[],
    ...args: Arguments
  ): TermResult<Arguments> {
    return langTerm<Key, Arguments>(this.getCurrentLocale(), key, ...args);
  }

  /** The term's own text for a tooltip where it has one, else the term. */
  tooltipTerm(key: TextTermKey, ...args: TermArguments<TextTermKey>): string {
    const tooltipKey = `${key}_tooltip`;
    return this.langTerm(this.langTermExists(tooltipKey) ? tooltipKey : key, ...args);
  }

  writeDate(date: DateInput, wording: DateWording): string {
    return writeDate(this.getCurrentLocale(), date, wording);
  }

  langTermExists(key: string): key is TextTermKey {
    return langTermExists(this.getCurrentLocale(), key);
  }

  /** Turns `{ term }` or a key such as "@qv/alert" into its text, and leaves anything else. */
  formatVerbiageProp<T>(value: T): Exclude<T, TermReference> | string {
    return formatClientText(value, this.getCurrentLocale());
  }

  getLayoutContext(spec: LayoutContextSpec | undefined): LayoutContextEntry | undefined {
    if (spec === undefined) return undefined;
    return typeof spec === 'object' ? spec.mobile : String(spec);
  }

  getElementLayoutContext({ removeContexts }: LayoutOptions, props?: LayoutProps): ElementLayoutContext {
    if (!props?.layoutContext) return { definesContext: false, context: undefined, removeElement: false };
    const entry = this.getLayoutContext(props.layoutContext);
    const context = typeof entry === 'object' ? entry.name : entry?.toString();
    const verdict =
      typeof removeContexts === 'function' ? removeContexts(context, props) : removeContexts?.[context ?? ''];
    const removeElement = verdict ?? (typeof entry === 'object' && entry.remove === true);
    return { definesContext: true, context, removeElement };
  }

  /** Walks a tree of elements, changing them as the options say and collecting those that declare a layout context. */
  processElements<Props extends LayoutProps = LayoutProps & Record<string, unknown>>(
    children: ReactNode,
    options: ElementVisitor<Props> & LayoutOptions = {},
  ): ProcessedElements {
    const contexts: ProcessedElements['contexts'] = {};
    const cloneElement: ElementVisitor<Props>['cloneElement'] = (child, props, index, depth) => {
      const element = options.cloneElement?.(child, props, index, depth) ?? child;
      const { context, removeElement } = this.getElementLayoutContext(options, props);
      if (context && isValidElement(element)) contexts[context] = element;
      return removeElement ? false : element;
    };
    const elements = cloneComponents(children, { getElementProps: options.getElementProps, cloneElement }, true);
    return { elements, contexts };
  }
}

function resolveSheet(component: Appearance) {
  return (component.styleSheet as Sheet).resolve(component.getTheme());
}

/** The component's own filter, then that of its page, else of its side bar. */
function getStyleHelper(component: Appearance): StyleHelper | undefined {
  const { page, sidebar } = component.context;
  const parent = page?.childStyleHelper ? page : sidebar;
  const own = component.styleHelper;
  if (!parent?.childStyleHelper) return own;
  return (request) => {
    const style = own ? own(request) : request.style;
    return style && parent.childStyleHelper?.(component, { ...request, style });
  };
}
