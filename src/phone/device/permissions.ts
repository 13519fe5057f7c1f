import { requestRecordingPermissionsAsync } from 'expo-audio';
import { requestCameraPermissionsAsync } from 'expo-image-picker';
import { requestForegroundPermissionsAsync } from 'expo-location';
import { PermissionsAndroid, Platform } from 'react-native';
import { createPermissions } from './permission-requests';

const ANDROID_12 = 31;

/** Without it a headset stays silent, but the call goes on: whatever the answer is, it will do. */
async function askForHeadsets(): Promise<void> {
  if (Platform.OS !== 'android' || Platform.Version < ANDROID_12) return;
  await PermissionsAndroid.requestMultiple([PermissionsAndroid.PERMISSIONS.BLUETOOTH_CONNECT]);
}

// Pictures come through the system's picker and files go to the app's own cache: neither needs a permission.
export const permissions = createPermissions({
  camera: async () => (await requestCameraPermissionsAsync()).granted,
  microphone: async () => {
    const { granted } = await requestRecordingPermissionsAsync();
    if (granted) await askForHeadsets();
    return granted;
  },
  location: async () => (await requestForegroundPermissionsAsync()).granted,
});
