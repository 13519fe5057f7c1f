import type { ScheduledVisitsPayload } from '#/api/translators/visits';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import type { DataStore } from '#/store/data-store';
import { reload } from '#/store/reload';
import { recordAt } from '#/store/toolkit/collection';
import type { LoadAnswer } from '#/ui/toolkit/lists/data-source/data-source-types';

/** As many as the server puts on a page. */
export const VISITS_PER_PAGE = 20;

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
export async function loadVisitPage(list: VisitList, query: VisitPageQuery): Promise<LoadAnswer<VisitRecord>> {
  const getStoredVisits = () => list.getStore().getState().data.visits;
  const [storedBefore, candidatesBefore] = [getStoredVisits(), list.getDataSourceItems()];
  let wasOvertaken = false;

  const answer = await reload(list, async () => {
    const loaded = await list.fetchVisits(query);
    wasOvertaken = getStoredVisits() !== storedBefore;
    return loaded;
  });

  const [expected, found] = [idsOf([...candidatesBefore, ...answer.visits]), idsOf(list.getDataSourceItems())];
  const isExplained = expected.size === found.size && [...found].every((id) => expected.has(id));
  // An event has told of a later step or provider, with which the visit may belong elsewhere.
  const isContradicted = answer.visits.some(({ id, state, preferred_physician_id }) => {
    const stored = recordAt(getStoredVisits(), id);
    return stored?.state !== state || stored?.preferred_physician_id !== preferred_physician_id;
  });
  return { ...toLoadAnswer(answer), isOutdated: wasOvertaken || !isExplained || isContradicted };
}

/** Loads the first visits in one go, whichever pages they stand on. */
export async function loadFirstVisits(list: VisitList, query: VisitPageQuery, limit: number) {
  const answer = await loadVisitPage(list, { ...query, filters: { ...query.filters, limit } });
  return { ...answer, isOutdated: false };
}

/** Asks which visits come first. Those that have moved up from a page never loaded are fetched in full. */
export async function loadVisitIDs(
  list: VisitList,
  query: VisitPageQuery,
  limit: number,
): Promise<LoadAnswer<VisitRecord>> {
  const filters = { ...query.filters, limit };
  const answer = await list.fetchVisits({ ...query, filters, fields: ['id'] });
  const held = idsOf(list.getDataSourceItems());
  const pages = new Set(
    answer.visits.flatMap(({ id }, index) => (held.has(String(id)) ? [] : 1 + Math.floor(index / VISITS_PER_PAGE))),
  );
  // During a load of ids the data source notices changes by itself.
  await Promise.all([...pages].map((page) => loadVisitPage(list, { ...query, page })));
  return toLoadAnswer(answer);
}
