import { isSameID } from '#/core/domain/ids';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { get } from '#/core/utils/records';
import type { Position } from '#/phone/location/location';

type MaybePharmacy = PharmacyRecord | null | undefined;

const POSITION_FIELDS = {
  latitude: ['latitude', 'location.lat', 'lat'],
  longitude: ['longitude', 'location.lng', 'lng'],
};

/** Where the record lies, under whichever names it says so. Zero stands for "unknown". */
export function getPosition(record: object | null | undefined): Position | undefined {
  const read = (fields: string[]) =>
    fields.map((field) => Number.parseFloat(String(get(record, field)))).find(Number.isFinite);
  const latitude = read(POSITION_FIELDS.latitude);
  const longitude = read(POSITION_FIELDS.longitude);
  return latitude && longitude ? { latitude, longitude } : undefined;
}

/** A search gives a pharmacy that is filed already as another record, perhaps without its id. */
export function isSamePharmacy(first: MaybePharmacy, second: MaybePharmacy): boolean {
  if (!first || !second) return false;
  return (
    first === second ||
    isSameID(first.dosespot_pharmacy_id, second.dosespot_pharmacy_id) ||
    isSameID(first.id, second.id)
  );
}

/** The list, if there is one yet, with that pharmacy in it: first, unless it is among the others. */
export function withPharmacy(
  pharmacy: MaybePharmacy,
  list: readonly PharmacyRecord[] | undefined,
): readonly PharmacyRecord[] | undefined {
  const isListed = !pharmacy || list?.some((listed) => isSamePharmacy(listed, pharmacy));
  return isListed ? list : [pharmacy, ...(list ?? [])];
}

export const isClosed = (pharmacy: MaybePharmacy) => pharmacy?.active !== undefined && !pharmacy.active;
