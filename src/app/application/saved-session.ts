import { STORED_KEYS } from '#/core/stored-keys';
import { secureStorage } from '#/phone/secure-storage';
import { storage } from '#/phone/storage';
import type { ID } from '#/store/records/id';

const SESSION_KEYS = [
  STORED_KEYS.session,
  STORED_KEYS.testModeHidden,
  STORED_KEYS.suppressedConfirmVisitModal,
  STORED_KEYS.suppressedAlertVisitModal,
];

/** Notes on the device that a session is open, until `clearLocalStorage`. */
export function saveSession(record: { currentPracticeID: ID | null | undefined }): Promise<void> {
  return storage.setItem(STORED_KEYS.session, JSON.stringify(record)).catch(() => {});
}

export async function hasSavedSession(): Promise<boolean> {
  return Boolean(await storage.getItem(STORED_KEYS.session).catch(() => null));
}

/** Removes what the device keeps of a session. One key that can't be removed spares no other. */
export async function clearLocalStorage(): Promise<void> {
  await Promise.allSettled([
    secureStorage.removeItem(STORED_KEYS.sessionToken),
    ...SESSION_KEYS.map((key) => storage.removeItem(key)),
    storage.setItem(STORED_KEYS.showFunFacts, 'true'),
  ]);
}
