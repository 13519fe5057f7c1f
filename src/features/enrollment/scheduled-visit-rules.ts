import type { UserRecord } from '#/core/records/user';
import type { EntryArgs } from '#/navigation/route-entry';

type Store = Pick<EntryArgs, 'state' | 'selectors'>;

/** The practice has scheduled a visit for somebody who has yet to complete an account. */
export function isEnrollingForScheduledVisit({ state, selectors }: Store): boolean {
  const visit = selectors.getScheduledVisitRequiresPatientConfirmation(state);
  return Boolean(visit) && !selectors.getCurrentUser(state)?.profile_valid;
}

export function allowsFamilyAccounts({ state, selectors }: Store): boolean {
  return selectors.getPracticePreferenceValue(state, 'family_accounts', false);
}

/** The dependent whom the transfer of a visit created, and of whom little is known yet. */
export function findDependentToComplete({ state, selectors }: Store): UserRecord | undefined {
  return selectors
    .getDependents(state, selectors.getMasterUser(state))
    .find((dependent) => !dependent.profile_valid_at);
}
