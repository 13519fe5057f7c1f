import type { PageEntry } from '#/ui/frame/pages/page-types';
import { inVisitFlows } from '#/ui/frame/pages/visit-flows';

/** The same entry for each flow in which a provider bills a visit. */
export function inBillingFlows<const Entry extends PageEntry>(own: Entry) {
  return inVisitFlows({ ...own, title: { term: 'bill_patient' }, openTo: 'staff', about: 'visit' } as const);
}
