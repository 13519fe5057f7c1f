import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { AttendeeStatus } from '#/core/records/visit-attendee';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { FINISHED_STATES, type Visit } from '../data/visit';
import { findSignedInUser, openSession, SESSION_COOKIE, sessionTokenOf } from '../http/authentication';
import { headerOf, type Input, inputOf } from '../http/input';
import { forbidden, invalid, notFound, Refusal } from '../http/refusal';
import { userByPassword } from '../session/sign-in';
import { videoRoomsOf } from '../video/rooms';
import { visitRequest } from '../visits/access';
import { expelGuest, type Guest, guestsIn, guestsOf } from './guests';
import { findInvited, NAMELESS } from './invitations';
import { announceAdmission, announceGuest, announceRemoval } from './present-guest';

/** The app acts upon `status`: "login" and "info-needed" say what the guest still has to do. */
const refuseJoin = (status: string, message: string, codes?: string[]) =>
  new Refusal(422, message, { errors: [message], error_codes: codes, status });

const refuseRemoved = () => refuseJoin('removed', 'The organizer has denied your request.');

const refuseInvitation = () =>
  refuseJoin('invalid', 'This invitation is not valid.', ['attendee-membership-not-found']);

function cutOff(platform: Platform, guest: Guest): void {
  guest.session = null;
  expelGuest(platform, guest);
}

/** Ends a request to join, and the provider's question with it. Who is in the call on another device stays there. */
function endRequest(platform: Platform, visit: Visit, guest: Guest): void {
  Object.assign(guest, {
    applicant: null,
    status: guest.allowed_at ? 'allowed' : 'invited',
  } satisfies Partial<Guest>);
  if (guest.session) announceAdmission(platform, visit, guest);
  else announceRemoval(platform, visit, guest);
}

/** Nobody waits who has signed out. The link lets them ask again. */
export function withdrawRequests(platform: Platform, session: string): void {
  for (const guest of guestsOf(platform).filter(({ applicant }) => applicant === session))
    endRequest(platform, platform.data.visits.require(guest.visit_id), guest);
}

/** The session of somebody with an account, who must prove to be the one invited. */
function sessionOfAccount(platform: Platform, request: FastifyRequest, user: User, input: Input): string {
  if (findSignedInUser(platform, request)?.id === user.id) return sessionTokenOf(request);
  if (input.text('token')) throw refuseJoin('login', 'Please sign in to join the visit.');
  if (!input.text('password')) throw refuseJoin('info-needed', 'Please confirm your information.');
  return openSession(platform, userByPassword(platform, input));
}

/** The session of a guest without an account. */
function sessionOfGuest(platform: Platform, request: FastifyRequest, user: User, input: Input): string {
  if (!input.text('token')) throw refuseInvitation();
  if (!user.first_name || user.first_name === NAMELESS.first_name) {
    const [first_name, last_name] = [input.text('first_name').trim(), input.text('last_name').trim()];
    if (first_name && last_name) Object.assign(user, { first_name, last_name });
    else if (!user.first_name) throw refuseJoin('info-needed', 'Please tell your name.');
  }
  if (findSignedInUser(platform, request)?.id === user.id) return sessionTokenOf(request);
  return openSession(platform, user);
}

function join(platform: Platform, request: FastifyRequest, reply: FastifyReply) {
  const input = inputOf(request);
  const { users, visits } = platform.data;
  const guest = findInvited(platform, input);
  if (!guest) throw refuseInvitation();
  const visit = visits.require(guest.visit_id);
  if (FINISHED_STATES.includes(visit.state)) throw refuseJoin('ended', 'This visit has ended.');
  if (guest.status === 'removed') throw refuseRemoved();

  const user = users.require(guest.user_id);
  const session = (user.role === 'attendee' ? sessionOfGuest : sessionOfAccount)(platform, request, user, input);
  if (guest.refused === session) throw refuseRemoved();
  // One device at a time: "Allow" is for the one that the provider was asked about. The next asks again after that.
  if (guest.session !== session && !guest.applicant) {
    Object.assign(guest, {
      applicant: session,
      status: 'waiting_for_permission',
      user_agent: headerOf(request, 'user-agent'),
    } satisfies Partial<Guest>);
    const provider = users.require(visit.preferred_physician_id);
    announceGuest(platform, guest, 'visitAttendeeAttemptingJoin', provider);
  }
  const status: AttendeeStatus = guest.session === session ? 'allowed' : 'waiting_for_permission';
  reply.setCookie(SESSION_COOKIE, session, { path: '/', httpOnly: true, sameSite: 'strict' });
  return { success: true, status, user: { id: user.id, secure_authentication_token: session } };
}

function allow(platform: Platform, request: FastifyRequest) {
  const { user, visit, input } = visitRequest(platform, request);
  if (user.id !== visit.preferred_physician_id) throw forbidden();
  const guest = guestsOf(platform).require(input.text('attendeeID'));
  if (guest.visit_id !== visit.id) throw notFound('Attendee');
  if (FINISHED_STATES.includes(visit.state)) throw invalid('The visit is over.');
  if (guest.applicant) {
    const { applicant } = guest;
    if (input.text('attendee_agent') !== (guest.user_agent ?? ''))
      throw invalid('This person asks from another device now.');
    cutOff(platform, guest);
    Object.assign(guest, {
      session: applicant,
      applicant: null,
      status: 'allowed',
      allowed_at: new Date().toISOString(),
    } satisfies Partial<Guest>);
    announceAdmission(platform, visit, guest);
  } else if (guest.status !== 'allowed') throw invalid('This person does not ask to join.');
  return { success: true, status: guest.status };
}

function remove(platform: Platform, visit: Visit, userID: number, connectionID: string): void {
  if ([visit.patient_id, visit.preferred_physician_id].includes(userID))
    throw invalid("The visit's patient and provider can't be removed.");
  const present = guestsIn(platform, visit).filter(({ user_id, status }) => user_id === userID && status !== 'removed');
  for (const guest of present) {
    // A denial names no connection: it is for the device that asks, not for the one that is in the call.
    if (guest.session && guest.applicant && !connectionID) {
      guest.refused = guest.applicant;
      endRequest(platform, visit, guest);
      continue;
    }
    Object.assign(guest, { applicant: null, status: 'removed' } satisfies Partial<Guest>);
    cutOff(platform, guest);
    announceRemoval(platform, visit, guest);
  }
}

/** By the path's user id. A guest may leave, and may ask again; the visit's provider removes others for good. */
function removeOrLeave(platform: Platform, request: FastifyRequest) {
  const input = inputOf(request);
  const userID = input.number('attendeeID') ?? 0;
  const own = guestsOf(platform).filter(
    ({ user_id, visit_id }) => user_id === userID && visit_id === input.number('visitID'),
  );
  if (own.length > 0 && findSignedInUser(platform, request)?.id === userID) {
    const session = sessionTokenOf(request);
    withdrawRequests(platform, session);
    for (const guest of own) if (guest.session === session) cutOff(platform, guest);
    return { success: true };
  }
  const { user, visit } = visitRequest(platform, request);
  if (user.id !== visit.preferred_physician_id) throw forbidden();
  remove(platform, visit, userID, input.text('video_provider_connection_id'));
  return { success: true };
}

/** Nobody waits for a visit that is over, and nobody is left in its room. */
export function dismissGuests(platform: Platform, visit: Visit): void {
  const rooms = videoRoomsOf(platform);
  rooms.revoke(visit.id);
  for (const guest of guestsIn(platform, visit)) {
    if (guest.status === 'waiting_for_permission') {
      announceRemoval(platform, visit, guest);
      Object.assign(guest, {
        applicant: null,
        status: guest.allowed_at ? 'allowed' : 'removed',
      } satisfies Partial<Guest>);
    }
    rooms.expel(visit.id, guest.user_id);
  }
}

export function addAdmissionRoutes(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v3/visits/:visitID/attendees/:attendeeID/join', async (request, reply) =>
    join(platform, request, reply),
  );
  server.post('/api/v3/visits/:visitID/attendees/:attendeeID/allow', (request) => allow(platform, request));
  server.delete('/api/v3/visits/:visitID/attendees/:attendeeID', (request) => removeOrLeave(platform, request));
}
