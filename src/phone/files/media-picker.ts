import {
  getPendingResultAsync,
  type ImagePickerAsset,
  launchCameraAsync,
  launchImageLibraryAsync,
} from 'expo-image-picker';
import type { MediaPicker, PickedPicture } from './media-picker-types';

function toPicture([picture]: ImagePickerAsset[]): PickedPicture | undefined {
  if (!picture) return undefined;
  const { uri } = picture;
  const name = picture.fileName || uri.slice(uri.lastIndexOf('/') + 1);
  return { uri, type: picture.mimeType ?? 'image/jpeg', name, fileName: name };
}

export const mediaPicker: MediaPicker = {
  async pickPicture(source) {
    const { assets } = await (source === 'camera' ? launchCameraAsync() : launchImageLibraryAsync());
    return toPicture(assets ?? []);
  },
  async takeLostPicture() {
    const result = await getPendingResultAsync();
    return toPicture((result && 'assets' in result && result.assets) || []);
  },
};
