/*
 * Shows a media stream in a video element that fills its parent, mirrored on request.
 */
import { type CSSProperties, useEffect, useRef } from 'react';

const FILL: CSSProperties = { position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' };
const MIRRORED: CSSProperties = { ...FILL, transform: 'scaleX(-1)' };

interface PictureProps {
  media: MediaStream;
  testID: string;
  /** The data of the connection that sends the picture. */
  connection?: string;
  mirrored?: boolean;
}

export function Picture({ media, testID, connection, mirrored }: PictureProps) {
  const element = useRef<HTMLVideoElement>(null);
  // `srcObject` takes an object, not an attribute's text, so it is set on the element itself.
  useEffect(() => {
    if (element.current) element.current.srcObject = media;
  }, [media]);

  const style = mirrored ? MIRRORED : FILL;
  // Muted, because `IncomingStream` plays the received sound and nobody should hear their own.
  return (
    <video ref={element} data-testid={testID} data-connection={connection} style={style} autoPlay muted playsInline />
  );
}
