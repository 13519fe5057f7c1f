/*
 * Answers the maps requests for address predictions, place details and geocoding, and an IP
 * lookup, from the fixed list of seeded places. The three maps routes run through one wrapper,
 * which parses the request, compares its key and only then calls the handler. Predictions and
 * geocoding by position share the sort by distance, and matching by text works on lower-cased
 * words. The handlers keep no state, so the same request gets the same answer.
 */
import type { FastifyRequest } from 'fastify';
import type { Area } from '../area';
import { type Input, inputOf } from '../http/input';
import { HOME, PLACES, type Place } from './places-seed';

/**
 * An empty variable falls back to the local key too, because of || instead of ??.
 */
const MAPS_KEY = process.env.EXPO_PUBLIC_MAPS_KEY || 'local_maps_key';
const MAX_PREDICTIONS = 5;
/** Farther than this many degrees from every known place, a position has no address. */
const MAX_DISTANCE = 10;

/**
 * Runs of letters a to z and digits count as words, and everything else separates them: "5th Ave,
 * New York" gives 5th, ave, new, york. Text without any gives an empty list.
 */
const wordsOf = (text: string): string[] => text.toLowerCase().match(/[a-z\d]+/g) ?? [];
const describe = (place: Place) => `${place.number} ${place.street}, ${place.city}, ${place.state} ${place.zip}, USA`;
const statusOf = (found: unknown[]) => (found.length > 0 ? 'OK' : 'ZERO_RESULTS');

function toResult(place: Place) {
  const component = (type: string, name: string) => ({ long_name: name, short_name: name, types: [type] });
  return {
    place_id: place.id,
    formatted_address: describe(place),
    geometry: { location: { lat: place.lat, lng: place.lng } },
    address_components: [
      component('street_number', place.number),
      component('route', place.street),
      component('locality', place.city),
      component('administrative_area_level_1', place.state),
      component('country', place.country),
      component('postal_code', place.zip),
    ],
  };
}

/**
 * Expects "lat,lng". A part that is missing or no number becomes NaN, and then every distance is
 * NaN as well. Distances are in plain degrees, not miles.
 */
function distanceFrom(position: string): (place: Place) => number {
  const [lat = Number.NaN, lng = Number.NaN] = position.split(',').map(Number);
  return (place) => Math.hypot(place.lat - lat, place.lng - lng);
}

/**
 * Sorts a copy, because sort works in place and PLACES is shared. Without a readable position the
 * comparisons give NaN, which sort takes as equal, so the seeded order stays.
 */
function nearestFirst(position: string): Place[] {
  const distance = distanceFrom(position);
  return [...PLACES].sort((first, second) => distance(first) - distance(second));
}

function autocomplete(query: Input) {
  // Each typed word must begin some word of the description, in any order: "12 mai" finds 12 Main
  // St and 123 Main St, but not 1200 Market St. With nothing typed every place matches.
  const typed = wordsOf(query.text('input'));
  const countries = [...query.text('components').matchAll(/country:(\w+)/g)].map(([, code = '']) => code.toUpperCase());
  // The limit comes after both filters, so that places that don't match take up none of the five
  // predictions.
  const predictions = nearestFirst(query.text('location'))
    .filter((place) => countries.length === 0 || countries.includes(place.country))
    .filter((place) => typed.every((start) => wordsOf(describe(place)).some((word) => word.startsWith(start))))
    .slice(0, MAX_PREDICTIONS)
    .map((place) => ({
      place_id: place.id,
      description: describe(place),
      structured_formatting: {
        main_text: `${place.number} ${place.street}`,
        secondary_text: `${place.city}, ${place.state}, USA`,
      },
    }));
  return { status: statusOf(predictions), predictions };
}

function details(query: Input) {
  const place = PLACES.find(({ id }) => id === query.text('placeid'));
  return place ? { status: 'OK', result: toResult(place) } : { status: 'NOT_FOUND' };
}

/** Like a real geocoder, it settles for the postal code, the city or the state of a street it doesn't know. */
function findByAddress(address: string): Place | undefined {
  // The spaces around both texts make only whole words match: "CO" is found in "Denver, CO" but
  // not in "Colorado".
  const mentions = (text: string) => ` ${wordsOf(address).join(' ')} `.includes(` ${wordsOf(text).join(' ')} `);
  return (
    PLACES.find(({ zip }) => mentions(zip)) ??
    PLACES.find(({ city }) => mentions(city)) ??
    PLACES.find(({ state }) => mentions(state))
  );
}

function geocode(query: Input) {
  const position = query.text('latlng');
  // The first candidate within the limit is the nearest, as the list is sorted. NaN fails the
  // comparison, so an unreadable position ends in ZERO_RESULTS.
  const place = position
    ? nearestFirst(position).find((candidate) => distanceFrom(position)(candidate) <= MAX_DISTANCE)
    : findByAddress(query.text('address'));
  const results = place ? [toResult(place)] : [];
  return { status: statusOf(results), results };
}

/** The maps service refuses a wrong key with status 200. */
function withKey(answer: (query: Input) => object) {
  return async (request: FastifyRequest) => {
    const query = inputOf(request);
    if (query.text('key') === MAPS_KEY) return answer(query);
    return { status: 'REQUEST_DENIED', error_message: 'The provided API key is invalid.' };
  };
}

export const placesArea: Area = {
  routes(server) {
    server.get('/maps/api/place/autocomplete/json', withKey(autocomplete));
    server.get('/maps/api/place/details/json', withKey(details));
    server.get('/maps/api/geocode/json', withKey(geocode));
    // Asks for no key, and joins the position into one text: "39.7392,-104.9903".
    server.get('/geolocation/json', async () => ({ city: HOME.city, loc: `${HOME.lat},${HOME.lng}` }));
  },
};
