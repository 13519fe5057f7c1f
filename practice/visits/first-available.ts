import type { Platform } from '../area';
import { isProvider, type User } from '../data/user';
import type { Visit } from '../data/visit';
import { findMembership, settingsFor } from '../visit-types/offers';

const TERMS = ['billing_default_price_cents', 'insurance_manual_price_cents', 'billing_require_credit_card'] as const;

/** Whoever waits for anybody is for all who offer the visit type on the terms that the patient has agreed to. */
export function mayTakeOver(platform: Platform, provider: User | undefined, visit: Visit): boolean {
  // An appointment is with its provider, whatever the patient has asked for before.
  if (!visit.prefers_first_available || visit.scheduled_at) return false;
  if (!provider || !isProvider(provider) || !provider.practice_ids.includes(visit.practice_id)) return false;
  const typeID = visit.visit_type_id;
  if (typeID !== null && !findMembership(platform, typeID, provider.id)) return false;
  const agreed = settingsFor(platform, typeID, visit.preferred_physician_id);
  const own = settingsFor(platform, typeID, provider.id);
  return TERMS.every((term) => own[term] === agreed[term]);
}
