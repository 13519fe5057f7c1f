/*
 * Mounts the SDK's session once an earlier stay under the same id has ended, and wires it to an
 * adapter that translates its events. It also draws a hidden receiver for each subscribed stream
 * that no view has claimed.
 */
import { OTSession, type OTSessionSessionOptions } from 'opentok-react-native';
import { type Component, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { subscriptions, useSubscriptions } from '../subscriptions';
import { useLatest } from '../use-latest';
import type { SessionHandle, SessionProps } from '../video-types';
import { getEndingStay, SessionAdapter } from './session-adapter';
import { StreamReceiver } from './subscriber';

const OPTIONS: OTSessionSessionOptions = {
  connectionEventsSuppressed: false,
  androidOnTop: 'publisher',
  androidZOrder: 'mediaOverlay',
};

export function Session(props: SessionProps) {
  // Looked up once, at mounting. The adapter and the SDK's session belong to Stay, so neither
  // exists until this promise has resolved.
  const [earlierStay, setEarlierStay] = useState(() => getEndingStay(props.sessionId));
  // With void the effect returns undefined; React would take a returned promise for a clean-up
  // function.
  useEffect(() => void earlierStay?.then(() => setEarlierStay(undefined)), [earlierStay]);
  return earlierStay ? null : <Stay {...props} />;
}

function Stay({ apiKey, sessionId, token, eventHandlers }: SessionProps) {
  const handlers = useLatest(eventHandlers);
  const sdkSession = useRef<(Component & Partial<SessionHandle>) | null>(null);
  const [adapter] = useState(
    () =>
      new SessionAdapter(sessionId, () => handlers.current, {
        signal: (signal) => sdkSession.current?.signal?.(signal),
      }),
  );

  useLayoutEffect(() => {
    // Until open registers the adapter, its handlers are undefined and events go untold.
    adapter.open();
    return () => adapter.close('clientDisconnected');
  }, [adapter]);
  // The adapter's map of streams causes no drawing by itself; a change in the subscriptions does.
  useSubscriptions(subscriptions);

  return (
    <>
      <OTSession
        ref={(session) => {
          sdkSession.current = session;
        }}
        apiKey={apiKey}
        sessionId={sessionId}
        token={token}
        options={OPTIONS}
        eventHandlers={adapter.sdkHandlers}
      />
      {[...adapter.streams.values()].map((stream) => {
        // The SDK receives only through a view, so a stream that nothing shows gets a hidden one.
        const reception = subscriptions.receptionOf(stream.streamId);
        // Without a reception the stream isn't subscribed; with an owner, a Subscriber already
        // holds its SDK view.
        if (!reception || reception.owner) return null;
        return <StreamReceiver key={stream.streamId} {...{ sessionId, stream, reception }} hidden />;
      })}
    </>
  );
}
