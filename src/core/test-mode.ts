import { storage } from '#/phone/storage/storage';
import { STORED_KEYS } from './stored-keys';

/** Whether the frame that marks a test account was put away on this device. */
export async function isTestModeHidden(): Promise<boolean> {
  return (await storage.getItem(STORED_KEYS.testModeHidden)) === 'true';
}

/** From the next start on. */
export async function showTestModeAgain(): Promise<void> {
  await storage.removeItem(STORED_KEYS.testModeHidden).catch(() => {});
}
