/*
 * Keeps a log of requests per scope, with secret fields masked before anything is stored. An entry
 * is added when the request comes in, and its status is filled in once the response has been sent.
 */
import type { FastifyReply, FastifyRequest } from 'fastify';
import { areaState, type Platform } from '../area';
import { findSignedInUser } from '../http/authentication';
import { Input, isRecord } from '../http/input';
import type { LoggedRequest } from './plans';

const KEPT_REQUESTS = 2000;
/**
 * Some names must match whole or in brackets: "number" and "card[number]" are hidden,
 * "phone_number" is not.
 */
const SECRET_NAME = /password(_confirmation)?$|token|^authorization$|^cookie$|^key$|(^|\[)(number|cvc|cvv)\]?$/i;

export const requestsByScope = areaState(() => new Map<string, LoggedRequest[]>());

/**
 * Goes down into nested records, so user.password is masked too. A raw Buffer body is logged as
 * empty.
 */
function hideSecrets(fields: unknown): Record<string, unknown> {
  const entries = Object.entries(Buffer.isBuffer(fields) ? {} : new Input(fields).fields);
  const shown = (value: unknown) => (isRecord(value) ? hideSecrets(value) : value);
  return Object.fromEntries(entries.map(([name, value]) => [name, SECRET_NAME.test(name) ? '[hidden]' : shown(value)]));
}

export function logRequest(platform: Platform, scope: string, request: FastifyRequest, reply: FastifyReply): void {
  const entry: LoggedRequest = {
    method: request.method,
    path: request.url.replace(/\?.*/, ''),
    query: hideSecrets(request.query),
    body: hideSecrets(request.body),
    headers: hideSecrets(request.headers),
    userID: findSignedInUser(platform, request)?.id ?? null,
    status: null,
  };
  // A hijacked reply never finishes here, so a dropped or cut call keeps the status null.
  reply.raw.on('finish', () => {
    entry.status = reply.statusCode;
  });

  const log = requestsByScope(platform).get(scope) ?? [];
  // slice(-1999) keeps the newest 1999 entries, which makes 2000 with this one.
  requestsByScope(platform).set(scope, [...log.slice(1 - KEPT_REQUESTS), entry]);
}
