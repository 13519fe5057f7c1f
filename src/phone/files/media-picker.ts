import { launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import type { MediaPicker } from './media-picker-types';

export const mediaPicker: MediaPicker = {
  async pickPicture(source) {
    const { assets } = await (source === 'camera' ? launchCameraAsync() : launchImageLibraryAsync());
    const [picture] = assets ?? [];
    if (!picture) return undefined;
    const { uri } = picture;
    const name = picture.fileName || uri.slice(uri.lastIndexOf('/') + 1);
    return { uri, type: picture.mimeType ?? 'image/jpeg', name, fileName: name };
  },
};
