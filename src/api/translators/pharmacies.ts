/*
 * Turns pharmacies with mixed field names into records with the store's names. Both exported
 * functions end in translatePharmacy: one takes a plain pharmacy answer, the other first joins the
 * pharmacies embedded in other records with those listed beside them.
 */
import type { ID } from '#/core/records/id';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { toNumber } from '#/core/utils/values';
import { combineByID, gather, gatherFrom, type OneOrMany } from './entries';
import { assertTranslatable } from './payload';

/** A pharmacy under the names of the e-prescribing service, ours, or a mixture. */
export interface ServerPharmacy extends PharmacyRecord {
  address1?: string | null;
  address2?: string | null;
  zip_code?: string | null;
  zipCode?: string | null;
  store_name?: string | null;
  pharmacy_id?: ID | null;
  lat?: number | string | null;
  lng?: number | string | null;
}

export interface PharmaciesAnswer {
  pharmacies?: OneOrMany<ServerPharmacy>;
}

export interface PharmaciesPayload {
  pharmacies: PharmacyRecord[];
}

function translatePharmacy(pharmacy: ServerPharmacy): PharmacyRecord {
  // The service's names are taken out here so that they do not travel on with the kept fields.
  const { address1, address2, zip_code, zipCode, store_name, pharmacy_id, lat, lng, ...kept } = pharmacy;
  // With || an empty service value gives way to ours too: zip_code null and zipCode '97209' give
  // zip '97209'. A missing coordinate becomes NaN, not 0, which would be a real place.
  return {
    ...kept,
    line1: address1 || kept.line1,
    line2: address2 || kept.line2,
    zip: zip_code || zipCode || kept.zip,
    name: store_name || kept.name,
    location: { lat: toNumber(lat, Number.NaN), lng: toNumber(lng, Number.NaN) },
    dosespot_pharmacy_id: pharmacy_id || kept.dosespot_pharmacy_id,
  };
}

export function translateGetPharmaciesResponse(answer: PharmaciesAnswer | null | undefined): PharmaciesPayload {
  assertTranslatable(answer);
  return { pharmacies: gather(answer.pharmacies).map(translatePharmacy) };
}

/** The pharmacies that users or prescriptions carry, with those that the answer lists beside them. */
export function collectPharmacies(
  holders: readonly { pharmacy?: ServerPharmacy | null }[],
  answer: PharmaciesAnswer,
): PharmacyRecord[] {
  // Entries are joined before translation, because translation fills in a location even for a
  // record without coordinates.
  const embedded = gatherFrom(holders, (holder) => holder.pharmacy);
  return combineByID(embedded, answer.pharmacies).map(translatePharmacy);
}
