import { storage } from '#/phone/storage/storage';
import { STORED_KEYS } from './stored-keys';
import { safeJSONParse, safeJSONStringify } from './utils/json';
import { isRecord, type PlainRecord } from './utils/records';

/** Keeps the developer session on the device, for the debug page. */
export function saveDebugData(data: object): Promise<void> {
  return storage.setItem(STORED_KEYS.developerSession, safeJSONStringify(data));
}

/** An empty record when nothing readable was saved. */
export async function getDebugData(): Promise<PlainRecord> {
  const data = safeJSONParse(await storage.getItem(STORED_KEYS.developerSession));
  return isRecord(data) ? data : {};
}
