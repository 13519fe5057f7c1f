import type { API } from '#/api/api';
import type { VisitTransition } from '#/api/routes/visit-routes';
import {
  isHistoricalVisit,
  isVisitActive,
  isVisitActiveOrPending,
  isVisitCanceled,
  isVisitPendingSubmission,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import type { DataStore } from '#/store/data-store';
import { reload } from '#/store/reload';
import { write } from '#/store/write';

interface StepTaker {
  getAPI(): API;
  getStore(): DataStore;
}

type Test = (state: string) => boolean;

const isHandedIn: Test = (state) => !isVisitPendingSubmission(state) && !isVisitCanceled(state);

/** Whether a visit in that state has taken the step. */
const HAS_TAKEN = {
  submit: isHandedIn,
  schedule: isHandedIn,
  begin_impending: (state) => !isVisitUpcoming(state) && !isVisitCanceled(state),
  confirm: (state) => state === 'confirmed' || isVisitActiveOrPending(state),
  initiate: isVisitActiveOrPending,
  start: isVisitActive,
  end: isHistoricalVisit,
  cancel: isVisitCanceled,
} satisfies Partial<Record<VisitTransition, Test>>;

export type VisitStep = keyof typeof HAS_TAKEN;

/**
 * Takes a step in a visit's life, and gives the state that it has led to. One whose answer was lost counts too, or
 * patient and provider would wait for each other.
 */
export function takeVisitStep(taker: StepTaker, { id: visitID }: VisitRecord, step: VisitStep): Promise<string> {
  const { ombrixAPI } = taker.getAPI();
  return write<string>(taker, {
    subject: `${step} of visit ${visitID}`,
    send: async (reached) => reached ?? ombrixAPI.updateVisitState({ visitID, state: step }),
    find: async () => {
      const state = (await reload(taker, () => ombrixAPI.getVisit({ visitID })))?.visit?.state;
      return state && HAS_TAKEN[step](state) ? state : undefined;
    },
  });
}
