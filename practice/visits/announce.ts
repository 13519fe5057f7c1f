import type { PushEvent } from '#/core/records/push-events';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { FINISHED_STATES, type Visit, type VisitState } from '../data/visit';
import { practiceChannel } from '../push/channels';
import { mayTakeOver } from './first-available';

/** Pushes an event about the visit on its practice's channel. */
export function announce({ data, push }: Platform, visit: Visit, event: PushEvent, details: object): void {
  push.trigger(practiceChannel(data.practices.require(visit.practice_id)), event, {
    visit_id: visit.id,
    // The whole practice hears this, and a quick visit's obfuscated id is all that its link holds.
    ...(visit.kind === 'quick' ? {} : { obfuscated_id: visit.obfuscated_id, patient_id: visit.patient_id }),
    provider_id: visit.preferred_physician_id,
    ...details,
  });
}

/** Puts the visit in the state, without asking whether it may go there, and tells the practice. */
export function moveVisit(platform: Platform, visit: Visit, state: VisitState, initiator?: User): void {
  const from_state = visit.state;
  const now = new Date().toISOString();
  Object.assign(visit, { state, from_state } satisfies Partial<Visit>);
  if (state === 'submitted') visit.submitted_at ??= now;
  // After a hold there is another call.
  if (state === 'active' && from_state !== 'active') visit.started_at = now;
  if (state === 'canceled') visit.canceled_by = initiator?.id ?? null;
  if (state === 'unscheduled') Object.assign(visit, { scheduled_at: null, submitted_at: null });
  if (FINISHED_STATES.includes(state)) visit.completed_at ??= now;

  const change = { from_state, to_state: state, initiator_id: initiator?.id ?? null, platforms: visit.platforms };
  announce(platform, visit, 'visitStateChanged', change);
  if (state === 'submitted') {
    // A provider's app takes up the new visits that name its user.
    const others = platform.data.users.filter(
      (user) => user.id !== visit.preferred_physician_id && mayTakeOver(platform, user, visit),
    );
    for (const { id } of others) announce(platform, visit, 'visitStateChanged', { ...change, provider_id: id });
  }
  for (const area of platform.areas) area.visitMoved?.(visit, platform);
}

export function reassignVisit(platform: Platform, visit: Visit, provider: User): void {
  if (visit.preferred_physician_id === provider.id) return;
  visit.preferred_physician_id = provider.id;
  announce(platform, visit, 'visitPhysicianChanged', { preferred_physician_id: provider.id });
}
