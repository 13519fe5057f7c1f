import { isSameID } from '#/core/domain/ids';
import type { EntryArgs } from '#/navigation/route-entry';

/**
 * Whoever has asked for a visit for a dependent, or changed one, acts for themselves again. Steps of that request which
 * are still in the history would now be about the wrong person.
 */
export function actForOneself({ app, store }: EntryArgs): void {
  const { selectors, actions } = store;
  const state = store.getState();
  const masterUserID = selectors.getMasterUserID(state);
  if (masterUserID == null || isSameID(selectors.getCurrentUserID(state), masterUserID)) return;
  app.getNavigationService().forgetVisitPages();
  void store.dispatch(actions.updateSessionCurrentUserID(masterUserID));
}
