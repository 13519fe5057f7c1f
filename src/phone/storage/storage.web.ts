/*
 * Does the same over `localStorage`; an error thrown there, such as a full quota, becomes a
 * rejection.
 */
import type { Storage } from './storage';

export const storage: Storage = {
  getAllKeys: async () => Object.keys(localStorage),
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
};
