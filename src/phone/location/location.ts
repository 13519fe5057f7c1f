/*
 * Looks up the phone's position once, after asking for the permission. A refusal, a timeout and a
 * failed lookup reject with different codes, which let `locate` choose between giving up and
 * trying again.
 */
import * as Location from 'expo-location';
import { POSITION_ERROR, positionError } from './position-error';

export interface Position {
  latitude: number;
  longitude: number;
}

export interface Geolocation {
  /** Asks for the permission if need be. The time limit, in milliseconds, starts once it is granted. Fails with a `positionError`. */
  getCurrentPosition(options: { highAccuracy: boolean; timeLimit: number }): Promise<Position>;
}

export const geolocation: Geolocation = {
  async getCurrentPosition({ highAccuracy, timeLimit }) {
    const { granted } = await Location.requestForegroundPermissionsAsync();
    // `locate` passes this code on at once; after the other two it asks for a rough position.
    if (!granted) throw positionError(POSITION_ERROR.permissionDenied, 'Location permission denied');

    const accuracy = highAccuracy ? Location.Accuracy.High : Location.Accuracy.Balanced;
    return new Promise((resolve, reject) => {
      const timer = setTimeout(
        () => reject(positionError(POSITION_ERROR.timeout, 'Location request timed out')),
        timeLimit,
      );
      // The timeout doesn't end this lookup, but whatever it brings afterwards changes nothing, as
      // the promise has settled.
      Location.getCurrentPositionAsync({ accuracy })
        .then(({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }))
        .catch((error: Error) => reject(positionError(POSITION_ERROR.unavailable, error.message)))
        .finally(() => clearTimeout(timer));
    });
  },
};
