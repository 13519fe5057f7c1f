import type { RouteRequest } from '#/component/navigation-services';
import { isAdminUser, isAdvocateUser, isPatientUser, isProviderUser, isSalesUser } from '#/core/domain/roles';
import type { EntryArgs } from '#/navigation/route-entry';

/** Where somebody goes who has just signed in or up. Enrollment and onboarding pass over what is done already. */
export function getRouteAfterSignIn({
  state,
  selectors,
}: Pick<EntryArgs, 'state' | 'selectors'>): RouteRequest | undefined {
  const user = selectors.getCurrentUser(state);
  if (!user || isAdminUser(user)) return undefined;
  if (isSalesUser(user)) return { flow: 'shopping-cart', reset: true };
  if (!isPatientUser(user) && (isProviderUser(user) || isAdvocateUser(user))) {
    return { flow: 'onboarding', page: 'PersonalInfoPage', reset: true };
  }
  return { flow: 'enrollment', page: 'VerifyLocationPage', reset: true };
}
