/*
 * Prepares the test environment: loads the translations, replaces packages that need native code
 * with small mocks, and gives each test fresh storage in memory.
 */
import '#/locales/translations';
import { replaceFacility, restoreFacilities } from '#/phone/facility';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';
import { createMemoryStore } from './memory-store';

// These packages look for their native half as they load.
jest.mock('@react-native-async-storage/async-storage', () => ({}));
jest.mock('@react-native-community/netinfo', () => require('@react-native-community/netinfo/jest/netinfo-mock'));
jest.mock('expo-audio', () => ({}));
jest.mock('react-native-maps', () => ({ default: 'MapView', Marker: 'Marker' }));
jest.mock('react-native-webview', () => ({ WebView: 'WebView' }));
jest.mock('opentok-react-native', () => ({ OTPublisher: {} }));
jest.mock('expo-intent-launcher', () => ({}));

beforeEach(() => {
  // Restoring comes first; after the two replacements it would undo them. Each storage gets a
  // memory store of its own, so equal keys don't collide.
  restoreFacilities();
  replaceFacility(storage, createMemoryStore());
  replaceFacility(secureStorage, createMemoryStore());
});
