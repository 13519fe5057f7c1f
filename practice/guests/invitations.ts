/*
 * Lets a provider invite a guest into a visit by text message or email, and recognizes that guest
 * when the link is followed. The route hands the request to `inviteGuest`, which checks the visit
 * and the practice, finds or adds the guest's row, issues a token for it and sends a link that
 * carries the row's id, the visit, the token and the address. `findInvited` takes these values
 * back and compares them with the stored guest.
 */
import type { FastifyInstance } from 'fastify';
import { areaState, type Platform } from '../area';
import { LinkTokens } from '../data/link-tokens';
import { isProvider, type User } from '../data/user';
import type { Visit, VisitState } from '../data/visit';
import { DAY } from '../data/zoned-dates';
import type { Input } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { appLink, sendMessage } from '../outbox/outbox';
import { visitRequest } from '../visits/access';
import { addGuest, createGuestUser, type Guest, guestsIn, guestsOf, readEmail } from './guests';

const OPEN_TO_GUESTS: readonly VisitState[] = ['impending', 'submitted', 'confirmed', 'pending', 'active'];

/** The name under which the app looks for a telephone number instead. */
export const NAMELESS = { first_name: 'attendee', last_name: 'attendee' };

/** The visit's end ends it sooner. */
const INVITATION_LASTS = DAY;

/**
 * A token leads to the `Guest` object itself, which `findInvited` compares by `===`, so a row must
 * be changed in place and not be replaced by a copy.
 */
const invitations = areaState(() => new LinkTokens<Guest>(INVITATION_LASTS));

/** The guest whom the link's token invites into that visit. */
export function findInvited(platform: Platform, input: Input): Guest | undefined {
  const guest = guestsOf(platform).get(input.text('attendeeID'));
  const isMeant = guest && guest.visit_id === Number(input.text('visitID'));
  if (!isMeant) return undefined;
  const { email } = platform.data.users.require(guest.user_id);
  if (email !== input.text('email').trim().toLowerCase()) return undefined;
  const token = input.text('token');
  return !token || invitations(platform).find(token) === guest ? guest : undefined;
}

/**
 * Keeps the digits and drops a leading 1 only if exactly ten digits follow: "+1 (555) 010-0199"
 * becomes "15550100199", then "5550100199". Any other length is refused.
 */
function readPhone(target: string): string {
  const digits = target.replace(/\D/g, '').replace(/^1(?=\d{10}$)/, '');
  if (digits.length !== 10) throw invalid('The phone number is invalid.');
  return digits;
}

function findOrCreateGuest(platform: Platform, visit: Visit, fields: Pick<User, 'email'> & Partial<User>): Guest {
  const { users } = platform.data;
  const isSamePerson = (user: User) =>
    fields.phone_cell ? user.phone_cell === fields.phone_cell : user.email === fields.email;
  // Whoever was removed needs a new invitation. Else a second one repeats the first.
  const invited = guestsIn(platform, visit).find(
    ({ user_id, status }) => status !== 'removed' && isSamePerson(users.require(user_id)),
  );
  if (invited) return invited;

  // A phone number is not looked up among the accounts, so its first invitation into a visit makes
  // a new person. An email address may lead to an existing account, which must not be the patient,
  // their guarantor or the provider.
  const account = fields.phone_cell ? undefined : platform.data.accountByEmail(fields.email);
  const patient = users.require(visit.patient_id);
  if (account && [patient.id, patient.creator_user_id, visit.preferred_physician_id].includes(account.id))
    throw invalid('This person takes part in the visit already.');
  return addGuest(platform, visit, account ?? createGuestUser(platform, visit, fields));
}

/** Sends the link with which one guest may ask to join one visit. */
function inviteGuest(platform: Platform, visit: Visit, kind: string, target: string): Guest {
  // The refusals, also those of `readPhone` and `readEmail`, come before `addGuest`, so a refused
  // invitation stores no guest and sends nothing.
  if (!OPEN_TO_GUESTS.includes(visit.state)) throw invalid(`The visit is ${visit.state}, so nobody can be invited.`);
  const practice = platform.data.practices.require(visit.practice_id);
  if (!practice.preferences.multiparty_visits_enabled)
    throw invalid('This practice invites no guests into its visits.');
  if (kind === 'voice')
    throw invalid('The practice platform has no telephone line. Please send a text message or an email instead.');
  if (kind !== 'sms' && kind !== 'email') throw invalid('A guest is invited by text message or email.');

  const phone_cell = kind === 'sms' ? readPhone(target) : null;
  const guest = findOrCreateGuest(
    platform,
    visit,
    phone_cell ? { ...NAMELESS, phone_cell, email: `${phone_cell}@guests.invalid` } : { email: readEmail(target) },
  );
  // Invited anew, the device that was turned away may ask again.
  guest.refused = null;
  const { email } = platform.data.users.require(guest.user_id);
  // The link of an earlier message still works.
  const code = invitations(platform).issue(guest, invitations(platform).tokenOf(guest));
  const link = appLink('navigate', {
    practice: practice.handle,
    flow: 'attendee',
    membership_id: String(guest.id),
    visit_id: String(visit.id),
    token: code,
    email: Buffer.from(email).toString('base64'),
  });
  const message = { kind: 'visit_invitation', to: phone_cell ?? email, link, code } as const;
  sendMessage(platform, { primary_practice_id: practice.id }, message);
  return guest;
}

export function addInvitationRoute(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v3/visits/:visitID/attendees', (request) => {
    const { user, visit, input } = visitRequest(platform, request);
    if (!isProvider(user)) throw forbidden();
    const { id } = inviteGuest(platform, visit, input.text('kind'), input.text('target'));
    return { success: true, id };
  });
}
