import type { ID } from '#/core/records/id';
import type { DataStore } from '#/store/data-store';

const chargesOfStore = new WeakMap<DataStore, Map<ID, Promise<unknown>>>();

/**
 * The charges by visit whose outcome nobody knows. Their promises settle, without failing, when the answer has come or
 * is lost. No component keeps them, because the provider may leave the page and come back.
 */
export function openChargesOf(store: DataStore): Map<ID, Promise<unknown>> {
  const charges = chargesOfStore.get(store) ?? new Map<ID, Promise<unknown>>();
  chargesOfStore.set(store, charges);
  return charges;
}
