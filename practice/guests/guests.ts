import type { FastifyRequest } from 'fastify';
import type { AttendeeStatus } from '#/core/records/visit-attendee';
import { areaState, type Platform } from '../area';
import { toEmail } from '../data/email';
import type { Practice } from '../data/practice';
import { Table } from '../data/table';
import type { User } from '../data/user';
import { FINISHED_STATES, type Visit } from '../data/visit';
import { sessionTokenOf, signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { chatChannel } from '../push/channels';
import { createUser } from '../users/create-user';
import { videoRoomsOf } from '../video/rooms';
import { findVisit, isPatientSide, maySeeVisit } from '../visits/access';

/** Somebody beside the patient and the provider in one visit. */
export interface Guest {
  id: number;
  visit_id: number;
  user_id: number;
  /** "invited" until they first ask to join. */
  status: AttendeeStatus | 'invited';
  allowed_at: string | null;
  /** Of the device that asked last. */
  user_agent: string | null;
  /** The one session that was let in. From another device the guest asks afresh. */
  session: string | null;
  /** The session that waits. Once let in, it takes the other's place. */
  applicant: string | null;
  /** The session that was turned away while another of the guest's stayed in the call. */
  refused: string | null;
}

export const guestsOf = areaState(() => new Table<Guest>('Attendee'));

export function readEmail(text: string): string {
  const email = toEmail(text);
  if (!email) throw invalid('The email address is invalid.');
  return email;
}

/** Makes a person without an account, who is good for this visit alone. */
export function createGuestUser(
  platform: Platform,
  visit: Pick<Visit, 'practice_id'>,
  fields: Pick<User, 'email'> & Partial<User>,
): User {
  return createUser(platform, { ...fields, role: 'attendee', primary_practice_id: visit.practice_id });
}

export function addGuest(platform: Platform, visit: Visit, user: User): Guest {
  return guestsOf(platform).add({
    id: platform.data.nextID(),
    visit_id: visit.id,
    user_id: user.id,
    status: 'invited',
    allowed_at: null,
    user_agent: null,
    session: null,
    applicant: null,
    refused: null,
  });
}

export function guestsIn(platform: Platform, visit: Visit): Guest[] {
  return guestsOf(platform).filter(({ visit_id }) => visit_id === visit.id);
}

/** Also while another device of theirs asks to join, and after the visit. */
export function wasLetIn({ session, status }: Guest): boolean {
  return session !== null || status === 'allowed';
}

function isAdmittedTo(platform: Platform, user: User, visit: Visit): boolean {
  return guestsIn(platform, visit).some(({ user_id, session }) => user_id === user.id && session !== null);
}

/** Only who takes part in the visit, not all of the practice. */
export function isInVisit(platform: Platform, user: User, visit: Visit): boolean {
  if (user.id === visit.preferred_physician_id || isAdmittedTo(platform, user, visit)) return true;
  return visit.kind !== 'quick' && isPatientSide(platform, user, visit);
}

/** Throws a guest out of picture, sound and chat, whatever their device does. */
export function expelGuest(platform: Platform, { visit_id, user_id }: Guest): void {
  videoRoomsOf(platform).expel(visit_id, user_id);
  platform.push.removeMember(chatChannel(platform.data.visits.require(visit_id)), user_id);
}

/** Whether a visit of that practice, which is not over, expects the user as a guest. */
export function isInvitedInto(platform: Platform, user: User, practice: Practice): boolean {
  const invitations = guestsOf(platform).filter(({ user_id, status }) => user_id === user.id && status !== 'removed');
  return invitations
    .map(({ visit_id }) => platform.data.visits.require(visit_id))
    .some(({ practice_id, state }) => practice_id === practice.id && !FINISHED_STATES.includes(state));
}

/** The running visit into which this session has been let. A quick visit is joined afresh by its link. */
export function visitOfGuest(platform: Platform, session: string): Visit | undefined {
  const admission = guestsOf(platform)
    .filter((guest) => guest.session === session)
    .at(-1);
  const visit = platform.data.visits.get(admission?.visit_id);
  return visit && visit.kind !== 'quick' && !FINISHED_STATES.includes(visit.state) ? visit : undefined;
}

/**
 * For routes with `:visitID` that serve everybody in the call. Whoever is only a `guest` there gets the visit's state
 * and the names and pictures of its people; all else goes through `visitRequest`, which refuses them.
 */
export function callRequest(platform: Platform, request: FastifyRequest) {
  const user = signedInUser(platform, request);
  const input = inputOf(request);
  const visit = findVisit(platform, input.text('visitID'));
  if (maySeeVisit(platform, user, visit)) return { user, visit, input, guest: undefined };

  const session = sessionTokenOf(request);
  const guest = guestsIn(platform, visit).find(
    (candidate) => candidate.user_id === user.id && candidate.session === session,
  );
  if (!guest) throw forbidden();
  return { user, visit, input, guest };
}
