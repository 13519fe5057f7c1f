import type { FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { randomHex } from '../data/tokens';
import { isStaff, type User } from '../data/user';
import { headerOf } from './input';
import { forbidden, unauthorized } from './refusal';

export const SESSION_COOKIE = 'practice_session';

/** All that somebody without an account may ask for. The routes about a visit check which one. */
const OPEN_TO_GUESTS = new Set([
  'GET /api/v2/current_user/session_valid',
  'POST /api/v2/current_user/:userID/session_keepalive',
  'GET /api/v3/current_user',
  'GET /api/v2/practices/search/:handle?',
  'PUT /api/v3/practices/bulk_show',
  'POST /api/v2/pusher/auth',
  'GET /api/v2/visits/:visitID',
  'GET /api/v2/visits/:visitID/get_tokbox',
  'PUT /api/v2/visits/:visitID/connect',
  'POST /api/v2/visits/:visitID/logs',
  'PUT /api/v2/visits/:visitID/setup_chat_session',
  'GET /api/v2/chat_sessions/:chatSessionID',
  'GET /api/v3/visits/:visitID/attendees',
  'GET /api/v3/visits/:visitID/participants',
  'POST /api/v3/visits/:visitID/attendees/:attendeeID/join',
  'DELETE /api/v3/visits/:visitID/attendees/:attendeeID',
]);

export function openSession({ data }: Platform, user: User): string {
  const token = `${user.id}-${randomHex(56)}`;
  data.sessions.set(token, user.id);
  return token;
}

/** The header's token; only without one the cookie's. */
export function sessionTokenOf(request: FastifyRequest): string {
  return headerOf(request, 'secure-authentication-token') || request.cookies[SESSION_COOKIE] || '';
}

export function findSignedInUser({ data }: Platform, request: FastifyRequest): User | undefined {
  return data.users.get(data.sessions.get(sessionTokenOf(request)));
}

/** Who asks. Answers 401 without a live session, and 403 to a visit's guest who asks for anything else. */
export function signedInUser(platform: Platform, request: FastifyRequest): User {
  const user = findSignedInUser(platform, request);
  if (!user) throw unauthorized();
  const { method, routeOptions } = request;
  if (user.role === 'attendee' && !OPEN_TO_GUESTS.has(`${method} ${routeOptions.url}`)) throw forbidden();
  return user;
}

/** Whether the subject is the user or one of the user's dependents. */
export function actsFor(user: User, subject: User): boolean {
  return subject.id === user.id || subject.creator_user_id === user.id;
}

/** The work of analysts and salespeople needs people's names and birthdays, which searches show them, but no more. */
export function isKeptFromRecords({ role }: User): boolean {
  return role === 'analyzer' || role === 'sales';
}

export function isStaffOf(user: User, practiceID: number): boolean {
  return isStaff(user) && user.practice_ids.includes(practiceID);
}

/** A person's records are open to the person, the guarantor and, for patients, the staff of their practices. */
export function mayAccess(user: User, subject: User): boolean {
  return actsFor(user, subject) || (!isStaff(subject) && subject.practice_ids.some((id) => isStaffOf(user, id)));
}

/**
 * Until a patient has taken the account over, the practice's staff may correct what they have entered. Who could change
 * the e-mail address of anybody else could have a new password sent, and so take the account from them.
 */
export function mayCorrect(user: User, subject: User): boolean {
  if (!subject.is_entered_by_staff || subject.profile_valid_at) return false;
  return !isKeptFromRecords(user) && isStaffOf(user, subject.primary_practice_id);
}

/** The user of that id, who must be the one who asks or a dependent. */
export function ownUser(platform: Platform, request: FastifyRequest, id: unknown): User {
  const user = signedInUser(platform, request);
  const subject = platform.data.users.require(id);
  if (!actsFor(user, subject)) throw forbidden();
  return subject;
}

/** The user of that id, whose records must be open to the one who asks. */
export function accessibleUser(platform: Platform, request: FastifyRequest, id: unknown): User {
  const user = signedInUser(platform, request);
  const subject = platform.data.users.require(id);
  if (!mayAccess(user, subject)) throw forbidden();
  return subject;
}

/** The practice that the app says it works in. Says nothing about membership. */
export function namedPractice({ data }: Platform, request: FastifyRequest): Practice | undefined {
  return data.practices.get(headerOf(request, 'practice-id') || headerOf(request, 'ox-practice-id'));
}

/** The named practice if the user belongs to it, else the user's own. */
export function currentPractice(platform: Platform, request: FastifyRequest, user: User): Practice {
  const named = namedPractice(platform, request);
  if (named && user.practice_ids.includes(named.id)) return named;
  return platform.data.practices.require(user.target_practice_id ?? user.primary_practice_id);
}
