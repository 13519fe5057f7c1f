import { safeJSONStringify } from './json';
import { isSafeKey } from './records';
import { castValueToPrimitive, type Primitive } from './values';

/** The parts of a link; those it lacks are empty. */
export interface URIParts<Value = string> {
  /** With its colon, in lower case: "https:". */
  protocol: string;
  /** The host name with the port, when the link gives one. */
  host: string;
  hostname: string;
  port: string;
  origin: string;
  pathname: string;
  /** With its "?". */
  search: string;
  params: Record<string, Value>;
  /** With its "#". */
  hash: string;
}

// RFC 3986, appendix B. A backslash ends the host too, as it does in browsers.
const URI_PATTERN = /^([a-z][a-z\d+.-]*:)?(?:\/\/([^/\\?#]*))?([^?#]*)(\?[^#]*)?(#[\s\S]*)?$/i;

function decodeComponent(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** A "+" stays what it is: links carry e-mail addresses and tokens that hold one. */
function parseQuery(query: string, convert: boolean): Record<string, Primitive> {
  const params: Record<string, Primitive> = {};
  for (const pair of query.split('&')) {
    const [encodedName = '', ...rest] = pair.split('=');
    const name = decodeComponent(encodedName);
    const value = decodeComponent(rest.join('='));
    if (name && isSafeKey(name)) params[name] = convert ? castValueToPrimitive(value) : value;
  }
  return params;
}

/** Takes apart a link of any scheme, and never fails. The host keeps its case: it may be a command. */
export function parseURIParts(uri: string | null | undefined, options?: { convertParams?: false }): URIParts;
export function parseURIParts(uri: string | null | undefined, options: { convertParams: boolean }): URIParts<Primitive>;
export function parseURIParts(uri: string | null | undefined, options?: { convertParams?: boolean }) {
  const [, scheme = '', authority = '', pathname = '', search = '', hash = ''] =
    URI_PATTERN.exec((uri ?? '').trim()) ?? [];
  const protocol = scheme.toLowerCase();
  const host = authority.slice(authority.lastIndexOf('@') + 1);
  const portSuffix = /:\d*$/.exec(host)?.[0] ?? '';

  return {
    protocol,
    host,
    hostname: host.slice(0, host.length - portSuffix.length),
    port: portSuffix.slice(1),
    origin: host ? `${protocol}//${host}` : '',
    pathname,
    search,
    params: parseQuery(search.slice(1), options?.convertParams ?? false),
    hash,
  };
}

const IMPERSONAL_PARAMETERS = ['command', 'practice', 'practiceHandle', 'flow', 'page'];

/** Where a link leads, and nothing of the person to whom it was sent. */
export function toImpersonalLink(link: string): string {
  const { origin, params } = parseURIParts(link);
  const kept = IMPERSONAL_PARAMETERS.flatMap((name) => {
    const value = params[name] ?? '';
    return /^[\w.-]+$/.test(value) ? { name, value } : [];
  });
  return origin + toQueryString(kept);
}

export interface NamedValue {
  name: string;
  value: unknown;
}

function serialize(value: unknown): string {
  if (Array.isArray(value)) return value.map(serialize).join(',');
  if (value instanceof Date) return value.toISOString();
  return typeof value === 'string' ? value : safeJSONStringify(value);
}

/** `encodeURIComponent` that survives half an emoji, which cutting a text to length can leave behind. */
export function encodeComponent(text: string): string {
  return encodeURIComponent(text.replace(/[\ud800-\udfff]/gu, '\ufffd'));
}

function encodePairs(pairs: object | readonly NamedValue[] | null | undefined): string[] {
  const list: readonly NamedValue[] = Array.isArray(pairs)
    ? pairs
    : Object.entries(pairs ?? {}).map(([name, value]) => ({ name, value }));
  return list
    .filter(({ value }) => value != null)
    .map(({ name, value }) => `${encodeComponent(name)}=${encodeComponent(serialize(value))}`);
}

/**
 * The query of a record or of a list of `{ name, value }`; pass an empty prefix for a form body.
 * Missing values are left out, and without any pair the result is empty.
 */
export function toQueryString(params: object | readonly NamedValue[] | null | undefined, prefix = '?'): string {
  const pairs = encodePairs(params);
  return pairs.length > 0 ? prefix + pairs.join('&') : '';
}

/** The text of a Cookie header. */
export function objectToCookie(cookies: object): string {
  return encodePairs(cookies).join('; ');
}
