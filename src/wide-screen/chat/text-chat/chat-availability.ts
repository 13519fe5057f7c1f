import type { VisitRecord } from '#/core/records/visit';
import { listOf } from '#/core/utils/lists';
import type { AttendeeWithUser } from '#/store/models/visit-attendees';

const MOBILE_AGENT = /iPad|iPhone|iPod|android|webOS|mobile/i;

/** Phones have no chat, so somebody must sit at a desktop to answer. */
export function isChatAvailable(visit: VisitRecord | undefined, participants: readonly AttendeeWithUser[]): boolean {
  const platforms = listOf(visit?.platforms);
  const joinedFrom = (names: RegExp) => platforms.some((name) => typeof name === 'string' && names.test(name));
  const atDesktops = participants.filter(
    ({ attendee }) => attendee.user_agent && !MOBILE_AGENT.test(attendee.user_agent),
  ).length;
  return !joinedFrom(/^(android|ios)$/i) || atDesktops > 1 || (atDesktops === 1 && joinedFrom(/^(desktop|browser)$/i));
}
