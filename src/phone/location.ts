/*
 * Asks for the permission, then looks up the phone's position once, at high or balanced accuracy.
 * A refusal rejects before any timer starts.
 */
import * as Location from 'expo-location';

export interface Position {
  latitude: number;
  longitude: number;
}

export interface Geolocation {
  /** Asks for the permission if need be. The time limit, in milliseconds, starts once it is granted. */
  getCurrentPosition(options: { highAccuracy: boolean; timeLimit: number }): Promise<Position>;
}

export const geolocation: Geolocation = {
  async getCurrentPosition({ highAccuracy, timeLimit }) {
    const { granted } = await Location.requestForegroundPermissionsAsync();
    if (!granted) throw new Error('Location permission denied');

    const accuracy = highAccuracy ? Location.Accuracy.High : Location.Accuracy.Balanced;
    return new Promise((resolve, reject) => {
      // Whichever settles first decides: the timeout doesn't stop the lookup, but a position that
      // comes later is ignored. An earlier end clears the timer.
      const timer = setTimeout(() => reject(new Error('Location request timed out')), timeLimit);
      Location.getCurrentPositionAsync({ accuracy })
        .then(({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }), reject)
        .finally(() => clearTimeout(timer));
    });
  },
};
