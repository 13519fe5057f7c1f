/*
 * Shows a stream through the SDK's subscriber view and hands its events on in the app's form.
 * Subscriber enters itself among the stream's views and mounts a receiver while it owns the
 * reception, or a silent one for the person's own stream. StreamReceiver also serves the session,
 * which uses it hidden to keep unclaimed streams audible.
 */
import { type OTSubscriberEventHandlers, OTSubscriberView } from 'opentok-react-native';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type Reception, subscriptions, useOwnedReception } from '../subscriptions';
import type { Handlers, SubscriberEvents, SubscriberProps, VideoStream } from '../video-types';
import { SDKContext, toError } from './sdk';
import { isOwnStream } from './session-adapter';

/** The SDK unsubscribes by stream id, and late: a view that took over at once would lose its own subscription. */
const HANDOVER_PAUSE = 200;
/**
 * Without sound, so that people don't hear themselves.
 */
const PICTURE_ALONE: Reception = { subscribeToAudio: false, subscribeToVideo: true, audioVolume: 0 };
/**
 * Still mounted, since the SDK receives only through a view, but it spans -10 to -9, left of its
 * parent's edge.
 */
const OUT_OF_SIGHT = { position: 'absolute', left: -10, width: 1, height: 1 } as const;

function toSDKHandlers(handlers: Handlers<SubscriberEvents>, stream: VideoStream): OTSubscriberEventHandlers {
  // Each event gets a fresh copy of the stream, though the connection inside it is shared.
  const about = () => ({ target: { stream: { ...stream } } });
  return {
    audioLevel: ({ audioLevel }) => handlers.audioLevel({ ...about(), audioLevel }),
    connected: () => handlers.connected(about()),
    disconnected: () => handlers.disconnected(about()),
    error: (error) => handlers.error({ ...about(), ...toError(error) }),
    videoDataReceived: () => handlers.videoDataReceived(about()),
    videoDisabled: ({ reason }) => handlers.videoDisabled({ ...about(), reason }),
    videoEnabled: ({ reason }) => handlers.videoEnabled({ ...about(), reason }),
    videoDisableWarning: () => handlers.videoDisableWarning(about()),
    videoDisableWarningLifted: () => handlers.videoDisableWarningLifted(about()),
  };
}

interface StreamReceiverProps extends Pick<SubscriberProps, 'sessionId' | 'stream' | 'hidden'> {
  reception: Reception;
  /**
   * Left out by the session's hidden receivers and the own picture, whose events then go to
   * nobody.
   */
  eventHandlers?: Handlers<SubscriberEvents>;
}

/** The one SDK view of a stream. */
export function StreamReceiver({ sessionId, stream, hidden, reception, eventHandlers }: StreamReceiverProps) {
  const [isFree, setFree] = useState(false);
  useEffect(() => {
    // Starts anew with every mounting, so a receiver that takes over a stream draws nothing for
    // its first 200 ms.
    const timer = setTimeout(() => setFree(true), HANDOVER_PAUSE);
    // A receiver that goes within the pause never subscribes.
    return () => clearTimeout(timer);
  }, []);
  if (!isFree) return null;

  // Hiding drops the picture alone: a reception with sound, picture and volume 100 becomes sound
  // at 100 without picture.
  const context = {
    sessionId,
    subscriberProperties: { ...reception, subscribeToVideo: reception.subscribeToVideo && !hidden },
    eventHandlers: eventHandlers ? toSDKHandlers(eventHandlers, stream) : {},
    style: hidden ? OUT_OF_SIGHT : StyleSheet.absoluteFill,
  };
  return (
    <SDKContext value={context}>
      <OTSubscriberView streamId={stream.streamId} />
    </SDKContext>
  );
}

export function Subscriber(props: SubscriberProps) {
  // Undefined in every view but the owner, which keeps a stream shown twice from getting two SDK
  // views.
  const reception = useOwnedReception(subscriptions, props);
  const { sessionId, stream, hidden } = props;
  // The own picture needs no subscription, only a connected session whose connection id matches
  // the stream's.
  const showsOwn = !hidden && isOwnStream(sessionId, stream);
  return (
    <View style={props.style}>
      {showsOwn && <StreamReceiver key={stream.streamId} {...{ sessionId, stream }} reception={PICTURE_ALONE} />}
      {reception && <StreamReceiver key={stream.streamId} {...props} reception={reception} />}
    </View>
  );
}
