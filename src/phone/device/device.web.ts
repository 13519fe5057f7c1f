import type { Device } from './device';

const DEVICE_ID_KEY = '_ombrixDeviceID';

/** A browser has no id of its own, so one is made up and kept; without storage it lasts until the next load. */
function loadUniqueID(): string {
  const fresh = crypto.getRandomValues(new Uint32Array(4)).join('');
  try {
    const id = localStorage.getItem(DEVICE_ID_KEY) ?? fresh;
    localStorage.setItem(DEVICE_ID_KEY, id);
    return id;
  } catch {
    return fresh;
  }
}

let uniqueID: string | undefined;

export const device: Device = {
  getUniqueID: async () => (uniqueID ??= loadUniqueID()),
  getSystemName: () => 'Web',
  getSystemVersion: () => '',
  getModel: () => 'Browser',
  getUserAgent: () => navigator.userAgent,
  getBuildNumber: () => '0',
  getTimezone: () => Intl.DateTimeFormat().resolvedOptions().timeZone,
};
