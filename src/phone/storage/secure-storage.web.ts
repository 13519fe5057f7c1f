import type { KeyValueStore } from './storage';
import { storage } from './storage';

/** A browser has no key store; its storage is guarded by the origin alone. */
export const secureStorage: KeyValueStore = { ...storage };
