import { VISIT_STATES } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import type { StoreAccess } from './component-access';

export interface VisitCanceller extends StoreAccess {
  ombrixAPI(route: 'cancelVisit', args: { visitID: ID }): Promise<unknown>;
}

/** Cancels on the server, then in the store. When the server refuses, the store stays as it was. */
export async function cancelVisit(component: VisitCanceller, visit: VisitRecord): Promise<void> {
  await component.ombrixAPI('cancelVisit', { visitID: visit.id });
  await component.getStore(({ dispatch, actions, multiDispatchUpdate }) => {
    void dispatch(actions.resetSessionVisit());
    return multiDispatchUpdate({ data: { visits: [{ ...visit, state: VISIT_STATES.CANCELED }] } });
  });
}
