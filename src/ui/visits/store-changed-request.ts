import type { VisitPayload } from '#/api/translators/visits';
import type { VisitRecord } from '#/core/records/visit';
import type { Completion, DataStore, StoreState } from '#/store/data-store';

type SessionVisit = StoreState['data']['session']['visit'];

/** Stores what the server answers to a choice made for a visit that is being requested. Its price is no longer known. */
export function storeChangedRequest(
  store: DataStore,
  { id }: VisitRecord,
  answer: VisitPayload,
  choice: Partial<SessionVisit>,
): Completion {
  const visits = answer.visits.map((changed) => ({ ...changed, pricing: {} }));
  // Another visit may have taken the session meanwhile, perhaps one whose call is running.
  const isStillCurrent = store.selectors.getCurrentVisit(store.getState())?.id === id;
  return store.multiDispatchUpdate({ data: { ...answer, visits, session: isStillCurrent ? { visit: choice } : {} } });
}
