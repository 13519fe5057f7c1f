import type { Platform } from '../area';
import { fullName, isProvider, type User } from '../data/user';
import type { Visit } from '../data/visit';
import type { Resource } from '../http/resource-document';
import { userChannel } from '../push/channels';
import { avatarURLs } from '../users/avatars';
import { type Guest, guestsIn } from './guests';

/** Name and picture: what everybody in a call may know of the others. */
export function presentFellow(platform: Platform, user: User) {
  const { large, medium, thumb, tiny } = avatarURLs(platform, user);
  const { id, role, prefix, first_name, last_name, creator_user_id } = user;
  const pictures = { large_url: large, medium_url: medium, thumb_url: thumb, tiny_url: tiny };
  // A dependent's guarantor sits in the call for them.
  return { id, role, prefix, first_name, last_name, full_name: fullName(user), creator_user_id, ...pictures };
}

/** Who was invited by phone goes by the number's end, which is all that the others learn of it. */
const hideNumber = (phone: string | null) => phone && phone.slice(-4).padStart(phone.length, '0');

/** A guest's person, as the viewer may see them. */
export function presentGuestUser(platform: Platform, user: User, viewer: User) {
  const contact = isProvider(viewer) ? { email: user.email, phone_cell: user.phone_cell } : undefined;
  return { ...presentFellow(platform, user), phone_cell: hideNumber(user.phone_cell), ...contact };
}

function presentMembership({ session: _session, applicant: _applicant, user_agent, ...guest }: Guest, viewer: User) {
  return { ...guest, user_agent: isProvider(viewer) ? user_agent : null };
}

export function guestResource(platform: Platform, guest: Guest, viewer: User): Resource {
  const user = platform.data.users.require(guest.user_id);
  return {
    type: 'visit_attendee_membership',
    attributes: presentMembership(guest, viewer),
    related: { user: { type: 'user', attributes: presentGuestUser(platform, user, viewer) } },
  };
}

/** What a guest is told of the visit itself. */
export function presentVisitToGuest(platform: Platform, visit: Visit) {
  const { id, obfuscated_id, state, practice_id, patient_id, preferred_physician_id, started_at, kind, extras } = visit;
  // Whom a quick visit was meant for is no business of whoever has followed its link.
  const people = (kind === 'quick' ? [preferred_physician_id] : [patient_id, preferred_physician_id]).map((userID) =>
    platform.data.users.require(userID),
  );
  return {
    visit: {
      id,
      obfuscated_id,
      state,
      practice_id,
      patient_id,
      preferred_physician_id,
      started_at,
      kind,
      chat_session_id: extras.chat_session_id ?? null,
    },
    users: people.map((person) => presentFellow(platform, person)),
  };
}

/** Everybody who is in the call: the patient, the provider and the guests who were let in. */
function listPeople(platform: Platform, visit: Visit): User[] {
  const admitted = guestsIn(platform, visit).filter(({ status }) => status === 'allowed');
  const patientIDs = visit.kind === 'quick' ? [] : [visit.patient_id];
  const ids = [...patientIDs, visit.preferred_physician_id, ...admitted.map(({ user_id }) => user_id)];
  return ids.map((id) => platform.data.users.require(id));
}

/** Tells somebody of a guest who waits or was let in. */
export function announceGuest(platform: Platform, guest: Guest, event: string, listener: User): void {
  const user = platform.data.users.require(guest.user_id);
  const { user_agent, ...visit_attendee } = presentMembership(guest, listener);
  platform.push.trigger(userChannel(listener), event, {
    visit_attendee,
    user: presentGuestUser(platform, user, listener),
    user_agent,
  });
}

export function announceAdmission(platform: Platform, visit: Visit, guest: Guest): void {
  for (const person of listPeople(platform, visit)) announceGuest(platform, guest, 'visitAttendeeAllowed', person);
}

/** Tells the guest, and those who know of them. */
export function announceRemoval(platform: Platform, visit: Visit, { id, visit_id, user_id }: Guest): void {
  const listeners = new Set([platform.data.users.require(user_id), ...listPeople(platform, visit)]);
  for (const listener of listeners)
    platform.push.trigger(userChannel(listener), 'visitAttendeeRemoved', { id, visit_id, user_id, status: 'removed' });
}
