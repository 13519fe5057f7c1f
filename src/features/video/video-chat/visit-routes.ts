import type { RouteRequest } from '#/component/navigation-services';
import {
  isVisitCanceled,
  isVisitImpending,
  isVisitPendingSubmission,
  isVisitScheduled,
} from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { getHomeRoute } from '#/navigation/entry-rules';
import type { EntryArgs, WillMountAnswer, WillMountArgs } from '#/navigation/route-entry';
import { getVisitRoles } from './visit-roles';

const ATTENDEE_THANKS: RouteRequest = { flow: 'attendee', page: 'AttendeeThanksPage', reset: true };

/** A visit that never got into the queue has no call to wait for. A patient starts one that is due at home. */
export function admitToVisit(args: WillMountArgs): WillMountAnswer {
  const visit = args.selectors.getCurrentVisit(args.state);
  const isUnstarted = isVisitImpending(visit) && getVisitRoles(args).isPatient;
  return isUnstarted || isVisitPendingSubmission(visit) || isVisitScheduled(visit) ? getHomeRoute(args) : undefined;
}

/** Nothing of somebody else's visit stays with a guest who has an account. Others are signed out. */
function forgetVisit({ store: { actions, multiDispatch } }: EntryArgs, visit: VisitRecord | undefined): void {
  void multiDispatch([
    actions.resetSessionVisit(),
    actions.resetSessionCurrentlySelectedPatientID(),
    actions.resetSessionCurrentlySelectedVisitID(),
    actions.updateVisits(visit, true),
  ]);
}

/** Where each role goes when the visit is over. */
export function getRouteAfterVisit(args: EntryArgs): RouteRequest {
  const { state, selectors, store, app } = args;
  const visit = selectors.getCurrentVisit(state);
  const { isPatient, isAttendee, isQuickVisit } = getVisitRoles(args);
  if (isAttendee) {
    forgetVisit(args, visit);
    return ATTENDEE_THANKS;
  }
  if (isQuickVisit) return { flow: isPatient ? 'auth' : 'providerHome', reset: true };

  if (isPatient) {
    if (!isVisitCanceled(visit)) return { page: 'VisitSurveyPage', reset: true };
    void store.dispatch(store.actions.resetSessionVisit());
    return { flow: 'patientHome', reset: true };
  }
  if (visit && !isVisitCanceled(visit)) {
    const actionTarget = visit.scheduled_at ? 'scheduleVisitCompleted' : 'seeNowCompleted';
    app.triggerAnalyticsEvent({ action: 'succeeded', actionTarget, targetType: 'visit' });
  }
  return { page: 'VisitSummaryPage', reset: true };
}
