import { requestRecordingPermissionsAsync } from 'expo-audio';
import { requestCameraPermissionsAsync } from 'expo-image-picker';
import { requestForegroundPermissionsAsync } from 'expo-location';
import { createPermissions } from './permission-requests';

// Pictures come through the system's picker and files go to the app's own cache: neither needs a permission.
export const permissions = createPermissions({
  camera: async () => (await requestCameraPermissionsAsync()).granted,
  microphone: async () => (await requestRecordingPermissionsAsync()).granted,
  location: async () => (await requestForegroundPermissionsAsync()).granted,
});
