/*
 * Declares the map engine's routes: finding the current position, suggesting addresses near it,
 * and turning places, addresses and coordinates into one address form. A search first gets the
 * position, from the device or else from the network, and passes it on to an inner route that asks
 * for suggestions. The lookups share `locate` for their results and fail with a readable reason
 * when the service finds nothing. Positions are kept on the device for `POSITION_LIFETIME`, while
 * place results stay in memory for 14 days.
 */
import { daysToMS } from '#/core/dates/durations';
import { filterToUnique } from '#/core/utils/lists';
import type { Position } from '#/phone/location/location';
import { type NoArguments, routeFactory } from '../route';
import { buildURL, configuredURL } from '../route-url';
import { type AddressComponent, convertAddressComponentsToAddress, type PlaceAddress } from './address-components';
import { type MapsAPIEngine, POSITION_LIFETIME } from './maps-api-engine';

const PLACE_LIFETIME = daysToMS(14);
const SEARCH_RADIUS_METRES = 16_093;
/**
 * The order here fixes the order of the joined filters, so two searches that list the same filters
 * differently get the same cache key.
 */
const SEARCH_FILTERS = ['route', 'locality', 'administrative_area', 'postal_code', 'country'] as const;
const NOT_FOUND = 'No such location found';

type AddressSearch = { searchTerm: string } & Partial<Record<(typeof SEARCH_FILTERS)[number], string | string[]>>;
type AddressLines = Partial<Record<keyof PlaceAddress | 'line2', string | null>>;

export interface Prediction {
  place_id: string;
  description: string;
  structured_formatting?: { main_text: string; secondary_text?: string };
  terms?: { offset: number; value: string }[];
}

interface Place {
  place_id?: string;
  address_components?: AddressComponent[];
  formatted_address: string;
  geometry: { location: { lat: number; lng: number } };
}

export interface LocatedAddress {
  address: PlaceAddress;
  formattedAddress: string;
  geometry: Place['geometry'];
}

export type PlaceDetails = Place & LocatedAddress;

const route = routeFactory<MapsAPIEngine>();

/**
 * Gives the lookups one result form. The components are optional in an answer, so the converter
 * has to accept undefined.
 */
function locate(place: Place): LocatedAddress {
  const address = convertAddressComponentsToAddress(place.address_components);
  return { address, formattedAddress: place.formatted_address, geometry: place.geometry };
}

/**
 * Serves as both the cache key and the text sent to the service, so the two can't drift apart.
 * Missing lines leave no stray comma: line1 `12 Main St`, city `Boulder` and state `CO` give `12
 * Main St,Boulder,CO`.
 */
function joinAddress({ line1, line2, city, state, zip, country }: AddressLines): string {
  return [line1, line2, city, state, zip, country].filter(Boolean).join(',');
}

/**
 * Writes the filters as `name:value` pairs joined by a bar. With postal_code `80302` and country
 * `['us', 'ca']` the result is `postal_code:80302|country:us|country:ca`.
 */
function joinFilters(search: AddressSearch): string {
  // Only a null or undefined country becomes `us`. An empty array stays as it is and leaves the
  // search without a country filter.
  const filters = { ...search, country: search.country ?? 'us' };
  const pairs = SEARCH_FILTERS.flatMap((name) =>
    [filters[name] ?? []].flat().flatMap((value) => (value ? `${name}:${value}` : [])),
  );
  return filterToUnique(pairs).join('|');
}

const getNetworkGeolocation = route<NoArguments, { loc?: string }, Position>({
  // The configured host is an absolute address, so it must go through `configuredURL`, which also
  // keeps all but the host out of the log.
  url: (_args, { engine }) => configuredURL(buildURL(engine.getConfigValue('services.geolocation.host', ''), 'json')),
  cache: { name: 'device', key: () => 'IP_ADDRESS', maxAge: POSITION_LIFETIME, keptOnDevice: true },
  // Reads the first two numbers of a text such as `39.74,-104.99`. If either is missing or
  // malformed, the sum is NaN and the mutator gives false, an empty result that fails the call.
  // Testing the sum for finiteness rather than truth lets the point 0,0 through.
  mutator: ({ loc }) => {
    const [latitude = Number.NaN, longitude = Number.NaN] = (String(loc).match(/[\d.-]+/g) ?? []).map(Number);
    return Number.isFinite(latitude + longitude) && { latitude, longitude };
  },
});

/**
 * Has no URL because `before` answers every time or throws. The last catch stands after the
 * fallback, so its message appears only when both the device and the network have failed.
 */
const getCurrentGeolocation = route<NoArguments, never, Position>({
  cache: { name: 'device', key: () => 'GEOLOCATION', maxAge: POSITION_LIFETIME, keptOnDevice: true },
  before: (_args, call) =>
    call.engine
      .getDevicePosition()
      .catch(() => call.call(getNetworkGeolocation))
      .catch((failure: unknown) => call.throwError(failure, 'Unable to get current location')),
});

/**
 * Kept apart from the public search so that the position is among its arguments and can take part
 * in the cache key. Latitude 40.01 and longitude -105.27 enter the key as `40.0` and `-105.3`.
 */
const searchNear = route<AddressSearch & Position, { predictions?: Prediction[] }, Prediction[]>({
  url: '/place/autocomplete/json',
  cache: {
    name: 'geolocation:addressSearch',
    // A tenth of a degree is less than the search radius.
    key: (search) =>
      JSON.stringify([search.searchTerm, joinFilters(search), search.latitude.toFixed(1), search.longitude.toFixed(1)]),
    maxAge: PLACE_LIFETIME,
  },
  // The position is sent unrounded, though the key rounds it. A remembered list may therefore have
  // been ordered for a slightly different point.
  data: (search, { engine }) => ({
    key: engine.pickKey(),
    input: search.searchTerm,
    radius: SEARCH_RADIUS_METRES,
    types: 'address',
    components: joinFilters(search),
    location: `${search.latitude},${search.longitude}`,
  }),
  // An empty list is truthy and passes as a result; an answer without `predictions` fails the
  // call.
  mutator: ({ predictions }) => predictions,
});

export const mapsRoutes = {
  getNetworkGeolocation,
  getCurrentGeolocation,

  autocompleteSearch: route<AddressSearch, never, Prediction[]>({
    required: ['searchTerm'],
    // The position is spread last, so it wins over any coordinates the caller slipped in. If it
    // can't be found, no search is sent.
    before: async (search, call) => call.call(searchNear, { ...search, ...(await call.call(getCurrentGeolocation)) }),
  }),

  getReferenceLocationDetails: route<{ placeID: string }, { result?: Place }, PlaceDetails>({
    url: '/place/details/json',
    required: ['placeID'],
    cache: { name: 'geolocation:addressDetails', key: ({ placeID }) => placeID, maxAge: PLACE_LIFETIME },
    data: ({ placeID }, { engine }) => ({ key: engine.pickKey(), placeid: placeID }),
    // Keeps the service's own fields and adds `address` and `formattedAddress` beside them, which
    // is what `PlaceDetails` promises.
    mutator: ({ result }, call) =>
      result ? { ...result, ...locate(result) } : call.throwError(call.response, NOT_FOUND),
  }),

  getAddressCoordinates: route<{ address: AddressLines }, { results?: Place[] }, LocatedAddress>({
    url: '/geocode/json',
    required: ['address'],
    cache: {
      name: 'geolocation:addressCoordinates',
      key: ({ address }) => joinAddress(address),
      maxAge: PLACE_LIFETIME,
    },
    data: ({ address }, { engine }) => ({ key: engine.pickKey(), address: joinAddress(address) }),
    // Only the first match is used, however many the service returns.
    mutator: ({ results }, call) => (results?.[0] ? locate(results[0]) : call.throwError(call.response, NOT_FOUND)),
  }),

  getAddressByLatLng: route<{ lat: number; lng: number }, { results?: Place[] }, PlaceAddress>({
    url: '/geocode/json',
    required: ['lat', 'lng'],
    cache: { name: 'geolocation:locationsByLatLng', key: ({ lat, lng }) => `${lat}:${lng}`, maxAge: PLACE_LIFETIME },
    data: ({ lat, lng }, { engine }) => ({ key: engine.pickKey(), latlng: `${lat},${lng}`, sensor: false }),
    // Gives the bare address, without the formatted text and geometry that `getAddressCoordinates`
    // returns.
    mutator: ({ results }, call) =>
      results?.[0] ? locate(results[0]).address : call.throwError(call.response, 'Unable to discover current location'),
  }),
};
