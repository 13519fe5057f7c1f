import { isWithoutAnswer } from '#/api/api-error';
import { listOf } from '#/core/utils/lists';
import { get } from '#/core/utils/records';
import { prettify } from '#/core/utils/text';
import { findTerm, type Locale, langTerm } from '#/locales/terms';

const LONGEST_SHOWN_TEXT = 300;

/** Finds the plain text in whatever was thrown. */
type TextReader = (error: unknown) => string;

/** A server may answer with a whole page, or with a stack trace. */
function isShowable(text: unknown): text is string {
  return typeof text === 'string' && text !== '' && text.length <= LONGEST_SHOWN_TEXT && !/<html/i.test(text);
}

function describeCode(code: string, serverText: unknown, locale: Locale): string {
  const text = (
    findTerm(locale, `error_${code.replaceAll('-', '_')}`) ??
    (isShowable(serverText) ? serverText : prettify(code.replace(/-+/g, ' '), true))
  ).trim();
  return /[?!.]$/.test(text) ? text : `${text}.`;
}

function getCoreText(error: unknown, locale: Locale, readText: TextReader): string {
  if (isWithoutAnswer(error)) return langTerm(locale, 'error_no_connection');
  const codes = listOf(get(error, 'error_codes')).filter(Boolean);
  const errors = listOf(get(error, 'errors'));
  if (codes.length > 0) return codes.map((code, index) => describeCode(String(code), errors[index], locale)).join(' ');
  const text = readText(error);
  return isShowable(text) ? text : langTerm(locale, 'error_generic_error_message');
}

/** The text that a person is shown for an error. */
export function getErrorText(error: unknown, locale: Locale, readText: TextReader): string {
  const original = get(error, 'originalError');
  if (!original) return getCoreText(error, locale, readText);
  return `${get(error, 'message', '').replace(/[!?.]+$/, '')}: ${getCoreText(original, locale, readText)}`;
}
