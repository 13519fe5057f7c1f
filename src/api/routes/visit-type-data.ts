/*
 * Completes a payload of visits with the records they refer to. `withVisitTypeData` picks the
 * visits worth a lookup, `loadVisitTypeData` fetches for all of them in two bulk requests, and the
 * findings are merged into the payload.
 */
import type { VisitRecord } from '#/core/records/visit';
import type { APIRoute } from '../api-route';
import { gatherFrom } from '../translators/entries';
import { mergeResponseData } from '../translators/merge';
import type { Payload } from '../translators/payload';
import { getVisitTypeMemberships, getVisitTypesBulk } from './visit-type-routes';

async function loadVisitTypeData<Args>(visits: VisitRecord[], call: APIRoute<Args>): Promise<Payload> {
  // A visit without a physician gives no pair, but its type is still looked up.
  const pairs = visits
    .filter((visit) => visit.preferred_physician_id)
    .map((visit) => ({ visit_type_id: visit.visit_type_id, provider_id: visit.preferred_physician_id }));

  // Both requests run at once, and if either fails the whole call rejects.
  const [types, memberships] = await Promise.all([
    call.call(getVisitTypesBulk, { visitTypeIDs: gatherFrom(visits, (visit) => visit.visit_type_id) }),
    pairs.length > 0 ? call.call(getVisitTypeMemberships, { visitTypeAndProviderComboIDs: pairs }) : undefined,
  ]);
  return mergeResponseData(types.data, memberships?.data);
}

/** Adds the visits' types, their providers and those providers' terms for the type, which no visit answer holds. */
export async function withVisitTypeData<Result extends Payload<'visits'>, Args>(
  result: Result,
  call: APIRoute<Args>,
): Promise<Result> {
  // Visits without an ID or a type, such as those cut down to a few fields, cause no requests.
  const visits = result.visits.filter((visit) => visit.id && visit.visit_type_id);
  return visits.length > 0 ? mergeResponseData(result, await loadVisitTypeData(visits, call)) : result;
}
