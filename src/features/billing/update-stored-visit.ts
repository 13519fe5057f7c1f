import type { VisitRecord } from '#/core/records/visit';
import type { DataStore } from '#/store/data-store';

/** Does nothing once the provider has signed out: the visit must not come back into the emptied store. */
export async function updateStoredVisit(store: DataStore, visit: VisitRecord): Promise<void> {
  if (store.selectors.getVisit(store.getState(), visit.id)) await store.dispatch(store.actions.updateVisits([visit]));
}
