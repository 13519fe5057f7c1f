/*
 * Publishes camera and microphone to the session's call while mounted, and shows the own picture.
 * One effect opens and closes the stream, the other passes later changes of the properties to it.
 * Without a call nothing is published.
 */
import { useLayoutEffect, useState } from 'react';
import { View } from 'react-native';
import { useLatest } from '../use-latest';
import type { PublisherProps } from '../video-types';
import { findCall } from './call';
import type { OutgoingStream } from './outgoing-stream';
import { Picture } from './picture';

export function Publisher(props: PublisherProps) {
  const latest = useLatest(props);
  const call = findCall(props.sessionId);
  const [outgoing, setOutgoing] = useState<OutgoingStream>();
  const { publishAudio, publishVideo, withholdVideo, cameraPosition } = props.properties;

  useLayoutEffect(() => {
    // Reads through `latest`, so that new properties or handlers don't reopen the devices.
    const stream = call?.publish(latest.current.properties, () => latest.current.eventHandlers);
    setOutgoing(stream);
    return () => stream?.close('clientDisconnected');
  }, [call, latest]);

  useLayoutEffect(() => {
    // Lists the values singly, so a new but equal `properties` object changes nothing.
    outgoing?.setProperties({ publishAudio, publishVideo, withholdVideo, cameraPosition });
  }, [outgoing, publishAudio, publishVideo, withholdVideo, cameraPosition]);

  return (
    <View style={props.style}>
      {outgoing && <Picture media={outgoing.media} testID="publisherVideo" mirrored={cameraPosition === 'front'} />}
    </View>
  );
}
