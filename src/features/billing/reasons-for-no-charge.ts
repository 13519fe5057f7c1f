import { listOf } from '#/core/utils/lists';
import type { Selectors, StoreState } from '#/store/data-store';

/** What the provider of the current visit may choose from. */
export function getReasonsForNoCharge({ state, selectors }: { state: StoreState; selectors: Selectors }): string[] {
  return listOf(selectors.getVisitTypePreference<string[]>(state, 'billing_reasons_for_no_charge'));
}
