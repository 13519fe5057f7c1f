import type { ID } from '#/core/records/id';
import { STORED_KEYS } from '#/core/stored-keys';
import { mediaPicker } from '#/phone/files/media-picker';
import type { PickedPicture } from '#/phone/files/media-picker-types';
import { storage } from '#/phone/storage/storage';

// Android may end the app while the camera is open. The picture is then found again, but not what it was for.

/** Notes for which visit a picture is being taken; without one, that none is. */
export async function notePictureVisit(visitID?: ID): Promise<void> {
  const { pictureVisit } = STORED_KEYS;
  await (visitID === undefined
    ? storage.removeItem(pictureVisit)
    : storage.setItem(pictureVisit, `${visitID} ${Date.now()}`)
  ).catch(() => {});
}

/** Since when a picture was being taken for this visit, if the app was ended meanwhile. */
async function getTimeOfLostPicture(visitID: ID): Promise<number | undefined> {
  const note = await storage.getItem(STORED_KEYS.pictureVisit).catch(() => null);
  const [id, time] = note?.split(' ') ?? [];
  return id === String(visitID) ? Number(time) : undefined;
}

export async function hasLostPicture(visitID: ID): Promise<boolean> {
  return (await getTimeOfLostPicture(visitID)) !== undefined;
}

export async function takeLostPicture(visitID: ID): Promise<PickedPicture | undefined> {
  const since = await getTimeOfLostPicture(visitID);
  if (since === undefined) return undefined;
  await notePictureVisit();
  return mediaPicker.findLostPicture(since);
}
