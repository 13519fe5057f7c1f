import type { ID } from '#/core/records/id';
import { STORED_KEYS } from '#/core/stored-keys';
import { safeJSONParse } from '#/core/utils/json';
import { get } from '#/core/utils/records';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';

const ANSWERED_PROMPT_KEYS = [
  STORED_KEYS.suppressedConfirmVisitModal,
  STORED_KEYS.suppressedAlertVisitModal,
  STORED_KEYS.joinedCall,
  STORED_KEYS.pictureVisit,
];

export interface SavedSession {
  masterUserID?: ID | null;
  /** Where the next start goes on. */
  practiceHandle?: string;
}

/** Notes on the device whose session is open, until `clearLocalStorage`. */
export function saveSession(session: SavedSession): Promise<void> {
  return storage.setItem(STORED_KEYS.session, JSON.stringify(session)).catch(() => {});
}

export async function readSavedSession(): Promise<SavedSession | undefined> {
  const record = safeJSONParse(await storage.getItem(STORED_KEYS.session).catch(() => null));
  if (!record) return undefined;
  return { masterUserID: get<ID>(record, 'masterUserID'), practiceHandle: get<string>(record, 'practiceHandle') };
}

export async function getStoredToken(): Promise<string | null> {
  return secureStorage.getItem(STORED_KEYS.sessionToken).catch(() => null);
}

/** Removes what the device keeps of a session. One key that can't be removed spares no other. */
export async function clearLocalStorage(): Promise<void> {
  const keys = [STORED_KEYS.session, STORED_KEYS.testModeHidden, ...ANSWERED_PROMPT_KEYS];
  await Promise.allSettled([
    secureStorage.removeItem(STORED_KEYS.sessionToken),
    ...keys.map((key) => storage.removeItem(key)),
    storage.setItem(STORED_KEYS.showFunFacts, 'true'),
  ]);
}
