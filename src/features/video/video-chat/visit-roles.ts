import { isAttendeeUser } from '#/core/domain/roles';
import type { Selectors, StoreState } from '#/store/data-store';

/** Everybody has one of the three. */
export interface VisitRoles {
  isPatient: boolean;
  /** Neither holds the visit nor is seen in it, though they may be a patient or a provider elsewhere. */
  isAttendee: boolean;
  isProvider: boolean;
  isQuickVisit: boolean;
}

/** The part that the current user plays in the current visit. */
export function getVisitRoles({ state, selectors }: { state: StoreState; selectors: Selectors }): VisitRoles {
  const user = selectors.getCurrentUser(state);
  const visit = selectors.getCurrentVisit(state);
  const isQuickVisit = visit?.kind === 'quick';
  const hasPatientRole = !user?.id || selectors.isCurrentUserAPatient(state);

  // The record of a quick visit doesn't name its guest as the patient, nor that of a dependent's visit the guarantor.
  const isGuarantor = selectors.getDependents(state).some(({ id }) => id === visit?.patient_id);
  const standsForPatient = hasPatientRole && !isAttendeeUser(user) && (isQuickVisit || isGuarantor);
  const isAttendee = !standsForPatient && selectors.isCurrentUserAnAttendee(state);
  const isPatient = hasPatientRole && !isAttendee;

  return { isPatient, isAttendee, isProvider: !isPatient && !isAttendee, isQuickVisit };
}
