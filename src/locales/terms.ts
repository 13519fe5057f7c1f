import { Language } from '#/framework/terms/language';
import type { ArgumentsOf, TermParams, TermResult } from '#/framework/terms/term-types';
import { type EnglishTerms, enUS } from './en-us';

// To add a term, put it into each language's file: en-us.ts, es-mx.ts, ru-ru.ts. `npm run format` sorts them.
// A text with placeholders is wrapped in `template`. The compiler reports a language that lacks the term.

export type Locale = 'en_US' | 'es_MX' | 'ru_RU';
export const DEFAULT_LOCALE: Locale = 'en_US';

export type TermKey = keyof EnglishTerms;
/** The keys of the terms without parameters: the type for a property or a table that names a caption. */
export type TextTermKey = { [Key in TermKey]: EnglishTerms[Key] extends string ? Key : never }[TermKey];
/**
 * What follows the key in a lookup: the term's parameters, or for a plain text at most a pattern. A key that names no
 * term is taken for any `TermKey`: asking nothing more of it lets the compiler report the key.
 */
export type TermArguments<Key extends TermKey> = [TermKey] extends [Key] ? [unknown?] : ArgumentsOf<EnglishTerms[Key]>;

/** Knows English from the start; translations.ts adds the others. */
export const language = new Language<Locale>({ en_US: () => enUS }, DEFAULT_LOCALE);

/** Whether a value from outside, such as a user's preference, names one of the languages. */
export function isLocale(value: unknown): value is Locale {
  return language.hasLocale(value);
}

/**
 * The text of a term, or of the first known term of a list: `langTerm(locale, 'patient', '{^term}:')`,
 * `langTerm(locale, 'ending_in_last4', { last4 })`. With a view producer among the parameters the result is a
 * sequence of texts and views for one text view.
 */
export function langTerm<Key extends TermKey, Arguments extends TermArguments<Key>>(
  locale: Locale,
  key: Key | readonly Key[],
  ...args: Arguments
): TermResult<Arguments>;
export function langTerm(locale: Locale, key: string | readonly string[], second?: string | TermParams) {
  return language.getTerm(locale, key, second);
}

/** Whether a key that was built at run time names a term; if so, it can be passed to `langTerm`. */
export function langTermExists(locale: Locale, key: string): key is TextTermKey {
  return language.hasTerm(locale, key);
}

/** The text for a key that was built at run time, such as `error_<code>`, or nothing if there is no such term. */
export function findTerm(locale: Locale, key: string): string | undefined {
  return langTermExists(locale, key) ? langTerm(locale, key) : undefined;
}
