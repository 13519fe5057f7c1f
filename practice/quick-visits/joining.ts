/*
 * Takes guests into quick visits: they ask to join by the link, wait, and are let in or turned
 * away by the visit's provider. Where a guest stands is kept in their Guest record. Their token
 * lies in `applicant` while they wait, moves to `session` when they are let in and goes back when
 * the visit is put on hold. Every such change is pushed to the side that didn't make it, so the
 * provider's list and the guest's page can follow.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import { FINISHED_STATES, type Visit } from '../data/visit';
import { addGuest, createGuestUser, expelGuest, type Guest, guestsIn, readEmail } from '../guests/guests';
import { presentGuestUser } from '../guests/present-guest';
import { findSignedInUser, openSession, SESSION_COOKIE } from '../http/authentication';
import { headerOf, inputOf } from '../http/input';
import { invalid, notFound } from '../http/refusal';
import { practiceChannel, userChannel } from '../push/channels';
import { avatarURLs } from '../users/avatars';
import { moveVisit } from '../visits/announce';
import {
  findQuickVisit,
  guestsWaitingIn,
  presentAttendees,
  presentHost,
  providerRequest,
  tellGuest,
} from './quick-visits';

const refuseEnded = () => invalid('This visit has ended.');

/** What a guest's own copy of the visit is to say. */
function stateFor(visit: Visit, guest: Guest): string {
  // The order counts: a guest who was turned away keeps reading 'canceled' even after the visit
  // has been completed for the others.
  if (guest.status === 'removed') return 'canceled';
  if (FINISHED_STATES.includes(visit.state)) return 'completed';
  return guest.status === 'allowed' ? 'active' : 'pending';
}

/** Whoever follows the link learns whose visit it is. Its provider and its guests learn how it stands, too. */
function presentInitially(platform: Platform, request: FastifyRequest) {
  const visit = findQuickVisit(platform, request);
  const host = presentHost(platform, visit, (provider) => avatarURLs(platform, provider).thumb);
  const user = findSignedInUser(platform, request);

  // From here the answers go from the fullest to the barest: provider, guest, anybody else. A
  // caller who isn't signed in has no id to match and falls through to the last.
  if (user?.id === visit.preferred_physician_id) {
    const { id, obfuscated_id } = visit;
    const channel = practiceChannel(platform.data.practices.require(visit.practice_id));
    const dynamic_data = { attendees: presentAttendees(platform, visit, user) };
    return { data: { ...host, id, obfuscated_id, channel, dynamic_data } };
  }
  const guest = guestsIn(platform, visit).find(({ user_id }) => user_id === user?.id);
  if (guest) {
    // An undefined id is dropped from the JSON, so a guest finds the visit's numeric id here only
    // once they are let in.
    const id = guest.status === 'allowed' ? visit.id : undefined;
    return { data: { ...host, id, obfuscated_id: visit.obfuscated_id, state: stateFor(visit, guest) } };
  }
  // Checked this late so that the provider and the guests can still look up a visit that has
  // ended, while newcomers are refused.
  if (FINISHED_STATES.includes(visit.state)) throw refuseEnded();
  return { data: host };
}

/** Everybody who joins is somebody new, whatever address they give: nobody takes another's place or account. */
function join(platform: Platform, request: FastifyRequest, reply: FastifyReply) {
  const visit = findQuickVisit(platform, request);
  const input = inputOf(request);
  if (FINISHED_STATES.includes(visit.state)) throw refuseEnded();
  if (!input.flag('acceptedOmbrixTerms') || !input.flag('acceptedPracticeTerms'))
    throw invalid('Please accept the terms.');
  // The first word is the first name and the rest the last: 'Gus van Lee' gives 'Gus' and 'van
  // Lee', and 'Gus' alone leaves the last name empty.
  const [first_name = '', ...others] = input.requiredText('fullName').trim().split(/\s+/);
  const fields = { first_name, last_name: others.join(' '), phone_cell: input.text('phone') || null };

  // Read before the withdrawal below, so that a refused address doesn't cost a returning guest the
  // place they already have.
  const email = readEmail(input.text('email'));
  // Whoever follows the link again from the same device waits once.
  const former = findSignedInUser(platform, request);
  // Gives up their places in all quick visits, not just this one, but only where they still wait:
  // a place they were let into stays. Other roles are left alone, so a signed-in patient or
  // provider can follow a link without any effect on their account.
  if (former?.role === 'attendee') withdraw(platform, former.id);

  const user = createGuestUser(platform, visit, { ...fields, email });
  const token = openSession(platform, user);
  // The session is opened first because its token is the guest's application. It sits in
  // `applicant`, which marks it as not yet admitted; permit moves the same token to `session`, so
  // the guest needs no new one.
  const guest = Object.assign(addGuest(platform, visit, user), {
    applicant: token,
    status: 'waiting_for_permission',
    user_agent: headerOf(request, 'user-agent'),
  } satisfies Partial<Guest>);
  announceWaiting(platform, visit, guest);
  // Scripts can't read an httpOnly cookie, so the token is in the body as well. The channel beside
  // it is the one on which tellGuest later pushes the provider's decision.
  reply.setCookie(SESSION_COOKIE, token, { path: '/', httpOnly: true, sameSite: 'strict' });
  return { user_data: { token, channel: userChannel(user) } };
}

function announceWaiting(platform: Platform, visit: Visit, { user_id }: Guest): void {
  const provider = platform.data.users.require(visit.preferred_physician_id);
  platform.push.trigger(userChannel(provider), 'attendeeWaiting', { visit_id: visit.id, attendee_id: user_id });
}

/** The guest whom the provider's request names by their user id. */
function guestRequest(platform: Platform, request: FastifyRequest, field: string) {
  // Comes before the search, so that anyone but the provider is refused without learning whether
  // such a guest exists.
  const asked = providerRequest(platform, request);
  const userID = asked.input.number(field);
  // Searched within this visit alone: the user id of another visit's guest counts as not found.
  const guest = guestsIn(platform, asked.visit).find(({ user_id }) => user_id === userID);
  if (!guest) throw notFound('Attendee');
  return { ...asked, guest };
}

function permit(platform: Platform, request: FastifyRequest) {
  const { user, visit, guest } = guestRequest(platform, request, 'attendee_id');
  if (FINISHED_STATES.includes(visit.state)) throw refuseEnded();
  // A repeated request changes nothing: `allowed_at` keeps the first time and the guest isn't told
  // twice.
  if (guest.status === 'allowed') return { success: true };
  // Denying and withdrawing both clear `applicant`, so a guest who is gone can't be let in by a
  // late click.
  if (!guest.applicant) throw invalid('This person no longer waits.');
  Object.assign(guest, {
    session: guest.applicant,
    applicant: null,
    status: 'allowed',
    allowed_at: new Date().toISOString(),
  } satisfies Partial<Guest>);
  // The first admission starts the visit. For the second guest it is already active and isn't
  // moved again.
  if (visit.state !== 'active') moveVisit(platform, visit, 'active', user);
  tellGuest(platform, visit, guest, 'permittedJoin');
  return { success: true };
}

function deny(platform: Platform, request: FastifyRequest) {
  const { visit, guest } = guestRequest(platform, request, 'attendee_id');
  if (guest.status === 'removed') return { success: true };
  // Denying is for those who wait. Somebody already let in has to be refused here, or they would
  // be marked as removed with their session still set.
  if (guest.status === 'allowed') throw invalid('This person has been let in.');
  Object.assign(guest, { applicant: null, status: 'removed' } satisfies Partial<Guest>);
  tellGuest(platform, visit, guest, 'deniedJoin');
  return { success: true };
}

/** Back in the waiting room, the provider asks the guests to wait. Each needs to be let in anew. */
export function putOnHold(platform: Platform, visit: Visit): void {
  // Guests without a session are already waiting or gone, so they hear nothing, and a second call
  // does nothing. The token is moved back rather than replaced, which lets permit admit the same
  // guest again.
  for (const guest of guestsIn(platform, visit).filter(({ session }) => session)) {
    Object.assign(guest, {
      applicant: guest.session,
      session: null,
      status: 'waiting_for_permission',
    } satisfies Partial<Guest>);
    expelGuest(platform, guest);
    tellGuest(platform, visit, guest, 'backToWaiting');
    announceWaiting(platform, visit, guest);
  }
}

/** Nobody waits who has signed out, as every guest does who reloads the page. */
export function withdraw(platform: Platform, userID: number): void {
  const { visits, users } = platform.data;
  // A user id doesn't tell which visit it belongs to, so all quick visits are searched. Admitted
  // guests are not among those waiting and keep their place.
  for (const visit of visits.filter(({ kind }) => kind === 'quick')) {
    for (const guest of guestsWaitingIn(platform, visit).filter(({ user_id }) => user_id === userID)) {
      Object.assign(guest, { applicant: null, status: 'removed' } satisfies Partial<Guest>);
      const provider = users.require(visit.preferred_physician_id);
      // Picked after the change, so `status` is already 'removed'. Only these four fields are
      // pushed; the rest of the record, which can hold a token, stays here.
      const { id, visit_id, user_id, status } = guest;
      platform.push.trigger(userChannel(provider), 'visitAttendeeRemoved', { id, visit_id, user_id, status });
    }
  }
}

export function addJoiningRoutes(server: FastifyInstance, platform: Platform): void {
  server.get('/api/v2/visits/:visitID/get_quick_initial', async (request) => presentInitially(platform, request));
  server.post('/api/v2/visits/:visitID/join_quick_visit', async (request, reply) => join(platform, request, reply));
  server.post('/api/v2/visits/:visitID/permit_attendee', (request) => permit(platform, request));
  server.post('/api/v2/visits/:visitID/deny_attendee', (request) => deny(platform, request));

  // Here the guest is named by `user_id`, where permit and deny read `attendee_id`. Both mean the
  // guest's user id.
  server.get('/api/v2/visits/:visitID/attendee_for_visit', (request) => {
    const { user, guest } = guestRequest(platform, request, 'user_id');
    return presentGuestUser(platform, platform.data.users.require(guest.user_id), user);
  });
}
