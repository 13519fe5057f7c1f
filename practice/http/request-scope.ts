/*
 * Attributes a request to one practice by trying sources in a fixed order: a declared header, the
 * signed-in user, a vault token, a person mentioned in the input, a practice named by the request,
 * and last a plain `handle` field. A later source is consulted only when the earlier ones gave
 * nothing.
 */
import type { FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { userByVaultToken } from '../vault/access';
import { findSignedInUser, namedPractice } from './authentication';
import { headerOf, inputOf } from './input';
import { SCOPE_HEADER } from './scope-header';

/**
 * The handle of the practice whose test a request belongs to; empty when nothing tells.
 * The test switches keep parallel tests apart by it. It grants no rights.
 */
export function scopeOf(platform: Platform, request: FastifyRequest): string {
  const declared = headerOf(request, SCOPE_HEADER);
  if (declared) return declared;

  const user = findSignedInUser(platform, request) ?? vaultUser(platform, request) ?? mentionedUser(platform, request);
  const practice = platform.data.practices.get(user?.primary_practice_id) ?? namedPractice(platform, request);
  return practice?.handle ?? inputOf(request).text('handle');
}

function vaultUser(platform: Platform, request: FastifyRequest): User | undefined {
  const credentials = headerOf(request, 'authorization').replace(/^Basic /, '');
  const [token] = Buffer.from(credentials, 'base64').toString().split(':');
  // Only the part before the first colon counts. Without the header the decoded text is empty, so
  // no lookup is made.
  return token ? userByVaultToken(platform, token) : undefined;
}

function mentionedUser({ data }: Platform, request: FastifyRequest): User | undefined {
  const input = inputOf(request);
  const user = input.record('user');
  const email = user.text('email') || input.text('email');
  // Without an email, the token is looked up in the sessions, and what it finds is the key to the
  // user.
  return email
    ? data.accountByEmail(email)
    : data.users.get(data.sessions.get(user.text('secure_authentication_token')));
}
