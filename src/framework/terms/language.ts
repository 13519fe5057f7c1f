/*
 * Turns a term's key into text for one locale. A lookup picks the locale's record, takes its term
 * table, evaluates the entry found there and may then set the result into a format pattern.
 * Records are held as functions that run again at each lookup, so nothing read from them is kept
 * here.
 */
import { fillTemplate } from './template';
import type { FilledText, LocaleRecord, TermParams, TermTable } from './term-types';

type LocaleRecords<Locale extends string> = Readonly<Partial<Record<Locale, () => LocaleRecord>>>;

/** Holds the locale records and finds their terms. No lookup throws, whatever the locale, key or parameters. */
export class Language<Locale extends string> {
  private locales: LocaleRecords<Locale>;
  private readonly defaultLocale: Locale;

  constructor(locales: LocaleRecords<Locale>, defaultLocale: Locale) {
    this.locales = locales;
    this.defaultLocale = defaultLocale;
  }

  addLocales(locales: LocaleRecords<Locale>): void {
    // A locale named again replaces its whole former record; their terms are not merged.
    this.locales = { ...this.locales, ...locales };
  }

  hasLocale(value: unknown): value is Locale {
    return typeof value === 'string' && Object.hasOwn(this.locales, value);
  }

  hasTerm(locale: Locale, key: string): boolean {
    // An unknown locale is answered from the default's table, but a known one that lacks the key
    // gives false.
    return Object.hasOwn(this.getTable(locale), key);
  }

  /** The term of the first key that the table holds, else the last key made readable. */
  getTerm(locale: Locale, key: string | readonly string[], second?: string | TermParams | null): FilledText {
    const keys = [key].flat();
    const params = typeof second === 'string' ? { format: second } : (second ?? {});
    const found = keys.find((candidate) => this.hasTerm(locale, candidate));
    const text = found === undefined ? makeReadable(keys.at(-1)) : evaluate(this.getTable(locale)[found], params);

    if (typeof params.format !== 'string') return text;
    const isTitleCase = this.getRecord(locale)?.capitalizesTitles;
    // Without title capitals, "save changes" becomes "Save changes" rather than "Save Changes".
    const pattern = isTitleCase ? params.format : params.format.replace('{^^term}', '{^term}');
    return fillTemplate(pattern, { term: typeof text === 'string' ? text : () => text });
  }

  private getRecord(locale: Locale): LocaleRecord | undefined {
    return this.locales[this.hasLocale(locale) ? locale : this.defaultLocale]?.();
  }

  private getTable(locale: Locale): TermTable {
    return this.getRecord(locale)?.terms ?? {};
  }
}

function evaluate(term: TermTable[string] | undefined, params: TermParams): FilledText {
  // Plain text is returned as it stands, without filling in parameters.
  if (typeof term !== 'function') return term ?? '';

  const text = term({
    format: (template) => fillTemplate(template, params),
    // Zero, false and an empty string count as given.
    hasParams: (...names) => names.every((name) => params[name] !== undefined && params[name] !== null),
    params,
  });
  return text ?? '';
}

function makeReadable(key: string | undefined): FilledText {
  // `save_changes` becomes "Save changes".
  return fillTemplate('{^words}', { words: key?.replaceAll('_', ' ') });
}
