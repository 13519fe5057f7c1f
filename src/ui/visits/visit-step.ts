import type { API } from '#/api/api';
import type { VisitTransition } from '#/api/routes/visit-routes';
import { isSameID } from '#/core/domain/ids';
import {
  isHistoricalVisit,
  isVisitActive,
  isVisitActiveOrPending,
  isVisitCanceled,
  isVisitPatientWaiting,
  isVisitPendingSubmission,
  isVisitUnscheduled,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import type { DataStore } from '#/store/data-store';
import { reload } from '#/store/reload';
import { write } from '#/store/write';

export interface StepTaker {
  getAPI(): API;
  getStore(): DataStore;
}

type Test = (visit: VisitRecord, userID: ID | null) => boolean;

const isHandedIn: Test = (visit) => !isVisitPendingSubmission(visit) && !isVisitCanceled(visit);
/** A colleague may have taken the patient meanwhile. */
const isHeldBy: Test = (visit, userID) => isSameID(visit.preferred_physician_id, userID);

/** Whether the visit, as it is now, has taken the step that the user asked for. */
const HAS_TAKEN: Record<VisitTransition, Test> = {
  submit: isHandedIn,
  schedule: isHandedIn,
  begin_impending: (visit, userID) => isHandedIn(visit, userID) && !isVisitUpcoming(visit),
  confirm: (visit, userID) => isHeldBy(visit, userID) && (visit.state === 'confirmed' || isVisitActiveOrPending(visit)),
  initiate: (visit, userID) => isHeldBy(visit, userID) && isVisitActiveOrPending(visit),
  start: isVisitActive,
  requeue: (visit, userID) => isVisitPatientWaiting(visit) || !isHeldBy(visit, userID),
  reschedule: isVisitUnscheduled,
  end: isHistoricalVisit,
  cancel: isVisitCanceled,
};

/**
 * Takes a step in a visit's life, and gives the state that it has led to. One whose answer was lost counts too, or
 * patient and provider would wait for each other.
 */
export function takeVisitStep(
  taker: StepTaker,
  { id: visitID }: VisitRecord,
  step: VisitTransition,
  take = () => taker.getAPI().ombrixAPI.updateVisitState({ visitID, state: step }),
): Promise<string> {
  const { ombrixAPI } = taker.getAPI();
  const { selectors, getState } = taker.getStore();
  return write<string>(taker, {
    subject: `${step} of visit ${visitID}`,
    send: async (reached) => reached ?? take(),
    find: async () => {
      const visit = (await reload(taker, () => ombrixAPI.getVisit({ visitID })))?.visit;
      return visit?.state && HAS_TAKEN[step](visit, selectors.getMasterUserID(getState())) ? visit.state : undefined;
    },
  });
}
