import { settings } from '#/core/config/settings';
import type { HTTPAnswer } from '#/phone/network/http-types';

/** The one form that every answer takes, also that of a request which never arrived. */
export interface ResponseRecord {
  status: number;
  /** With lower-case names. */
  headers: Record<string, string>;
  /** Parsed when it is JSON. */
  body: unknown;
  /** No answer came at all, as against one that can't be read. */
  isUnanswered?: boolean;
}

export const GENERIC_ERROR_TEXT = `An unknown error occurred. Please contact technical support at ${settings.supportPhone}`;
const OLD_DEVICE_TEXT = "This device does't support the requested operation. Please use another device and try again.";

export function isSuccessStatus(status: number): boolean {
  return status >= 200 && status <= 299;
}

export function toResponseRecord(answer: HTTPAnswer): ResponseRecord {
  const headers = Object.fromEntries(
    Object.entries(answer.headers).map(([name, value]) => [name.toLowerCase(), value]),
  );
  const isJSON = /^application\/json/i.test(headers['content-type'] ?? '');
  return { status: answer.status, headers, body: isJSON ? JSON.parse(answer.text || '{}') : answer.text };
}

export function toTransportFailure(failure: unknown, isUnanswered: boolean): ResponseRecord {
  if (/SSL handshake aborted/i.test(String(failure)))
    return { status: 500, headers: {}, body: { error: OLD_DEVICE_TEXT } };
  return { status: 500, headers: {}, body: { error: GENERIC_ERROR_TEXT }, isUnanswered };
}

/** What proxies and the sign-in pages of public networks send in place of the service's answer. */
export function isMarkup(body: unknown): boolean {
  return typeof body === 'string' && /^\s*</.test(body);
}
