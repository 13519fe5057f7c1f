import { readLaunchingLink } from '#/core/launching-link';
import { STORED_KEYS } from '#/core/stored-keys';
import { isTestModeHidden } from '#/core/test-mode';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';

/** What the device and the launching link tell the application. */
export interface StartValues {
  environment?: string;
  practiceHandle?: string;
  sessionToken?: string;
  intentURI?: string;
  hideTestMode?: boolean;
}

/** What is empty or can't be read counts as absent, so that the app starts in any case. */
async function read<Value>(reading: Promise<Value | null>): Promise<Value | undefined> {
  return (await reading.catch(() => null)) || undefined;
}

export async function readStartValues(): Promise<StartValues> {
  const [intentURI, environment, practiceHandle, sessionToken, hideTestMode] = await Promise.all([
    read(readLaunchingLink()),
    read(storage.getItem(STORED_KEYS.environmentOverride)),
    read(storage.getItem(STORED_KEYS.practiceOverride)),
    read(secureStorage.getItem(STORED_KEYS.sessionToken)),
    read(isTestModeHidden()),
  ]);
  return { intentURI, environment, practiceHandle, hideTestMode, sessionToken };
}
