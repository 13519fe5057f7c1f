import { isSameID } from '#/core/domain/ids';
import { isVisitPendingSubmission, isVisitScheduled } from '#/core/domain/visit-states';
import type { EntryArgs } from '#/navigation/route-entry';

/**
 * Whoever has asked for a visit for a dependent, or changed one, acts for themselves again. The steps of that request
 * would now be about the wrong person, so none can be reached until the visit is opened anew.
 */
export function actForOneself({ store, navigationService }: EntryArgs): void {
  const { selectors, actions } = store;
  const state = store.getState();
  const masterUserID = selectors.getMasterUserID(state);
  if (masterUserID == null || isSameID(selectors.getCurrentUserID(state), masterUserID)) return;
  navigationService.forgetPages(({ about, openTo }) => about !== undefined || openTo === 'enrolled');
  const visit = selectors.getCurrentVisit(state);
  if (isVisitPendingSubmission(visit) || isVisitScheduled(visit)) void store.dispatch(actions.resetSessionVisit());
  void store.dispatch(actions.updateSessionCurrentUserID(masterUserID));
}
