import { type RefObject, useLayoutEffect, useRef } from 'react';

/** For what outlives a drawing, such as a connection, and must not start anew when a handler changes. */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
