import * as SecureStore from 'expo-secure-store';
import type { KeyValueStore } from './storage';

/** For secrets: encrypted with a key that the phone's key store holds. */
export const secureStorage: KeyValueStore = {
  getItem: (key) => SecureStore.getItemAsync(key),
  setItem: (key, value) => SecureStore.setItemAsync(key, value),
  removeItem: (key) => SecureStore.deleteItemAsync(key),
};
