import { type Connection, OTPublisher, type Stream } from 'opentok-react-native';
import { createContext } from 'react';
import { type CodegenTypes, type TurboModule, TurboModuleRegistry } from 'react-native';
import type { VideoConnection, VideoError, VideoStream } from '../video-types';

interface NativeModule extends TurboModule {
  onSessionDisconnected: CodegenTypes.EventEmitter<{ sessionId: string }>;
  onSessionError: CodegenTypes.EventEmitter<VideoError & { sessionId?: string }>;
  onStreamPropertyChanged: CodegenTypes.EventEmitter<{ stream: Stream; changedProperty: string }>;
}

/** For what the SDK's components leave undone. On Android they drop every event that names no session. */
export const nativeModule = () => TurboModuleRegistry.getEnforcing<NativeModule>('OpentokReactNative');

/** The SDK's views find their session in this context. Ours stand outside the session component, so they provide it. */
export const SDKContext = OTPublisher.contextType ?? createContext({});

export function toConnection({ connectionId, data }: Connection): VideoConnection {
  return { id: connectionId, data: data ?? '' };
}

export function toStream(stream: Stream): VideoStream {
  const { streamId, hasAudio, hasVideo, videoType } = stream;
  // The time comes as text in the system's own format, which the script engine may not read.
  const creationTime = Date.parse(stream.creationTime) || Date.now();
  return { streamId, hasAudio, hasVideo, videoType, creationTime, connection: toConnection(stream.connection) };
}

export function toError(error: unknown): VideoError {
  const fields: Partial<VideoError> & { error?: unknown } = typeof error === 'object' && error ? error : {};
  if (fields.error) return toError(fields.error);
  return { code: fields.code ?? 'unknown', message: fields.message ?? 'Unknown video error' };
}
