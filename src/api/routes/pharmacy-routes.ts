/*
 * Sets a patient's favorite pharmacy, searches pharmacies by position or zip, and loads one by its
 * id. Both searches spread the same definition, so they share a URL, a body and a cache, and
 * differ only in the arguments they require. Answers go through translateGetPharmaciesResponse,
 * which gives callers one shape whichever form the server used.
 */
import { daysToMS } from '#/core/dates/durations';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { type RouteDefinition, route } from '../route';
import { path } from '../route-url';
import {
  type PharmaciesAnswer,
  type PharmaciesPayload,
  type ServerPharmacy,
  translateGetPharmaciesResponse,
} from '../translators/pharmacies';
import type { IDs, Maybe } from './arguments';

interface FavoriteChoice extends IDs<'userID'>, Partial<IDs<'dependentID'>> {
  /** `skip` says that the patient wants to name none. */
  pharmacy: ServerPharmacy & { skip?: boolean };
}

interface PharmacyAnswer {
  pharmacy?: Maybe<ServerPharmacy>;
}

interface SearchByPosition {
  coordinates: readonly [latitude: number, longitude: number];
  miles: number;
}

interface SearchByZip {
  zip: Maybe<string>;
  miles: number;
}

/**
 * Partial because one definition serves both searches; each route's own `required` list restores
 * what its kind of search needs.
 */
type PharmacySearch = Partial<SearchByPosition & SearchByZip>;
type SearchAnswer = PharmaciesAnswer | ServerPharmacy[];

function withServerNames(pharmacy: ServerPharmacy): ServerPharmacy {
  // Both id fields are sent with this one value, and the dosespot id wins: `{
  // dosespot_pharmacy_id: 5 }` goes out with `pharmacy_id: 5` too.
  const serviceID = pharmacy.dosespot_pharmacy_id || pharmacy.pharmacy_id;
  return {
    ...pharmacy,
    address1: pharmacy.line1 || pharmacy.address1,
    address2: pharmacy.line2 || pharmacy.address2,
    zip_code: pharmacy.zip || pharmacy.zip_code || pharmacy.zipCode,
    store_name: pharmacy.name || pharmacy.store_name,
    dosespot_pharmacy_id: serviceID,
    pharmacy_id: serviceID,
  };
}

function searchBody({ coordinates, zip, miles }: PharmacySearch) {
  return { coordinates, zip, miles };
}

const search: RouteDefinition<PharmacySearch, SearchAnswer, PharmaciesPayload> = {
  method: 'POST',
  url: '/pharmacies/new_search',
  cache: {
    name: 'pharmacies:searchPharmacies',
    // Built from the same body that is sent, so an answer is reused only for an equal search. JSON
    // drops the undefined `coordinates`, and zip 97209 within 5 miles gives
    // `{"zip":"97209","miles":5}`.
    key: (args) => JSON.stringify(searchBody(args)),
    maxAge: daysToMS(14),
    keptOnDevice: true,
  },
  data: searchBody,
  // The server may answer with a bare list, which is wrapped here into the object form that the
  // translator takes.
  mutator: (answer) => translateGetPharmaciesResponse(Array.isArray(answer) ? { pharmacies: answer } : answer),
};

export const pharmacyRoutes = {
  setFavoritePharmacy: route<FavoriteChoice, PharmacyAnswer | ServerPharmacy[], PharmacyRecord>({
    required: ['userID', 'pharmacy'],
    method: 'POST',
    url: ({ userID, dependentID }) =>
      dependentID
        ? path`/current_user/${userID}/dependents/${dependentID}/favorite_pharmacy`
        : path`/current_user/${userID}/favorite_pharmacy`,
    // The outer `skip` appears only when it is true, as spreading `false` or undefined adds
    // nothing. A `skip` on the pharmacy itself stays inside `favorite_pharmacy` either way.
    data: ({ pharmacy }) => ({ ...(pharmacy.skip && { skip: true }), favorite_pharmacy: withServerNames(pharmacy) }),
    // Uses the list translator for a single pharmacy and takes its first entry; an empty list
    // gives `{}` rather than undefined.
    mutator: (answer) =>
      translateGetPharmaciesResponse({ pharmacies: Array.isArray(answer) ? answer : answer.pharmacy }).pharmacies[0] ??
      {},
  }),

  searchPharmacies: route<SearchByPosition, SearchAnswer, PharmaciesPayload>({
    ...search,
    required: ['coordinates', 'miles'],
  }),

  searchPharmaciesZip: route<SearchByZip, SearchAnswer, PharmaciesPayload>({ ...search, required: ['zip', 'miles'] }),

  getPharmacyByID: route<IDs<'pharmacyID'>, PharmacyAnswer, PharmaciesPayload>({
    required: ['pharmacyID'],
    url: ({ pharmacyID }) => path`/pharmacies/${pharmacyID}`,
    mutator: (answer) => translateGetPharmaciesResponse({ pharmacies: answer.pharmacy }),
  }),
};
