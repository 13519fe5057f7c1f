import { isWorthRepeating } from '#/api/api-error';
import type { RouteRequest } from '#/component/navigation-services';
import { isFlowName, isPageName } from '#/component/route-names';
import { isVisitPendingSubmission, isVisitUnscheduled, isVisitUpcoming } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import type { EntryArgs, WillMountAnswer, WillMountArgs } from '#/navigation/route-entry';
import { reloadFamilyVisits } from '#/push/family-visits';
import { hasLostPicture } from '#/ui/visits/attachments-fragment/lost-picture';
import { actForOneself } from '../account-holder';

type Services = Pick<EntryArgs, 'app' | 'store'>;

/** Loads the family's visits into the store, and notes whether that failed. */
export async function loadPatientVisits({ app, store }: Services): Promise<VisitRecord[]> {
  const note = (hasFailed: boolean) => store.dispatch(store.actions.updateUIUpcomingVisitsFailed(hasFailed));
  try {
    const visits = await reloadFamilyVisits({ getStore: () => store, getAPI: () => app.getAPI() });
    await note(false);
    return visits;
  } catch (error) {
    if (!(error instanceof SessionEndedError)) await note(true);
    throw error;
  }
}

async function takeDeferredRoute({ state, store }: EntryArgs): Promise<RouteRequest | undefined> {
  if (!state.ui.redirectBack) return undefined;
  const { flow, page, props, urlParams } = state.ui.redirectBack;
  await store.multiDispatch([store.actions.updateUIIntentParams(urlParams), store.actions.resetUIRedirectBack()]);
  return isFlowName(flow) ? { flow, page: isPageName(page) ? page : undefined, props, reset: true } : undefined;
}

async function resumeRequest(
  { app, navigationService, isOvertaken }: WillMountArgs,
  visit: VisitRecord,
): Promise<WillMountAnswer> {
  if (!(await app.loadVisitIntoSession(visit, { isWanted: () => !isOvertaken() }))) return false;
  if (await hasLostPicture(visit.id)) return { flow: 'editVisit', page: 'VisitDetailsPage' };
  navigationService.stackPush({ flow: 'editVisit', page: 'VisitDetailsPage' });
  return { flow: 'editVisit', page: isVisitUnscheduled(visit) ? 'ScheduleVisitPage' : 'GeneralAllergiesQuestionPage' };
}

async function decideByVisits(args: WillMountArgs): Promise<WillMountAnswer> {
  const visits = await loadPatientVisits(args);
  const { selectors, store } = args;
  // The page leads to each visit that waits or runs.
  if (selectors.getOpenFamilyVisits(store.getState()).length > 0) return true;
  const halfDone = visits.some(isVisitPendingSubmission) && selectors.getPendingSubmissionVisit(store.getState());
  if (halfDone) return resumeRequest(args, halfDone);
  return visits.some(isVisitUpcoming) || { flow: 'requestVisit', reset: true };
}

async function findWayHome(args: WillMountArgs): Promise<WillMountAnswer> {
  const { app, state, selectors, store } = args;
  const deferred = await takeDeferredRoute(args);
  if (deferred) return deferred;

  // After a failure the page shows: a patient who may have a visit must not be sent to request another.
  const stay = (error: unknown) => {
    // The list says so for as long as it is true, and is loaded again by itself. A toast would stay.
    const isToldInList = store.getState().ui.upcomingVisitsFailed && isWorthRepeating(error);
    if (!isToldInList) app.showToastError(error);
    return true;
  };
  if (selectors.getScheduledVisits(state).length === 0) return decideByVisits(args).catch(stay);
  loadPatientVisits(args).catch(stay);
  return true;
}

/** Where a patient who comes home ends up: on a deferred route, in a half-done request, at the list, or in a new request. */
export async function enterUpcomingVisits(args: WillMountArgs): Promise<WillMountAnswer> {
  const answer = await findWayHome(args);
  const resumesRequest = answer instanceof Object && answer.flow === 'editVisit';
  // Not before: the page that is still in view may be about a dependent.
  if (answer && !resumesRequest && !args.isOvertaken()) actForOneself(args);
  return answer;
}
