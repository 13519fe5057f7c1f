import type { UserRecord } from '#/core/records/user';
import { formatPhoneNumber } from './contact-details';

/** What the server names somebody who was invited by phone and gave no name. */
const NAMELESS = 'attendee';

export function isNamelessAttendee(user: Partial<UserRecord> | undefined): boolean {
  return !user?.full_name || user.full_name.includes(NAMELESS);
}

/** The name of somebody in a call; without one, the end of their telephone number. */
export function getAttendeeName(user: Partial<UserRecord> | undefined): string {
  return isNamelessAttendee(user) ? formatPhoneNumber(user?.phone_cell, { mask: 'X' }) : (user?.full_name ?? '');
}
