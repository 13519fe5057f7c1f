import type { PageEntry } from './page-types';

/** The same entry for each flow in which staff look at a visit. */
export function inVisitFlows<const Entry extends PageEntry>(entry: Entry) {
  return {
    providerHome: { ...entry, area: 'waitingRoom' },
    visitHistory: { ...entry, area: 'visitHistory' },
    visit: { ...entry, area: 'visit' },
  } as const;
}
