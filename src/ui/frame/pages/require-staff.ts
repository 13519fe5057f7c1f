import type { RouteRequest } from '#/component/navigation-services';
import { hasPatientAsPrimaryRole, isProviderUser } from '#/core/domain/roles';
import type { EntryArgs } from '#/navigation/route-entry';

/** A `willMount` for the staff's pages: no menu offers them to a patient, but a link may name them. */
export function requireStaff({ state, selectors }: EntryArgs): RouteRequest | undefined {
  const user = selectors.getMasterUser(state);
  return hasPatientAsPrimaryRole(user) && !isProviderUser(user) ? { flow: 'patientHome', reset: true } : undefined;
}
