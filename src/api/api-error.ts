import { get, isFilled } from '#/core/utils/records';
import { prettify } from '#/core/utils/text';
import type { RouteFacts } from './api-route';
import type { APIEngine } from './engine';
import { GENERIC_ERROR_TEXT, isMarkup } from './response';

interface Failure {
  response: unknown;
  errors?: unknown;
  errorCodes?: string[];
  route?: RouteFacts;
  engine?: APIEngine;
}

/** What every failed call rejects with. */
export class APIError extends Error {
  /** What the text was made from: a text, a list or a record. */
  errors?: unknown;
  error_codes?: string[];
  /** What failed: a response record, or an earlier error. */
  declare readonly response?: unknown;
  declare readonly route?: RouteFacts;
  declare readonly engine?: APIEngine;

  constructor(message: string, { response, errors, errorCodes, route, engine }: Partial<Failure> = {}) {
    super(message);
    this.name = 'APIError';
    this.errors = errors;
    this.error_codes = errorCodes;
    // These hold tokens, passwords and records; loggers and error reports copy only what is enumerable.
    Object.defineProperties(this, {
      response: { value: response },
      route: { value: route },
      engine: { value: engine },
    });
  }

  /** Errors and error codes that the failure doesn't name are picked from its response. */
  static from(failure: Failure): APIError {
    const picked = getErrorsFromResponse(failure.response);
    const errors = failure.errors ?? picked.errors;
    const errorCodes = failure.errorCodes ?? picked.errorCodes;
    const message = getErrorMessage([errors, errorCodes].find(isFilled)) || GENERIC_ERROR_TEXT;
    return new APIError(message, { ...failure, errors, errorCodes });
  }
}

export function firstFilled(source: unknown, paths: string[]): unknown {
  return paths.map((path) => get(source, path)).find(isFilled);
}

export function getErrorsFromResponse(value: unknown): { errors?: unknown; errorCodes?: string[] } {
  const places = value instanceof Error ? ['errors', 'message'] : ERROR_PLACES;
  const codes = firstFilled(value, ['body.error_codes', 'error_codes']);
  return { errors: firstFilled(value, places), errorCodes: codes ? [codes].flat().map(String) : undefined };
}

const ERROR_PLACES = ['body.errors', 'body.error', 'body.reason', 'errors', 'error', 'reason'];

function describe(value: unknown): string {
  if (Array.isArray(value)) return value.map(describe).join(', ');
  if (typeof value === 'string') return value;
  if (typeof value === 'number' || typeof value === 'boolean') return String(value);
  if (typeof value !== 'object' || value === null) return '';

  const message = get(value, 'message');
  if (isFilled(message)) return describe(message);
  return Object.entries(value)
    .flatMap(([key, texts]) => [texts].flat().map((text) => `${prettify(key)} ${describe(text)}`))
    .join('. ');
}

/** A readable text for an error, a list of errors, or a record of errors by field. */
export function getErrorMessage(value: unknown): string {
  if (value == null) return '';
  if (typeof value === 'string') return value;

  const own = firstFilled(value, ['errors', 'message']);
  if (own) return describe(own) || GENERIC_ERROR_TEXT;
  const reason = get(value, 'response.body.reason');
  if (typeof reason === 'string' && reason) return prettify(reason.replaceAll('-', ' '), true);
  if (!(value instanceof Error)) return describe(value) || GENERIC_ERROR_TEXT;
  const body = get(value, 'response.body');
  return typeof body === 'string' && body && !isMarkup(body) ? body : GENERIC_ERROR_TEXT;
}

/** The HTTP status of a response record or of an `APIError`; -1 when there is none. */
export function getStatus(value: unknown): number {
  const status = get(value, 'status') ?? (value instanceof APIError ? get(value.response, 'status') : undefined);
  return typeof status === 'number' ? status : -1;
}

/** Sent too slowly, or one of too many: the server has not looked at what was asked. */
const NOT_NOW = new Set([408, 429]);

/** Whether the server heard the request and said no, as against being broken, too busy or out of reach. */
export function isRefusal(value: unknown): boolean {
  const status = getStatus(value);
  return status > 0 && status < 500 && !NOT_NOW.has(status) && !isMarkup(getBody(value));
}

/** Whether the server was asked and gave no verdict, so that the same request may succeed later. */
export function isWorthRepeating(value: unknown): boolean {
  return value instanceof APIError && getStatus(value) > 0 && !isRefusal(value);
}

/** Whether no answer came, or the page of a proxy or of a public network in its place. */
export function isWithoutAnswer(value: unknown): boolean {
  return value instanceof APIError && (get(value.response, 'isUnanswered') === true || isMarkup(getBody(value)));
}

/** The body of the answer behind an `APIError`; null for anything else. */
export function getBody(value: unknown): unknown {
  return value instanceof APIError ? get(value.response, 'body', null) : null;
}
