import haversineDistance from 'haversine-distance';
import { PLACES } from '../places/places-seed';

const METERS_PER_MILE = 1609.344;

/** A pharmacy as the directory of the e-prescribing service lists it: in capitals, with the chain's store numbers. */
export interface DirectoryPharmacy {
  id: number;
  /** The service's own number. */
  pharmacy_id: number;
  store_name: string;
  address1: string;
  city: string;
  state: string;
  zip_code: string;
  primary_phone: string;
  lat: number;
  lng: number;
  active: boolean;
}

interface Position {
  lat: number;
  lng: number;
}

type Row = [name: string, street: string, city: string, state: string, zip: string, lat: number, lng: number];

const ROWS: Row[] = [
  ['ALDER PHARMACY #0412', '300 N.W. 10TH AVE.', 'PORTLAND', 'OR', '97209', 45.5255, -122.681],
  ['PEARL DISTRICT DRUG CO.', '1125 N.W. LOVEJOY ST.', 'PORTLAND', 'OR', '97209', 45.5303, -122.6828],
  ['WEST HILLS HOSP PHARMACY', '2400 S.W. VISTA AVE.', 'PORTLAND', 'OR', '97205', 45.5098, -122.6985],
  ['NOB HILL PHARM 0077', '812 N.W. 23RD AVE.', 'PORTLAND', 'OR', '97210', 45.5287, -122.6986],
  ['CAPITOL MEM PHARMACY', '90 COURT ST. N.E.', 'SALEM', 'OR', '97301', 44.9429, -123.0351],
  ['MILE HIGH PHARMACY #18', '1550 LARIMER ST.', 'DENVER', 'CO', '80202', 39.7496, -104.9987],
  ['FLATIRON DRUGS', '1900 PEARL ST.', 'BOULDER', 'CO', '80302', 40.0193, -105.2722],
  ['BURNSIDE PHARMACY #6', '600 W. BURNSIDE ST.', 'PORTLAND', 'OR', '97209', 45.5231, -122.6766],
];

/** Closed for good. The directory still knows it, but finds it no longer. */
const CLOSED = ROWS.length - 1;

/** The same for all practices. Their ids lie below those that the platform gives to other records. */
export const PHARMACIES = ROWS.map(
  ([store_name, address1, city, state, zip_code, lat, lng], index): DirectoryPharmacy => ({
    id: 501 + index,
    pharmacy_id: 77_001 + index,
    store_name,
    address1,
    city,
    state,
    zip_code,
    primary_phone: `50355501${60 + index}`,
    lat,
    lng,
    active: index !== CLOSED,
  }),
);

export const [NEIGHBOURHOOD_PHARMACY, RECOMMENDED_PHARMACY] = PHARMACIES as [DirectoryPharmacy, DirectoryPharmacy];
export const CLOSED_PHARMACY = PHARMACIES[CLOSED] as DirectoryPharmacy;

/** Where a ZIP code lies, as far as any known place tells. */
export function positionOfZip(zip: string): Position | undefined {
  return PHARMACIES.find(({ zip_code }) => zip_code === zip) ?? PLACES.find((place) => place.zip === zip);
}

/** The pharmacies that are open, the nearest first. */
export function findPharmacies(position: Position, miles: number): DirectoryPharmacy[] {
  const milesTo = (pharmacy: Position) => haversineDistance(position, pharmacy) / METERS_PER_MILE;
  return PHARMACIES.filter((pharmacy) => pharmacy.active && milesTo(pharmacy) <= miles).sort(
    (first, second) => milesTo(first) - milesTo(second),
  );
}
