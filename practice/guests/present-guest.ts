import type { PushEvent } from '#/core/records/push-events';
import type { Platform } from '../area';
import { fullName, type User } from '../data/user';
import type { Visit } from '../data/visit';
import { mayAccess } from '../http/authentication';
import type { Resource } from '../http/resource-document';
import { userChannel } from '../push/channels';
import { avatarURLs } from '../users/avatars';
import { type Guest, guestsIn, wasLetIn } from './guests';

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

/** A guest's person, as the viewer may see them. The viewer may be a provider, too, and still a guest here. */
export function presentGuestUser(platform: Platform, user: User, viewer: User) {
  const contact = mayAccess(viewer, user) ? { email: user.email, phone_cell: user.phone_cell } : undefined;
  return { ...presentFellow(platform, user), phone_cell: hideNumber(user.phone_cell), ...contact };
}

function presentMembership({ data }: Platform, guest: Guest, viewer: User) {
  const { id, visit_id, user_id, allowed_at } = guest;
  // Who asks to join, and from which device, is the visit's provider's business alone.
  const isForProvider = data.visits.require(visit_id).preferred_physician_id === viewer.id;
  const status = wasLetIn(guest) && !isForProvider ? 'allowed' : guest.status;
  return { id, visit_id, user_id, status, allowed_at, user_agent: isForProvider ? guest.user_agent : null };
}

export function guestResource(platform: Platform, guest: Guest, viewer: User): Resource {
  const user = platform.data.users.require(guest.user_id);
  return {
    type: 'visit_attendee_membership',
    attributes: presentMembership(platform, guest, viewer),
    related: { user: { type: 'user', attributes: presentGuestUser(platform, user, viewer) } },
  };
}

/** Whose visit it is. Whom a quick visit was meant for is no business of whoever has followed its link. */
export function listHosts({ data }: Platform, { kind, patient_id, preferred_physician_id }: Visit): User[] {
  const ids = kind === 'quick' ? [preferred_physician_id] : [patient_id, preferred_physician_id];
  return ids.map((id) => data.users.require(id));
}

/** What a guest is told of the visit itself. */
export function presentVisitToGuest(platform: Platform, visit: Visit) {
  const { id, obfuscated_id, state, practice_id, patient_id, preferred_physician_id, started_at, kind, extras } = visit;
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
    users: listHosts(platform, visit).map((person) => presentFellow(platform, person)),
  };
}

/** Everybody who is in the call: the patient, the provider and the guests who were let in. */
function listPeople(platform: Platform, visit: Visit): User[] {
  const guests = guestsIn(platform, visit).filter(wasLetIn);
  return [...listHosts(platform, visit), ...guests.map(({ user_id }) => platform.data.users.require(user_id))];
}

/** Tells somebody of a guest who waits or was let in. */
export function announceGuest(platform: Platform, guest: Guest, event: PushEvent, listener: User): void {
  const user = platform.data.users.require(guest.user_id);
  const { user_agent, ...visit_attendee } = presentMembership(platform, guest, listener);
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
