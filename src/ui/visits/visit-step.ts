import type { API } from '#/api/api';
import { APIError, isRefusal } from '#/api/api-error';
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
import { SilentError } from '#/core/silent-error';
import { langTerm, type TextTermKey } from '#/locales/terms';
import { fetchVisit } from '#/push/visit-event';
import type { DataStore } from '#/store/data-store';
import { reload } from '#/store/reload';
import { write } from '#/store/write';
import {
  askAbout,
  describeChange,
  describeHolder,
  getPhase,
  isAgreed,
  tellChange,
  type VisitAsker,
} from './visit-question';

/** Any component. */
export interface StepTaker extends VisitAsker {
  getAPI(): API;
  popToast(key: string): void;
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
const STEPS = Object.keys(HAS_TAKEN);

const getSubject = (step: string, { id }: VisitRecord) => `${step} of visit ${id}`;

/** Whether this device is at it just now: what has changed about the visit is then its own doing. */
export function isTakingStep({ getState, selectors }: DataStore, visit: VisitRecord): boolean {
  return STEPS.some((step) => selectors.isBeingWritten(getState(), getSubject(step, visit)));
}

/** The steps that a server takes of any visit, whatever has become of it, and how to ask for them anew. */
const QUESTIONS: Partial<Record<VisitTransition, TextTermKey>> = {
  cancel: 'provider_cancel_visit_are_you_sure_title',
  reschedule: 'are_you_sure',
  schedule: 'are_you_sure',
};

/**
 * Loads the visit. Where it is no longer what the person saw, they read how it has changed and are asked the question.
 * Gives the visit that they have agreed to; after a no it ends in a `SilentError`.
 */
export async function checkSeen(
  taker: StepTaker,
  seen: VisitRecord,
  question: TextTermKey,
  hasTaken: (visit: VisitRecord) => boolean = () => false,
): Promise<VisitRecord> {
  const look = (glance: boolean) => taker.getAPI().withinSession(fetchVisit(taker, seen.id, { glance }));
  // Everybody waits for this, and hardly anybody is asked anything.
  const glimpse = await look(true);
  if (!glimpse || hasTaken(glimpse)) return glimpse ?? seen;
  if (!describeChange(taker, seen, glimpse)) return glimpse;
  // The question names the provider.
  const visit = (await look(false)) ?? glimpse;
  const change = describeChange(taker, seen, visit);
  if (!change) return visit;
  if (getPhase(visit) === 'over') throw new Error(tellChange(taker, seen, change));
  const locale = taker.getCurrentLocale();
  const message = askAbout(taker, seen, `${change} ${langTerm(locale, question)}`);
  if (!(await isAgreed(taker, langTerm(locale, 'please_confirm'), message))) throw new SilentError('Left as it is');
  return checkSeen(taker, visit, question, hasTaken);
}

/** The server's reason, or what has become of the visit meanwhile, which the person understands. */
async function explainRefusal(
  taker: StepTaker,
  seen: VisitRecord,
  step: VisitTransition,
  refusal: unknown,
): Promise<unknown> {
  const visit = await fetchVisit(taker, seen.id).catch(() => undefined);
  const { selectors, getState } = taker.getStore();
  const isOwn = visit && HAS_TAKEN.confirm(visit, selectors.getMasterUserID(getState()));
  if (!visit || isOwn || !(refusal instanceof APIError)) return refusal;
  const change = seen.state && describeChange(taker, seen, visit);
  // What the person saw may have followed the visit to a colleague, without a word.
  const reason = change || (!QUESTIONS[step] && describeHolder(taker, visit));
  return reason ? new APIError(tellChange(taker, seen, reason), { response: refusal.response }) : refusal;
}

/**
 * Takes a step in the life of a visit, as the person `saw` it, and gives the state that it has led to. One whose answer
 * was lost counts too, or patient and provider would wait for each other.
 */
export async function takeVisitStep(
  taker: StepTaker,
  seen: VisitRecord,
  step: VisitTransition,
  take = () => taker.getAPI().ombrixAPI.updateVisitState({ visitID: seen.id, state: step }),
): Promise<string> {
  const { ombrixAPI } = taker.getAPI();
  const { selectors, getState } = taker.getStore();
  const hasTaken = (visit: VisitRecord) => HAS_TAKEN[step](visit, selectors.getMasterUserID(getState()));
  const question = QUESTIONS[step];
  let agreed = seen;
  const state = await write<string>(taker, {
    subject: getSubject(step, seen),
    visit: seen,
    check: async () => {
      if (question) agreed = await checkSeen(taker, agreed, question, hasTaken);
      return question && hasTaken(agreed) ? agreed.state : undefined;
    },
    send: async (reached) =>
      reached ??
      take().catch(async (error: unknown) => {
        throw isRefusal(error) ? await taker.getAPI().withinSession(explainRefusal(taker, seen, step, error)) : error;
      }),
    find: async () => {
      const visit = (await reload(taker, () => ombrixAPI.getVisit({ visitID: seen.id }))).visit;
      return visit?.state && hasTaken(visit) ? visit.state : undefined;
    },
  });
  // Nobody waits any more for what could not be done with the visit before.
  for (const earlier of STEPS) taker.popToast(getSubject(earlier, seen));
  return state;
}
