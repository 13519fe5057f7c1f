import type { ID } from '#/core/records/id';
import { STORED_KEYS } from '#/core/stored-keys';
import { mediaPicker } from '#/phone/files/media-picker';
import type { PickedPicture } from '#/phone/files/media-picker-types';
import { storage } from '#/phone/storage/storage';

// Android may end the app while the camera is open. The picture waits for the next start, but not what it was for.

/** Notes for which visit a picture is being taken; without one, that none is. */
export async function notePictureVisit(visitID?: ID): Promise<void> {
  const { pictureVisit } = STORED_KEYS;
  await (visitID === undefined
    ? storage.removeItem(pictureVisit)
    : storage.setItem(pictureVisit, String(visitID))
  ).catch(() => {});
}

/** Whether the app was ended while a picture was being taken for this visit. */
export async function hasLostPicture(visitID: ID): Promise<boolean> {
  return (await storage.getItem(STORED_KEYS.pictureVisit).catch(() => null)) === String(visitID);
}

export async function takeLostPicture(visitID: ID): Promise<PickedPicture | undefined> {
  if (!(await hasLostPicture(visitID))) return undefined;
  await notePictureVisit();
  return mediaPicker.takeLostPicture();
}
