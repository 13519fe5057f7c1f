/*
 * Holds a call open while mounted and replaces it when the credentials change; new event handlers
 * reach the running call through the ref instead.
 */
import { useLayoutEffect } from 'react';
import { useLatest } from '../use-latest';
import type { SessionProps } from '../video-types';
import { Call } from './call';

export function Session({ sessionId, token, eventHandlers }: SessionProps): null {
  const handlers = useLatest(eventHandlers);
  useLayoutEffect(() => {
    const call = new Call(sessionId, token, () => handlers.current);
    return () => call.close('clientDisconnected');
  }, [sessionId, token, handlers]);
  return null;
}
