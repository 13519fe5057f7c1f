import * as FileSystem from 'expo-file-system/legacy';
import { type ImagePickerAsset, launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import type { MediaPicker, PickedPicture } from './media-picker-types';

/** Where the camera leaves its picture for the picker, which forgets about it when the app is ended. */
const PICKER_FOLDER = `${FileSystem.cacheDirectory}ImagePicker/`;
const startTime = Date.now();

type PictureFile = Pick<ImagePickerAsset, 'uri' | 'fileName' | 'mimeType'>;

function toPicture({ uri, fileName, mimeType }: PictureFile): PickedPicture {
  const name = fileName || uri.slice(uri.lastIndexOf('/') + 1);
  return { uri, type: mimeType ?? 'image/jpeg', name, fileName: name };
}

export const mediaPicker: MediaPicker = {
  async pickPicture(source) {
    const { assets } = await (source === 'camera' ? launchCameraAsync() : launchImageLibraryAsync());
    const [picture] = assets ?? [];
    return picture && toPicture(picture);
  },
  async findLostPicture(since) {
    const names = await FileSystem.readDirectoryAsync(PICKER_FOLDER).catch(() => []);
    const files = await Promise.all(names.map((name) => FileSystem.getInfoAsync(PICKER_FOLDER + name)));
    const lost = files.find((file) => {
      // It is made as the camera opens, and stays empty if no picture is taken. What is newer was picked since.
      if (!file.exists || file.size === 0) return false;
      const time = file.modificationTime * 1000;
      return time >= since && time < startTime;
    });
    return lost && toPicture(lost);
  },
};
