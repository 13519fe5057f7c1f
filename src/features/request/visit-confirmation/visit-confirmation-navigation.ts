import type { RouteRequest } from '#/component/navigation-services';
import { isHistoricalVisit, isVisitActive, isVisitPending, isVisitUnscheduled } from '#/core/domain/visit-states';
import { get, isFilled } from '#/core/utils/records';
import type { EntryArgs } from '#/navigation/route-entry';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { checkEligibility, stayOnFailure } from '../entry-checks';
import { lacksAnswer } from '../visit-details/intake-answers';
import { VisitSubmitting } from './visit-submitting';

const TO_VISIT = { flow: 'visit', reset: true } as const;
const TO_HOME = { flow: 'patientHome', reset: true } as const;

/** Another device has sent the request off, and the visit is over. */
function leaveEndedVisit({ state, selectors }: EntryArgs): RouteRequest | undefined {
  return isHistoricalVisit(selectors.getCurrentVisit(state)) ? TO_HOME : undefined;
}

function requireTime({ state, selectors }: EntryArgs): RouteRequest | undefined {
  const visit = selectors.getCurrentVisit(state);
  return isVisitUnscheduled(visit) && !visit?.scheduled_at ? { page: 'ScheduleVisitPage' } : undefined;
}

/** Another device may have given the answers that this one lacks. */
async function lacksAnswers({ app, state, store }: EntryArgs): Promise<boolean> {
  const { selectors, actions } = store;
  const visitTypeID = selectors.getCurrentVisitTypeID(state);
  // Whoever comes from the form must never be sent back to it.
  if (visitTypeID && get(state.data.session.visit.questions, 'visitTypeID') === visitTypeID) return false;
  const isIncomplete = () => selectors.getCurrentVisitIntakeForm(store.getState()).some(lacksAnswer);
  if (!isIncomplete()) return false;
  const record = selectors.getCurrentVisitHealthRecord(store.getState());
  const document = record && (await app.getHealthDocument(record, { force: true, awaitingState: false }));
  const answers = [document?.reason, document?.description].flat().filter(isFilled);
  await store.dispatch(actions.setSessionVisitQuestions(answers));
  return isIncomplete();
}

/** A request that was changed or resumed leads to the first step whose outcome no longer fits. */
async function findOpenStep(args: EntryArgs): Promise<RouteRequest | undefined> {
  const { state, selectors } = args;
  const visit = selectors.getCurrentVisit(state);
  if (!visit) return { flow: 'requestVisit' };
  if (isVisitPending(visit) || isVisitActive(visit)) return TO_VISIT;

  const visitTypeID = selectors.getCurrentVisitTypeID(state);
  const providerID = selectors.getCurrentVisitProviderID(state);
  // The visit may be at another practice than the patient's own.
  const offered = selectors.getPracticeVisitTypes(state, selectors.getCurrentVisitPracticeID(state));
  if (!offered.some(({ id }) => id === visitTypeID)) return { page: 'VisitTypePage' };
  if (!selectors.getCurrentVisitTypeProviders(state).some(({ id }) => id === providerID))
    return { page: 'SelectProviderPage' };
  if (await lacksAnswers(args)) return { page: 'VisitDetailsPage' };
  return requireTime(args) ?? checkEligibility(args, selectors.getCurrentVisitPatientID(state));
}

const entry = {
  parentPage: VisitSubmitting,
  area: 'requestForm',
  title: { term: 'confirmation' },
  openTo: 'enrolled',
  about: 'request',
  willMount: (args) => leaveEndedVisit(args) ?? requireTime(args),
} satisfies PageEntry;

export const visitConfirmationNavigation = {
  requestVisit: { ...entry, next: TO_VISIT },
  scheduleVisit: { ...entry, next: TO_HOME },
  confirmVisit: { ...entry, next: TO_HOME },
  editVisit: {
    ...entry,
    next: ({ state, selectors }: EntryArgs) => (isVisitPending(selectors.getCurrentVisit(state)) ? TO_VISIT : TO_HOME),
    willMount: stayOnFailure(async (args) => leaveEndedVisit(args) ?? findOpenStep(args)),
  },
};
