import type { ID } from '#/core/records/id';
import { STORED_KEYS } from '#/core/stored-keys';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';

const SESSION_KEYS = [STORED_KEYS.session, STORED_KEYS.testModeHidden];
const ANSWERED_PROMPT_KEYS = [
  STORED_KEYS.suppressedConfirmVisitModal,
  STORED_KEYS.suppressedAlertVisitModal,
  STORED_KEYS.joinedCall,
  STORED_KEYS.pictureVisit,
];

/** Notes on the device that a session is open, until `clearLocalStorage`. */
export function saveSession(record: { currentPracticeID: ID | null | undefined }): Promise<void> {
  return storage.setItem(STORED_KEYS.session, JSON.stringify(record)).catch(() => {});
}

export async function hasSavedSession(): Promise<boolean> {
  return Boolean(await storage.getItem(STORED_KEYS.session).catch(() => null));
}

export async function getStoredToken(): Promise<string | null> {
  return secureStorage.getItem(STORED_KEYS.sessionToken).catch(() => null);
}

/**
 * Removes what the device keeps of a session. One key that can't be removed spares no other.
 * A restart takes the same session up again: should it be broken off, the next start still needs the token.
 */
export async function clearLocalStorage({ isRestart = false } = {}): Promise<void> {
  const keys = isRestart ? SESSION_KEYS : [...SESSION_KEYS, ...ANSWERED_PROMPT_KEYS];
  await Promise.allSettled([
    !isRestart && secureStorage.removeItem(STORED_KEYS.sessionToken),
    ...keys.map((key) => storage.removeItem(key)),
    storage.setItem(STORED_KEYS.showFunFacts, 'true'),
  ]);
}
