/*
 * Fills a new array of the asked length from Web Crypto.
 */
import type { RandomSource } from './random';

export const randomSource: RandomSource = {
  getBytes: (count) => crypto.getRandomValues(new Uint8Array(count)),
};
