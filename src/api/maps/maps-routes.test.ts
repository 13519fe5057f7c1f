/*
 * Exercises the map routes through an API made by `createAPI`, with the device's position replaced
 * by a fixed point in Boulder. A test swaps the geolocation or HTTP facility for one that fails,
 * to show which source answers next and which results come from a cache. Making a second API
 * stands for a restart of the app. The last test needs no API, as it converts address components
 * directly.
 */
import { replaceFacility } from '#/phone/facility';
import { geolocation } from '#/phone/location/location';
import { POSITION_ERROR, positionError } from '#/phone/location/position-error';
import { http } from '#/phone/network/http';
import { createAPI, usePracticePlatform } from '#/testing/practice-api';
import { convertAddressComponentsToAddress } from './address-components';

usePracticePlatform();

const BOULDER = { latitude: 40.01, longitude: -105.27 };
const refuse = () => Promise.reject(new Error('refused'));

// Gives each test a working position to start from. A test about a failing position replaces it
// again.
beforeEach(() => replaceFacility(geolocation, { getCurrentPosition: async () => BOULDER }));

describe('the current position', () => {
  it('is asked for with less accuracy after a failure, and remembered over a restart', async () => {
    const getCurrentPosition = jest.fn().mockImplementationOnce(refuse).mockResolvedValue(BOULDER);
    replaceFacility(geolocation, { getCurrentPosition });
    expect(await (await createAPI()).mapsAPI.getCurrentGeolocation()).toEqual(BOULDER);
    // The second API adds no call to the recorder, so this position comes from what the device
    // kept. The list of calls therefore holds two entries, both from the first API: `true` for the
    // refused attempt and `false` for the one that succeeded.
    expect(await (await createAPI()).mapsAPI.getCurrentGeolocation()).toEqual(BOULDER);
    expect(getCurrentPosition.mock.calls.map(([options]) => options.highAccuracy)).toEqual([true, false]);
  });

  it('comes from the IP address when the person refuses, who is not asked twice', async () => {
    const getCurrentPosition = jest.fn().mockRejectedValue(positionError(POSITION_ERROR.permissionDenied, 'No'));
    replaceFacility(geolocation, { getCurrentPosition });
    const { mapsAPI } = await createAPI();
    const { latitude: lat, longitude: lng } = await mapsAPI.getCurrentGeolocation();
    // The device gave no position here, so Denver can only follow from the network lookup.
    expect(await mapsAPI.getAddressByLatLng({ lat, lng })).toMatchObject({ city: 'Denver', state: 'CO' });
    expect(getCurrentPosition).toHaveBeenCalledTimes(1);
  });

  it('fails a search when neither knows it', async () => {
    replaceFacility(geolocation, { getCurrentPosition: refuse });
    // With HTTP refused as well, the fallback to the network lookup fails too, and the search ends
    // before any suggestions are asked for.
    replaceFacility(http, { request: refuse });
    const search = (await createAPI()).mapsAPI.autocompleteSearch({ searchTerm: 'Main' });
    await expect(search).rejects.toThrow('Unable to get current location');
  });
});

describe('places', () => {
  it('are suggested nearest first, and a suggestion leads to its address', async () => {
    const { mapsAPI } = await createAPI();
    const [nearest] = await mapsAPI.autocompleteSearch({ searchTerm: 'main s' });
    const { address } = await mapsAPI.getReferenceLocationDetails({ placeID: nearest?.place_id ?? '' });
    expect(address).toEqual({ line1: '12 Main St', city: 'Boulder', state: 'CO', zip: '80302', country: 'US' });
    // `toBeCloseTo` compares to two decimals by default, so a latitude within 0.005 of 40.015
    // passes.
    expect((await mapsAPI.getAddressCoordinates({ address })).geometry.location.lat).toBeCloseTo(40.015);
  });

  it('are cached by the whole search, not by its term alone', async () => {
    const { mapsAPI } = await createAPI();
    const predictions = await mapsAPI.autocompleteSearch({ searchTerm: 'Main' });
    // The term is the same, but the key holds `country:mx` instead of the default `country:us`, so
    // the predictions above are not reused. An empty list is a valid result, not a failure.
    expect(await mapsAPI.autocompleteSearch({ searchTerm: 'Main', country: 'mx' })).toEqual([]);
    // From here nothing can be fetched, so equal predictions prove that the first search was
    // remembered.
    replaceFacility(http, { request: refuse });
    expect(await mapsAPI.autocompleteSearch({ searchTerm: 'Main' })).toEqual(predictions);
  });

  it('fail with a reason', async () => {
    const api = await createAPI();
    await expect(api.mapsAPI.getReferenceLocationDetails({ placeID: 'x' })).rejects.toThrow('No such location found');
    // Zero counts as a given coordinate: the call gets as far as the route's own message instead
    // of failing for a missing argument.
    await expect(api.mapsAPI.getAddressByLatLng({ lat: 0, lng: 0 })).rejects.toThrow(
      'Unable to discover current location',
    );
    api
      .getConfigManager()
      .updateConfig({ services: { googleMaps: { host: 'practice.test/maps/api', apiKey: 'old' } } });
    await expect(api.mapsAPI.getAddressByLatLng({ lat: 0, lng: 0 })).rejects.toThrow('API key is invalid');
  });

  it('keep the blank after a late street number, and count a territory as a state', () => {
    // The route stands before the number on purpose, the reverse of how the line is written. With
    // no state among the parts, `PR` has to fill both the state and the country.
    const parts = Object.entries({ route: 'Main St', street_number: '12', country: 'PR' });
    const components = parts.map(([type, name]) => ({ long_name: name, short_name: name, types: [type] }));
    expect(convertAddressComponentsToAddress(components)).toEqual({ line1: '12 Main St', state: 'PR', country: 'PR' });
  });
});
