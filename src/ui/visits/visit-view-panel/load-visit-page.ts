import type { ScheduledVisitsPayload } from '#/api/translators/visits';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import type { DataStore } from '#/store/data-store';
import { reload } from '#/store/reload';
import type { LoadAnswer } from '#/ui/toolkit/lists/data-source/data-source-types';

export interface VisitPageQuery {
  page: number;
  filters?: object | null;
  providerID?: ID;
}

export interface VisitList {
  fetchVisits(query: VisitPageQuery & { fields?: readonly string[] }): Promise<ScheduledVisitsPayload>;
  getStore(): DataStore;
  /** The stored visits that the list may show, as they are now. */
  getDataSourceItems(): readonly VisitRecord[];
}

const idsOf = (visits: readonly VisitRecord[]) => new Set(visits.map(({ id }) => String(id)));

function toLoadAnswer({ visits, meta }: ScheduledVisitsPayload) {
  return { items: visits, total: meta?.total, totalInSet: meta?.total_in_set ?? visits.length };
}

/** Loads a page of visits into the store, without undoing what push events have told meanwhile. */
export async function loadVisitPage(
  list: VisitList,
  query: VisitPageQuery,
): Promise<LoadAnswer<VisitRecord> | undefined> {
  const getStoredVisits = () => list.getStore().getState().data.visits;
  const [storedBefore, candidatesBefore] = [getStoredVisits(), list.getDataSourceItems()];
  let wasOvertaken = false;

  const answer = await reload(list, async () => {
    const loaded = await list.fetchVisits(query);
    wasOvertaken = getStoredVisits() !== storedBefore;
    return loaded;
  });
  if (!answer) return undefined;

  const [expected, found] = [idsOf([...candidatesBefore, ...answer.visits]), idsOf(list.getDataSourceItems())];
  const isExplained = expected.size === found.size && [...found].every((id) => expected.has(id));
  return { ...toLoadAnswer(answer), isOutdated: wasOvertaken || !isExplained };
}

/** Asks which visits stand on a page. Those that have moved up from a page never loaded are fetched in full. */
export async function loadVisitIDs(
  list: VisitList,
  query: VisitPageQuery,
): Promise<LoadAnswer<VisitRecord> | undefined> {
  const answer = await list.fetchVisits({ ...query, fields: ['id'] });
  const held = idsOf(list.getDataSourceItems());
  if (answer.visits.every(({ id }) => held.has(String(id)))) return toLoadAnswer(answer);

  // During a load of ids the data source notices changes by itself.
  const full = await loadVisitPage(list, query);
  return full && { ...full, isOutdated: false };
}
