import { OTPublisher, type OTPublisherEventHandlers, type Stream } from 'opentok-react-native';
import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLatest } from '../use-latest';
import type { DisconnectReason, PublisherProps } from '../video-types';
import { SDKContext, toError, toStream } from './sdk';
import { reasonOfEnd } from './session-adapter';

const CAMERA = {
  audioFallback: { subscriber: true },
  audioTrack: true,
  videoTrack: true,
  frameRate: 30,
  name: '',
  videoSource: 'camera',
} as const;

export function Publisher({ sessionId, properties, eventHandlers, style }: PublisherProps) {
  const handlers = useLatest(eventHandlers);
  const isPublishing = useRef(false);
  const context = useMemo(() => ({ sessionId }), [sessionId]);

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
          properties={{ ...CAMERA, ...properties }}
          eventHandlers={sdkHandlers}
          style={StyleSheet.absoluteFill}
        />
      </SDKContext>
    </View>
  );
}
