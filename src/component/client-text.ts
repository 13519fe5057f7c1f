import type { ReactNode } from 'react';
import { DEFAULT_LOCALE, findTerm, type Locale, type TextTermKey } from '#/locales/terms';

export interface TermReference {
  term: TextTermKey;
}

/** A caption as callers may give it: a text, a view, a key such as "@qv/alert", or `{ term }`. */
export type Verbiage = ReactNode | TermReference;

function isTermReference(value: unknown): value is TermReference {
  return typeof value === 'object' && value !== null && 'term' in value;
}

/** The text of a term reference or of a toolkit key; anything else is returned as it is. */
export function formatClientText<T>(value: T, locale?: Locale): Exclude<T, TermReference> | string;
export function formatClientText(value: unknown, locale: Locale = DEFAULT_LOCALE): unknown {
  if (isTermReference(value)) return findTerm(locale, value.term) ?? value.term;
  if (typeof value === 'string' && value.startsWith('@qv/')) return findTerm(locale, value) ?? value;
  return value;
}
