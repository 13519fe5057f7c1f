import type { Platform } from '../area';
import { isProvider, isStaff, type User } from '../data/user';
import type { Visit } from '../data/visit';
import { MINUTE } from '../data/zoned-dates';
import type { Input } from '../http/input';
import { invalid } from '../http/refusal';
import { isBooked, isWithinOpenHours } from '../providers/schedule';
import { findMembership } from '../visit-types/offers';

/** Reads `date` (YYYY-MM-DD) and `time` (HH:mm, a blank and the offset from UTC). */
export function readTime(input: Input): string {
  const time = Date.parse(`${input.text('date')}T${input.text('time').replace(' ', '')}`);
  if (Number.isNaN(time) || !/ [+-]\d\d:\d\d$/.test(input.text('time'))) throw invalid('The time is invalid.');
  return new Date(time).toISOString();
}

/** Refuses a visit whose time can't be had. Staff may book outside the provider's hours, but not over another visit. */
export function checkTime(platform: Platform, user: User, wanted: Visit, stored?: Visit): void {
  if (!wanted.scheduled_at) throw invalid('The visit has no time yet.');
  const provider = platform.data.users.require(wanted.preferred_physician_id);
  const start = Date.parse(wanted.scheduled_at);
  const slot = { start, end: start + wanted.estimated_duration_in_minutes * MINUTE };

  if (slot.end <= Date.now()) throw invalid('That time has passed.', 'time-has-passed');
  const isOpen = isStaff(user) || isWithinOpenHours(platform, provider, slot);
  if (!isOpen || isBooked(platform, provider, slot, stored))
    throw invalid('That time is no longer available.', 'time-not-available');
}

/** Refuses a visit whose patient, provider and visit type don't go together in its practice. */
export function checkParties(platform: Platform, visit: Visit, { needsOffer = true } = {}): void {
  const { users, visitTypes } = platform.data;
  const patient = users.require(visit.patient_id);
  const provider = users.require(visit.preferred_physician_id);
  if (patient.role !== 'patient' || !patient.practice_ids.includes(visit.practice_id))
    throw invalid('The patient does not belong to this practice.');
  if (!isProvider(provider) || (needsOffer && !provider.practice_ids.includes(visit.practice_id)))
    throw invalid('The provider does not belong to this practice.');
  if (visit.visit_type_id === null) return;

  const isOffered =
    visitTypes.require(visit.visit_type_id).practice_id === visit.practice_id &&
    (!needsOffer || findMembership(platform, visit.visit_type_id, provider.id));
  if (!isOffered) throw invalid('The provider does not offer this visit type.');
}
