import { type EntryArgs, NEXT_ROUTE, type WillMountAnswer } from '#/navigation/route-entry';

/** A `willMount` for pages about the session's visit: a link or the way back may lead there when there is none. */
export function requireVisit({ direction, state, selectors }: EntryArgs): WillMountAnswer {
  if (selectors.getCurrentVisit(state)) return true;
  if (direction === 'back') return NEXT_ROUTE;
  return { flow: selectors.isCurrentUserAPatient(state) ? 'patientHome' : 'providerHome', reset: true };
}
