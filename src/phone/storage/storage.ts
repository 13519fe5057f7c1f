/*
 * Keeps texts by key in AsyncStorage, with promises for results.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

/** Texts kept on the device over a restart. */
export interface KeyValueStore {
  /**
   * Resolves to null when nothing is kept under the key.
   */
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

/**
 * Listing keys stands apart, so that a store without it can still be a `KeyValueStore`.
 */
export interface Storage extends KeyValueStore {
  getAllKeys(): Promise<readonly string[]>;
}

export const storage: Storage = {
  getAllKeys: () => AsyncStorage.getAllKeys(),
  getItem: (key) => AsyncStorage.getItem(key),
  setItem: (key, value) => AsyncStorage.setItem(key, value),
  removeItem: (key) => AsyncStorage.removeItem(key),
};
