import { getRandomValues } from 'expo-crypto';

export interface RandomSource {
  /** So many bytes from the system's secure source. */
  getBytes(count: number): Uint8Array;
}

// Not the package's `getRandomBytes`, which falls back to a guessable source in development.
export const randomSource: RandomSource = {
  getBytes: (count) => getRandomValues(new Uint8Array(count)),
};
