import { storage } from '#/phone/storage/storage';
import type { ID } from './records/id';
import { STORED_KEYS } from './stored-keys';
import { safeJSONParse } from './utils/json';

const MODAL_KEYS = {
  AlertVisitModal: STORED_KEYS.suppressedAlertVisitModal,
  ConfirmVisitModal: STORED_KEYS.suppressedConfirmVisitModal,
};

export type SuppressibleModal = keyof typeof MODAL_KEYS;

/** Each write reads the list first, so writes take turns. */
let lastWrite: Promise<unknown> = Promise.resolve();

async function readVisitIDs(modal: SuppressibleModal): Promise<string[]> {
  const ids = safeJSONParse(await storage.getItem(MODAL_KEYS[modal]));
  return Array.isArray(ids) ? ids.map(String) : [];
}

/** Remembers on the device, until sign-out, that this visit's modal was dismissed. */
export function suppressModal(visitID: ID, modal: SuppressibleModal): Promise<void> {
  const write = lastWrite.then(async () => {
    const ids = new Set(await readVisitIDs(modal)).add(String(visitID));
    await storage.setItem(MODAL_KEYS[modal], JSON.stringify([...ids]));
  });
  lastWrite = write.catch(() => undefined);
  return write;
}

export async function isModalSuppressed(visitID: ID, modal: SuppressibleModal): Promise<boolean> {
  await lastWrite;
  return (await readVisitIDs(modal)).includes(String(visitID));
}
