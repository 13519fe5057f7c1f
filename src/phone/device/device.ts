/*
 * Describes the phone from Expo's modules and the platform, with a fixed text where most values
 * are missing; the user agent is assembled from other answers.
 */
import * as Application from 'expo-application';
import * as ExpoDevice from 'expo-device';
import { Platform } from 'react-native';

export interface Device {
  getUniqueID(): Promise<string>;
  getSystemName(): string;
  getSystemVersion(): string;
  getModel(): string;
  getUserAgent(): string;
  getBuildNumber(): string;
  /** The zone's name, such as "America/Denver". */
  getTimezone(): string;
}

export const device: Device = {
  // The fallback covers both branches, so phones that yield no ID all share 'unknown'.
  getUniqueID: async () =>
    (Platform.OS === 'android' ? Application.getAndroidId() : await Application.getIosIdForVendorAsync()) ?? 'unknown',
  getSystemName: () => (Platform.OS === 'android' ? 'Android' : 'iOS'),
  getSystemVersion: () => ExpoDevice.osVersion ?? '',
  getModel: () => ExpoDevice.modelName ?? '',
  // With neither version nor model known, iOS gives "Mozilla/5.0 (iOS ; )".
  getUserAgent: () => `Mozilla/5.0 (${device.getSystemName()} ${device.getSystemVersion()}; ${device.getModel()})`,
  getBuildNumber: () => Application.nativeBuildVersion ?? '0',
  getTimezone: () => Intl.DateTimeFormat().resolvedOptions().timeZone,
};
