/*
 * Keeps texts in `localStorage`; `async` turns its synchronous results into promises.
 */
import type { KeyValueStore } from './storage';

export const storage: KeyValueStore = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
};
