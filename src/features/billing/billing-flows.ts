import type { PageEntry } from '#/ui/frame/pages/page-types';

/** The same entry for each flow in which a provider bills a visit. */
export function inBillingFlows<const Entry extends PageEntry>(own: Entry) {
  const entry = { ...own, title: { term: 'bill_patient' }, openTo: 'staff', about: 'visit' } as const;
  return {
    providerHome: { ...entry, area: 'waitingRoom' },
    visitHistory: { ...entry, area: 'visitHistory' },
    visit: { ...entry, area: 'visit' },
  };
}
