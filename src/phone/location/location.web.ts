import type { Geolocation } from './location';
import { POSITION_ERROR, positionError } from './position-error';

export const geolocation: Geolocation = {
  getCurrentPosition: ({ highAccuracy, timeLimit }) =>
    new Promise((resolve, reject) => {
      // The browser's own limit stands still while its prompt is open, and a prompt can be ignored for ever.
      setTimeout(() => reject(positionError(POSITION_ERROR.timeout, 'Location request timed out')), timeLimit);
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
        (error) => reject(positionError(error.code, error.message)),
        { enableHighAccuracy: highAccuracy, timeout: timeLimit },
      );
    }),
};
