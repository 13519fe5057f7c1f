import type { ReactNode } from 'react';

/** Makes a view (a bold run, a link) that stands in a text in place of a placeholder. */
export type ViewProducer = () => ReactNode;
export type TermValue = string | number | boolean | null | undefined | ViewProducer;
export type TermParams = Readonly<Record<string, TermValue>>;

/** A plain text, or text runs and views to be shown inside one text view. */
export type FilledText = string | ReactNode[];

/** What a function term receives. `format` and `hasParams` are bound to the parameters of the call. */
export interface TermContext<Name extends string = string> {
  format: (template: string) => FilledText;
  hasParams: (...names: Name[]) => boolean;
  params: { readonly [N in Name]?: TermValue };
}

/** A term that takes parameters: callers must give those in `Name` and may give those in `OptionalName`. */
export interface FunctionTerm<Name extends string = string, OptionalName extends string = never> {
  (context: TermContext<Name | OptionalName>): FilledText | undefined;
  /** Never set: it lets the compiler compare the parameters of a translation with those of the original. */
  readonly parameters?: (names: [Name, OptionalName]) => [Name, OptionalName];
}

export type TermTable = Readonly<Record<string, string | ((context: TermContext) => FilledText | undefined)>>;

export interface LocaleRecord<Terms = TermTable> {
  /** Begins each word of a caption or a title with a capital. */
  capitalizesTitles?: boolean;
  currancy: string;
  name: string;
  numberCombinator?: string;
  numbers?: Readonly<Record<string, string>>;
  radix: string;
  thousands: string;
  terms: Terms;
}

type WithoutCasePrefix<Text> = Text extends `${'^' | '_'}${infer Rest}` ? WithoutCasePrefix<Rest> : Text;

export type PlaceholderNames<Template extends string> = Template extends `${string}{${infer Name}}${infer Rest}`
  ? WithoutCasePrefix<Name> | PlaceholderNames<Rest>
  : never;

/** A text around a term, such as `'{^term}: '`. */
export type TermPattern = `${string}{${'' | '^' | '^^' | '^^^' | '_'}term}${string}`;

/** What follows the key in a lookup: the parameters of a function term, or at most a pattern. */
export type ArgumentsOf<Term> = [Term] extends [string]
  ? [pattern?: TermPattern | { format?: TermPattern }]
  : [params: ParamsOf<Term> & { format?: TermPattern }];

type ParamsOf<Term> =
  Term extends FunctionTerm<infer Name, infer OptionalName>
    ? { [N in Name]: TermValue } & { [N in OptionalName]?: TermValue }
    : never;

/** A text, unless one of the parameters may be a view producer. */
export type TermResult<Arguments extends readonly unknown[]> = Arguments extends readonly [infer Params extends object]
  ? [Extract<Params[keyof Params], ViewProducer>] extends [never]
    ? string
    : FilledText
  : string;
