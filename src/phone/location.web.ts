import type { Geolocation } from './location';

export const geolocation: Geolocation = {
  getCurrentPosition: ({ highAccuracy, timeLimit }) =>
    new Promise((resolve, reject) => {
      // The browser's own limit stands still while its prompt is open, and a prompt can be ignored for ever.
      setTimeout(() => reject(new Error('Location request timed out')), timeLimit);
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
        (error) => reject(new Error(error.message)),
        { enableHighAccuracy: highAccuracy, timeout: timeLimit },
      );
    }),
};
