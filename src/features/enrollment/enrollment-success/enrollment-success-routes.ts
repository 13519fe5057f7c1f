import type { RouteRequest } from '#/component/navigation-services';
import type { FlowName } from '#/component/route-names';
import { isAdvocateUser, isDependentUser, isPatientUser, isSchedulerUser } from '#/core/domain/roles';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import { allowsFamilyAccounts, findDependentToComplete } from '#/features/enrollment/scheduled-visit-rules';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import type { EntryArgs } from '#/navigation/route-entry';
import type { PageEntry } from '#/ui/frame/pages/page-types';

function getRouteAfterEnrollment(args: EntryArgs): RouteRequest {
  const { state, selectors } = args;
  const awaitsConfirmation = selectors.getScheduledVisitRequiresPatientConfirmation(state);
  if (awaitsConfirmation && allowsFamilyAccounts(args) && findDependentToComplete(args)) {
    return { flow: 'updateDependent', reset: true };
  }
  const master = selectors.getMasterUser(state);
  if (isPatientUser(master)) return { flow: 'patientHome', reset: true };
  if (isSchedulerUser(master)) return { flow: 'providerHome', page: 'SchedulerPage', reset: true };
  return { flow: isAdvocateUser(master) ? 'advocateHome' : 'providerHome', reset: true };
}

const common = { area: 'enrollment', title: { term: 'welcome' }, step: { caption: 'welcome' } } as const;

/** A dependent is welcomed without the page being shown. */
function afterDependent(flow: FlowName, getTarget: (args: EntryArgs) => RouteRequest) {
  return {
    ...common,
    pageType: 'enrollment',
    async willMount(args) {
      const { app, state, selectors, store, navigationService } = args;
      const user = selectors.getCurrentUser(state);
      // A link may lead here past the form. Then nobody was added, and the guarantor must not be welcomed instead.
      if (navigationService.getCurrentFlow() !== flow || !isDependentUser(user))
        return navigationService.getNext(LOGIN_ROUTE) ?? false;
      if (!user?.profile_valid_at) {
        const { data } = await app.getAPI().ombrixAPI.welcomeUser({ userID: user?.id });
        await store.multiDispatchUpdate({ data });
      }
      return getTarget(args);
    },
  } satisfies PageEntry;
}

/** A request is at hand only if its patient is being edited. */
function toPatientChoice({ state, selectors }: EntryArgs): RouteRequest {
  const isEdit = isVisitPendingSubmission(selectors.getCurrentVisit(state));
  return isEdit ? { flow: 'editVisit', page: 'ChoosePatientPage' } : { flow: 'requestVisit' };
}

export const enrollmentSuccessRoutes = {
  enrollment: {
    ...common,
    shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
    next: getRouteAfterEnrollment,
  } satisfies PageEntry,
  addDependent: afterDependent('addDependent', toPatientChoice),
  addDependentMyAccount: afterDependent('addDependentMyAccount', () => ({ flow: 'account', page: 'MyAccountPage' })),
  updateDependent: afterDependent('updateDependent', () => ({ flow: 'patientHome' })),
};
