/*
 * Signs a user in by password or by the token of a session that already exists, and answers with
 * the token in both the body and a cookie. signIn finds the user, has admit decide about the
 * practice that the request names, adds the tags, and opens a session if there was no token. Each
 * refusal is thrown, so a later step runs only if the earlier ones passed.
 */
import type { FastifyReply, FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import { isStaff, type User } from '../data/user';
import { isInvitedInto } from '../guests/guests';
import { namedPractice, openSession, SESSION_COOKIE } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { unauthorized } from '../http/refusal';
import { joinPractice } from '../practices/membership';
import { isLocked } from '../users/credentials';

// The app knows these two by their text.
const LOCKED = 'login-account-temporarily-locked';
const OUTSIDE_PRACTICE = 'not_belong_to_practice';

/**
 * Used for an unknown address and a wrong password alike, so the text doesn't tell which of them
 * was wrong.
 */
const WRONG_CREDENTIALS = 'Invalid email or password.';

export function userByPassword({ data }: Platform, credentials: Input): User {
  const user = data.accountByEmail(credentials.text('email'));
  if (!user) throw unauthorized(WRONG_CREDENTIALS);

  const isRight = user.password === credentials.text('password');
  // A failure is counted before the lock is checked, so the attempt that reaches the limit is
  // itself answered as locked. The lock is checked before success, so the right password doesn't
  // open a locked account or set the count back.
  if (!isRight) user.failed_sign_ins += 1;
  if (isLocked(user)) throw unauthorized(LOCKED);
  if (!isRight) throw unauthorized(WRONG_CREDENTIALS);
  user.failed_sign_ins = 0;
  return user;
}

function userByToken({ data }: Platform, token: string): User {
  const user = data.users.get(data.sessions.get(token));
  if (!user) throw unauthorized('Your session has expired. Please sign in again.');
  return user;
}

/**
 * A patient from outside the named practice joins it, with the family, by consenting. Staff can't. Whoever is invited
 * into a visit there signs in as they are.
 */
function admit(platform: Platform, request: FastifyRequest, user: User): void {
  const practice = namedPractice(platform, request);
  if (!practice || user.practice_ids.includes(practice.id) || isInvitedInto(platform, user, practice)) return;

  const consent = inputOf(request).record('consent');
  // The consent must name this very practice and have a content. Staff who send none get this
  // answer too, and only with a consent do they reach the next one.
  if (consent.number('practice_id') !== practice.id || !consent.text('content')) throw unauthorized(OUTSIDE_PRACTICE);
  if (isStaff(user)) throw unauthorized('Only the practice can add you to its staff.');
  for (const person of [user, ...platform.data.dependentsOf(user)]) {
    joinPractice(person, practice);
    person.target_practice_id = practice.id;
  }
}

/** A link brings one tag as a text, several as a list. */
export function addTags(user: User, input: Input): void {
  // 'a' becomes ['a'], ['a', 'b'] stays as it is, and no tags give an empty list. The Set then
  // drops those the user already has.
  const tags = [input.fields.tags ?? []].flat().map(String);
  user.tags = [...new Set([...user.tags, ...tags])];
}

export function answerSignIn(reply: FastifyReply, user: User, token: string) {
  reply.setCookie(SESSION_COOKIE, token, { path: '/', httpOnly: true, sameSite: 'strict' });
  return { success: true, current_user: { id: user.id, secure_authentication_token: token } };
}

export function signIn(platform: Platform, request: FastifyRequest, reply: FastifyReply) {
  const credentials = inputOf(request).record('user');
  const token = credentials.text('secure_authentication_token');
  // A token goes before a password, and its session is used again, so signing in this way opens no
  // second one.
  const user = token ? userByToken(platform, token) : userByPassword(platform, credentials);
  // Has to come before the session is opened, or a user refused by the practice would be left with
  // a working one.
  admit(platform, request, user);
  addTags(user, credentials);
  return answerSignIn(reply, user, token || openSession(platform, user));
}
