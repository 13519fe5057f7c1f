/*
 * Lends the methods of a real video session manager to an object that isn't a component. A
 * component class with the manager mixed in is instantiated directly, outside React, and a chosen
 * set of its methods is handed out.
 */
import { componentFactory } from '#/component/component-factory';
import type { VideoServices } from '#/component/video-services';
import { VideoSessionManager } from '#/features/video/video-session-manager/video-session-manager';
import type { DataStore } from '#/store/data-store';

const VideoHost = componentFactory(
  'VideoHost',
  ({ Parent }) =>
    class VideoHost extends Parent {
      /**
       * Does nothing, so logging by the host leaves no trace in a test.
       */
      override logEvent(): void {}
    },
  { mixins: [VideoSessionManager] },
).getComponentClass();

/** The real video session manager, for an application that is no component. */
export function createVideoServices(store: DataStore): VideoServices {
  // All the functions below come from this one instance, so `on`, `off` and `emit` deal with the
  // same listeners. It has no props, and its context holds just the given store.
  const host = new VideoHost({}, { store });
  return {
    emit: host.emit,
    on: host.on,
    off: host.off,
    videoSessionManagerGetVideoSessionByVisit: host.videoSessionManagerGetVideoSessionByVisit,
    videoSessionManagerGetStreams: host.videoSessionManagerGetStreams,
    videoSessionManagerGetSIPStreams: host.videoSessionManagerGetSIPStreams,
    videoSessionManagerGetStream: host.videoSessionManagerGetStream,
    videoSessionManagerGetStreamForUser: host.videoSessionManagerGetStreamForUser,
    videoSessionManagerGetTalkingStream: host.videoSessionManagerGetTalkingStream,
    videoSessionManagerSendSignal: host.videoSessionManagerSendSignal,
  };
}
