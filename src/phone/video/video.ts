import { getRecordingPermissionsAsync } from 'expo-audio';
import { getCameraPermissionsAsync } from 'expo-image-picker';
import { permissions } from '../device/permissions';
import { Publisher } from './native/publisher';
import { Session } from './native/session';
import { Subscriber } from './native/subscriber';
import { subscriptions } from './subscriptions';
import { mediaAccessDenied, type Video } from './video-types';

export const video: Video = {
  Session,
  Publisher,
  Subscriber,
  subscribeToStream: subscriptions.add,
  removeSubscriber: subscriptions.remove,
  coversAppWithQuestion: true,
  async requestMediaAccess() {
    const { all } = await permissions.requestPermissions(['camera', 'microphone']);
    if (!all) throw mediaAccessDenied();
  },
  async hasMediaAccess() {
    const answers = await Promise.all([getCameraPermissionsAsync(), getRecordingPermissionsAsync()]);
    return answers.every(({ granted }) => granted);
  },
};
