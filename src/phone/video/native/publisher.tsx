import { OTPublisher, type OTPublisherEventHandlers, type Stream } from 'opentok-react-native';
import { type Component, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useLatest } from '../use-latest';
import type { DisconnectReason, PublisherProps } from '../video-types';
import { nativeModule, SDKContext, toError, toStream } from './sdk';
import { hasCompany, listenToCompany, reasonOfEnd } from './session-adapter';

const CAMERA = {
  audioFallback: { subscriber: true },
  audioTrack: true,
  videoTrack: true,
  frameRate: 30,
  name: '',
  videoSource: 'camera',
} as const;

/** Longer than a publication takes to begin. */
const PUBLISH_PATIENCE = 3000;

export function Publisher({ sessionId, properties, eventHandlers, style }: PublisherProps) {
  const handlers = useLatest(eventHandlers);
  const isPublishing = useRef(false);
  const context = useMemo(() => ({ sessionId }), [sessionId]);
  const sdkPublisher = useRef<Component<object, { publisherId?: string }> | null>(null);

  // The SDK previews only what it sends, so a withheld picture shows until somebody is there to receive it.
  const { withholdVideo, ...wanted } = properties;
  const isInCompany = useSyncExternalStore(listenToCompany, () => hasCompany(sessionId));
  const publishVideo = wanted.publishVideo && !(withholdVideo && isInCompany);

  // In a connected session the SDK asks Android to publish while its view is still mounting. Too early is ignored.
  useEffect(() => {
    if (Platform.OS !== 'android') return undefined;
    const timer = setTimeout(() => {
      const publisherId = sdkPublisher.current?.state.publisherId;
      if (publisherId && !isPublishing.current) nativeModule().publish(sessionId, publisherId);
    }, PUBLISH_PATIENCE);
    return () => clearTimeout(timer);
  }, [sessionId]);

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
    error: (error) => handlers.current.error(toError(error)),
    streamCreated: (stream) => {
      isPublishing.current = true;
      // The SDK's type names the id alone, but the whole stream comes.
      handlers.current.streamCreated(toStream(stream as Stream));
    },
    streamDestroyed: () => end(reasonOfEnd(sessionId)),
  };

  return (
    <View style={style}>
      <SDKContext value={context}>
        <OTPublisher
          ref={(publisher) => {
            sdkPublisher.current = publisher;
          }}
          properties={{ ...CAMERA, ...wanted, publishVideo }}
          eventHandlers={sdkHandlers}
          style={StyleSheet.absoluteFill}
        />
      </SDKContext>
    </View>
  );
}
