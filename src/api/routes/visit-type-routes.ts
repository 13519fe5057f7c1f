/*
 * Fetches visit types and the memberships that tie providers to them. A membership query takes one
 * of three forms, by name, by pairs or by visit type, and the URL, body, method and required
 * arguments must agree on which. Its answer then passes through `withProviders`, which fetches the
 * providers that the caller lacks and puts them in the memberships' order. The two bulk routes are
 * constants so that other routes can call them directly.
 */
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { filterToUnique } from '#/core/utils/lists';
import { getStatus } from '../api-error';
import type { APIRoute } from '../api-route';
import { route } from '../route';
import { path, type RouteURL } from '../route-url';
import { findByID, gather, gatherFrom } from '../translators/entries';
import { mergeResponseData } from '../translators/merge';
import type { Payload } from '../translators/payload';
import type { ResourceDocument } from '../translators/resource-document';
import {
  type MembershipsResult,
  mutateVisitTypeMembershipsResponse,
  mutateVisitTypesResponse,
  type VisitTypesResult,
} from '../translators/resource-mutators';
import type { IDs, Identified, Maybe } from './arguments';
import { getProvidersBulk } from './provider-routes';

type Insurer = Partial<IDs<'tradingPartnerID'>>;

interface MembershipQuery extends Partial<IDs<'visitTypeID'>> {
  visitType?: Identified;
  /** Part of a provider's name. */
  search?: Maybe<string>;
  /**
   * Sent only along with `search`; the other two forms of the query ignore it.
   */
  unavailable?: boolean;
  /**
   * Chooses the bulk form, unless `search` is set as well.
   */
  visitTypeAndProviderComboIDs?: readonly IDs<'visit_type_id' | 'provider_id'>[];
  offset?: number;
  limit?: number;
  fields?: Maybe<readonly string[]>;
  /** Providers whom the caller has already, and who need not be fetched. */
  loadedProviders?: Maybe<readonly UserRecord[]>;
}

/** `data.users` are the memberships' providers, in the memberships' order. */
interface MembershipsWithProviders extends MembershipsResult {
  data: Payload<'visit_type_memberships' | 'users'>;
}

/**
 * A given `visitType` wins over `visitTypeID`, even if its own ID is missing.
 */
function visitTypeIDOf({ visitType, visitTypeID }: MembershipQuery): Maybe<ID> {
  return visitType ? visitType.id : visitTypeID;
}

/**
 * The order matters: `search` goes before the pairs, and `membershipsData` and the method must
 * follow the same order. Only the last form has the visit type in its URL; a search sends it in
 * the body.
 */
function membershipsURL(query: MembershipQuery): RouteURL {
  if (query.search) return path`/visit_type_memberships/search_by_provider_name`;
  if (query.visitTypeAndProviderComboIDs) return path`/visit_type_memberships/bulk_show`;
  return path`/visit_types/${visitTypeIDOf(query)}/visit_type_memberships`;
}

/**
 * With `search`, the pairs are left out of the body. In the plain listing the pairs are undefined,
 * as the URL already names the type.
 */
function membershipsData(query: MembershipQuery): object {
  const { search, unavailable, visitTypeAndProviderComboIDs, limit, offset, fields } = query;
  const selection = search
    ? { search, visit_type_id: visitTypeIDOf(query), unavailable }
    : { visit_type_and_provider_pairs: visitTypeAndProviderComboIDs };
  return { ...selection, limit, offset, ...(fields && { fields: { visit_type_membership: fields } }) };
}

/**
 * Adds the providers in the order of the memberships. With members 2 and 1 and provider 2 loaded,
 * only 1 is fetched, and `users` is built as 2, 1.
 */
async function withProviders(
  result: MembershipsResult,
  call: APIRoute<MembershipQuery>,
): Promise<MembershipsWithProviders> {
  const memberIDs = gatherFrom(result.data.visit_type_memberships, (membership) => membership.user_id);
  const loaded = gather(call.args.loadedProviders);
  // Removes repeats and loaded providers, so that each missing one is asked for once. With none
  // missing, no request is made.
  const providerIDs = filterToUnique(memberIDs).filter((id) => !findByID(loaded, id));
  const fetched = providerIDs.length > 0 ? await call.call(getProvidersBulk, { providerIDs }) : undefined;

  const known = gather(fetched?.data.users, loaded);
  // Walks the members' IDs rather than the known records, which keeps the order and leaves out
  // loaded providers without a membership here. An ID that was found nowhere is dropped.
  const users = gatherFrom(memberIDs, (id) => findByID(known, id));
  // `users` replaces the fetched list, which lacks the loaded providers. In `meta`, the providers'
  // values win over the memberships' where both have a key.
  return {
    ...result,
    data: mergeResponseData(result.data, { ...fetched?.data, users }),
    meta: { ...result.meta, ...fetched?.meta },
  };
}

export const getVisitTypesBulk = route<Insurer & { visitTypeIDs: readonly ID[] }, ResourceDocument, VisitTypesResult>({
  required: ['visitTypeIDs'],
  method: 'PUT',
  version: 3,
  url: '/visit_types/bulk_show',
  data: ({ visitTypeIDs, tradingPartnerID }) => ({ ids: visitTypeIDs, trading_partner_id: tradingPartnerID }),
  mutator: mutateVisitTypesResponse,
});

/**
 * A 404 takes the same way through `withProviders` as a normal answer, so callers get the full
 * shape with empty lists.
 */
export const getVisitTypeMemberships = route<MembershipQuery, ResourceDocument, MembershipsWithProviders>({
  // A `visitType` must have its ID, and pairs need nothing more. Otherwise `visitTypeID` is
  // required, also for a search.
  required: ({ visitType, visitTypeAndProviderComboIDs }) => {
    if (visitType) return ['visitType.id'];
    return visitTypeAndProviderComboIDs ? [] : ['visitTypeID'];
  },
  // Searches and pairs go by PUT, the plain listing by GET.
  method: ({ search, visitTypeAndProviderComboIDs }) => (search || visitTypeAndProviderComboIDs ? 'PUT' : 'GET'),
  version: 3,
  url: membershipsURL,
  data: membershipsData,
  mutator: (document, call) => withProviders(mutateVisitTypeMembershipsResponse(document), call),
  // The server's way of saying that nobody offers the visit type.
  beforeError: (error, call) =>
    getStatus(error) === 404
      ? withProviders(mutateVisitTypeMembershipsResponse({ meta: { total: 0, total_in_set: 0 } }), call)
      : undefined,
});

export const visitTypeRoutes = {
  getVisitType: route<IDs<'visitTypeID'>, ResourceDocument, VisitTypesResult>({
    required: ['visitTypeID'],
    version: 3,
    url: ({ visitTypeID }) => path`/visit_types/${visitTypeID}`,
    mutator: mutateVisitTypesResponse,
  }),

  getVisitTypes: route<Insurer & Partial<IDs<'userID'>>, ResourceDocument, VisitTypesResult>({
    version: 3,
    url: '/visit_types',
    data: ({ userID, tradingPartnerID }) => ({ user_id: userID, trading_partner_id: tradingPartnerID }),
    mutator: mutateVisitTypesResponse,
  }),

  getVisitTypesBulk,
  getVisitTypeMemberships,
};
