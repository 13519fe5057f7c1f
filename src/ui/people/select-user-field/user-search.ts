import type { API } from '#/api/api';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';

export interface UserQuery {
  mode: 'patients' | 'providers';
  /** Lists the providers who offer the visit type, in place of the practice's people. */
  offersVisitType: boolean;
  visitTypeID?: ID | null;
  practiceID?: ID | null;
  orderBy?: string;
  pageSize: number;
  /** Includes providers of the visit type who are not available. */
  unavailable: boolean;
  /** Fetches providers anew whom the list has shown already. */
  reload: boolean;
}

export interface UserSearch {
  text: string;
  users: readonly UserRecord[];
  /** Those of the search before, who stay until the first answer: a row must not vanish from under a finger. */
  former?: readonly UserRecord[];
  status: 'loading' | 'partial' | 'complete' | 'failed';
  /** How many the server has been asked for, which may be more than it still knew. */
  offset: number;
  failure?: string;
}

interface UserPage {
  users: readonly UserRecord[];
  total: number;
}

async function loadPage({ ombrixAPI }: API, query: UserQuery, search: UserSearch): Promise<UserPage> {
  const { text, users: loadedProviders, offset } = search;
  const range = { offset, limit: query.pageSize };
  if (query.offersVisitType) {
    const { data, meta } = await ombrixAPI.getVisitTypeMemberships({
      ...range,
      visitTypeID: query.visitTypeID,
      search: text,
      unavailable: query.unavailable,
      loadedProviders: query.reload ? undefined : loadedProviders,
    });
    return { users: data.users, total: meta.total_visit_type_memberships_in_set ?? data.users.length };
  }
  const { data, meta } = await ombrixAPI.searchUsers({
    ...range,
    userType: query.mode,
    practiceID: query.practiceID,
    status: text ? 'all' : 'enrolled',
    search: text,
    orderBy: text ? query.orderBy : undefined,
  });
  const users = data.users ?? [];
  return { users, total: meta.total_in_set ?? users.length };
}

/** The search with its next page. */
export async function continueSearch(api: API, query: UserQuery, search: UserSearch): Promise<UserSearch> {
  const page = await loadPage(api, query, search);
  const further = page.users.filter(({ id }) => !search.users.some((user) => isSameID(user.id, id)));
  const offset = search.offset + query.pageSize;
  return {
    text: search.text,
    users: [...search.users, ...further],
    status: offset < page.total ? 'partial' : 'complete',
    offset,
  };
}
