/*
 * Draws a stream's picture: a received one in the view that owns its reception, or the person's
 * own, mirrored, straight from what the call sends.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import { subscriptions, useOwnedReception } from '../subscriptions';
import { useLatest } from '../use-latest';
import type { SubscriberProps } from '../video-types';
import { findCall } from './call';
import { Picture } from './picture';

export function Subscriber(props: SubscriberProps) {
  const { sessionId, stream, hidden, style } = props;
  const handlers = useLatest(props.eventHandlers);
  const reception = useOwnedReception(subscriptions, props);
  const call = findCall(sessionId);
  const incoming = reception && call?.incoming.get(stream.streamId);
  const own = call?.outgoing?.streamId === stream.streamId ? call.outgoing : undefined;

  // Doesn't depend on hidden, so a hidden view that still owns the reception goes on reporting
  // events without a picture.
  useEffect(() => incoming?.reportTo(() => handlers.current), [incoming, handlers]);

  return (
    <View style={style}>
      {incoming && !hidden && (
        <Picture media={incoming.picture} testID="subscriberVideo" connection={stream.connection.data} />
      )}
      {own && !hidden && <Picture media={own.media} testID="ownVideo" mirrored />}
    </View>
  );
}
