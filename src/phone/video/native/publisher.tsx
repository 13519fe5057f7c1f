import { OTPublisher, type OTPublisherEventHandlers, type Stream } from 'opentok-react-native';
import { useCallback, useLayoutEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLatest } from '../use-latest';
import { CAMERA_UNAVAILABLE, type DisconnectReason, type PublisherProps } from '../video-types';
import { SDKContext, toError, toStream } from './sdk';
import { hasCompany, listenToCompany } from './session-adapter';

const CAMERA = {
  audioFallback: { subscriber: true },
  audioTrack: true,
  videoTrack: true,
  frameRate: 30,
  name: '',
  videoSource: 'camera',
} as const;

/** The SDK's names for a camera that another program holds, or that fails. */
const CAMERA_FAULT = /camera|capture/i;

export function Publisher({ sessionId, properties, eventHandlers, style }: PublisherProps) {
  const handlers = useLatest(eventHandlers);
  const isPublishing = useRef(false);
  const context = useMemo(() => ({ sessionId }), [sessionId]);

  // The SDK previews only what it sends, so a withheld picture shows until somebody is there to receive it.
  const { withholdVideo, ...wanted } = properties;
  const isInCompany = useSyncExternalStore(listenToCompany, () => hasCompany(sessionId));
  const publishVideo = wanted.publishVideo && !(withholdVideo && isInCompany);

  const end = useCallback(
    (reason: DisconnectReason) => {
      if (!isPublishing.current) return;
      isPublishing.current = false;
      handlers.current.streamDestroyed({ reason });
    },
    [handlers],
  );
  // Runs before the SDK's view unmounts, whose own report of the end is then ignored.
  useLayoutEffect(() => () => end('clientDisconnected'), [end]);

  const sdkHandlers: OTPublisherEventHandlers = {
    audioLevel: ({ audioLevel }) => handlers.current.audioLevel(audioLevel),
    audioNetworkStats: (stats) => handlers.current.audioNetworkStats(stats),
    videoNetworkStats: (stats) => handlers.current.videoNetworkStats(stats),
    error: (error) => {
      const { code, message } = toError(error);
      handlers.current.error({ code: CAMERA_FAULT.test(code) ? CAMERA_UNAVAILABLE : code, message });
    },
    streamCreated: (stream) => {
      isPublishing.current = true;
      // The SDK's type names the id alone, but the whole stream comes.
      handlers.current.streamCreated(toStream(stream as Stream));
    },
    streamDestroyed: () => end('networkDisconnected'),
  };

  return (
    <View style={style}>
      <SDKContext value={context}>
        <OTPublisher
          properties={{ ...CAMERA, ...wanted, publishVideo }}
          eventHandlers={sdkHandlers}
          style={StyleSheet.absoluteFill}
        />
      </SDKContext>
    </View>
  );
}
