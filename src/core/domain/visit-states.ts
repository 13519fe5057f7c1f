import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';

export const VISIT_STATES = {
  UNSUBMIT: 'unsubmitted',
  UNSCHEDULED: 'unscheduled',
  SUBMITTED: 'submitted',
  SUBMIT: 'submit',
  SCHEDULED: 'scheduled',
  IMPENDING: 'impending',
  PENDING: 'pending',
  ACTIVE: 'active',
  COMPLETED: 'completed',
  CANCELED: 'canceled',
  UNPRESCRIBED: 'unprescribed',
} as const;

export type VisitState = (typeof VISIT_STATES)[keyof typeof VISIT_STATES] | 'paid' | 'confirmed';

type VisitOrState = { state?: string | null; scheduled_at?: unknown } | string | null | undefined;

function stateTest(...states: VisitState[]) {
  const names = new Set<string | undefined>(states);
  return (visit: VisitOrState): boolean => names.has((typeof visit === 'string' ? visit : visit?.state)?.toLowerCase());
}

export const isVisitUnsubmitted = stateTest('unsubmitted');
export const isVisitUnscheduled = stateTest('unscheduled');
export const isVisitPendingSubmission = stateTest('unsubmitted', 'unscheduled');
export const isVisitPending = stateTest('submitted', 'submit', 'pending');
export const isVisitActive = stateTest('active');
export const isVisitActiveOrPending = stateTest('active', 'pending');
export const isVisitCanceled = stateTest('canceled');
export const isVisitPaid = stateTest('paid');
/** Whether the patient has paid, however the record tells it. */
export const isVisitCharged = (visit: Partial<VisitRecord> | null | undefined) =>
  isVisitPaid(visit) || Boolean(visit?.has_been_paid);
export const isVisitComplete = stateTest('completed', 'unprescribed', 'paid', 'canceled');
export const isVisitPatientWaiting = stateTest('submitted', 'submit', 'impending');
export const isVisitImpending = stateTest('impending');
export const isHistoricalVisit = stateTest('unprescribed', 'paid', 'completed');
export const isVisitScheduled = stateTest('scheduled');
export const isVisitUpcoming = stateTest('scheduled', 'impending');
export const isVisitQueued = stateTest('submitted', 'impending');
export const isVisitQueuedOrUnderWay = stateTest('submitted', 'impending', 'pending', 'confirmed', 'active');

const isOngoing = stateTest('unsubmitted', 'unscheduled', 'submitted', 'submit', 'confirmed', 'pending', 'active');

/** A missing or unknown state counts as ended. */
export function isVisitEndedState(state: string | null | undefined): boolean {
  return !isOngoing(state);
}

/** The store holds the visits of the whole practice. One without a provider is everybody's. */
export function isColleaguesVisit({ preferred_physician_id }: VisitRecord, userID: ID | null | undefined): boolean {
  return preferred_physician_id != null && !isSameID(preferred_physician_id, userID);
}

/** An appointment is with its provider, whatever the patient has asked for before. */
export function isVisitOpenToAll({ prefers_first_available, scheduled_at }: VisitRecord): boolean {
  return Boolean(prefers_first_available) && !scheduled_at;
}

/** The provider has called the patient, and may enter the call without a further step. */
export function isVisitStartedBy(visit: VisitRecord, providerID: ID | null | undefined): boolean {
  return isVisitActiveOrPending(visit) && visit.preferred_physician_id === providerID;
}

/** The patient of a scheduled visit has arrived once it is submitted; of any other, once the provider calls. */
export function isVisitPatientInVisit(visit: VisitOrState): boolean {
  if (typeof visit === 'object' && visit?.scheduled_at) return visit.state === VISIT_STATES.SUBMITTED;
  return isVisitActiveOrPending(visit);
}
