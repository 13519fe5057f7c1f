import type { VisitPayload } from '#/api/translators/visits';
import { isSameID } from '#/core/domain/ids';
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
  const { tried_patient_ids: tried } = store.selectors.getVisit(store.getState(), id) ?? {};
  const tried_patient_ids = tried?.filter((patientID) => !isSameID(patientID, choice.patientID));
  const visits = answer.visits.map((changed) => ({ ...changed, pricing: {}, tried_patient_ids }));
  // Another visit may have taken the session meanwhile, perhaps one whose call is running.
  const isStillCurrent = store.selectors.getCurrentVisit(store.getState())?.id === id;
  return store.multiDispatchUpdate({ data: { ...answer, visits, session: isStillCurrent ? { visit: choice } : {} } });
}
