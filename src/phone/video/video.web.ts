import { Publisher } from './browser/publisher';
import { Session } from './browser/session';
import { Subscriber } from './browser/subscriber';
import { subscriptions } from './subscriptions';
import { mediaAccessDenied, type Video } from './video-types';

export const video: Video = {
  Session,
  Publisher,
  Subscriber,
  subscribeToStream: subscriptions.add,
  removeSubscriber: subscriptions.remove,
  coversAppWithQuestion: false,
  async requestMediaAccess() {
    const { mediaDevices } = navigator;
    const isRefused = (error: unknown) => error instanceof DOMException && error.name === 'NotAllowedError';
    const media = await mediaDevices
      .getUserMedia({ audio: true, video: true })
      // Another program may hold the camera.
      .catch((error: unknown) => (isRefused(error) ? undefined : mediaDevices.getUserMedia({ audio: true })))
      .catch(() => undefined);
    if (!media) throw mediaAccessDenied();
    for (const track of media.getTracks()) track.stop();
  },
  async hasMediaAccess() {
    const names = ['camera', 'microphone'] as const;
    // Some browsers don't tell.
    const answers = await Promise.all(names.map((name) => navigator.permissions.query({ name }))).catch(() => []);
    return answers.length > 0 && answers.every(({ state }) => state === 'granted');
  },
};
