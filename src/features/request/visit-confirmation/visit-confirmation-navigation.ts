import type { RouteRequest } from '#/component/navigation-services';
import { isVisitPending, isVisitUnscheduled } from '#/core/domain/visit-states';
import type { EntryArgs } from '#/navigation/route-entry';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { checkEligibility, stayOnFailure } from '../entry-checks';
import { lacksAnswer } from '../visit-details/intake-answers';
import { VisitSubmitting } from './visit-submitting';

const TO_VISIT = { flow: 'visit', reset: true } as const;
const TO_HOME = { flow: 'patientHome', reset: true } as const;

function requireTime({ state, selectors }: EntryArgs): RouteRequest | undefined {
  const visit = selectors.getCurrentVisit(state);
  return isVisitUnscheduled(visit) && !visit?.scheduled_at ? { page: 'ScheduleVisitPage' } : undefined;
}

/** A request that was changed or resumed leads to the first step whose outcome no longer fits. */
async function findOpenStep(args: EntryArgs): Promise<RouteRequest | undefined> {
  const { state, selectors } = args;
  if (!selectors.getCurrentVisit(state)) return { flow: 'requestVisit' };

  const visitTypeID = selectors.getCurrentVisitTypeID(state);
  const providerID = selectors.getCurrentVisitProviderID(state);
  if (!selectors.getCurrentPracticeVisitTypes(state).some(({ id }) => id === visitTypeID))
    return { page: 'VisitTypePage' };
  if (!selectors.getCurrentVisitTypeProviders(state).some(({ id }) => id === providerID))
    return { page: 'SelectProviderPage' };
  if (selectors.getCurrentVisitIntakeForm(state).some(lacksAnswer)) return { page: 'VisitDetailsPage' };
  return requireTime(args) ?? checkEligibility(args, selectors.getCurrentVisitPatientID(state));
}

const entry = {
  parentPage: VisitSubmitting,
  area: 'requestForm',
  title: { term: 'confirmation' },
  openTo: 'enrolled',
  about: 'request',
  willMount: requireTime,
} satisfies PageEntry;

export const visitConfirmationNavigation = {
  requestVisit: { ...entry, next: TO_VISIT },
  scheduleVisit: { ...entry, next: TO_HOME },
  confirmVisit: { ...entry, next: TO_HOME },
  editVisit: {
    ...entry,
    next: ({ state, selectors }: EntryArgs) => (isVisitPending(selectors.getCurrentVisit(state)) ? TO_VISIT : TO_HOME),
    willMount: stayOnFailure(findOpenStep),
  },
};
