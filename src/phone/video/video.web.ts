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
  async requestMediaAccess() {
    try {
      const media = await navigator.mediaDevices.getUserMedia({ audio: true, video: true });
      for (const track of media.getTracks()) track.stop();
    } catch (error) {
      throw error instanceof DOMException && error.name === 'NotAllowedError' ? mediaAccessDenied() : error;
    }
  },
};
