import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, Platform } from 'react-native';

const SLIDE_DURATION = 120;

/** Glides to its offset whenever that changes. */
export function SlidingKnob({ offset, children }: { offset: number; children: ReactNode }) {
  const [translateX] = useState(() => new Animated.Value(offset));
  const lastOffset = useRef(offset);

  useEffect(() => {
    if (lastOffset.current === offset) return undefined;
    lastOffset.current = offset;
    const useNativeDriver = Platform.OS !== 'web';
    const slide = Animated.timing(translateX, { toValue: offset, duration: SLIDE_DURATION, useNativeDriver });
    slide.start();
    return () => slide.stop();
  }, [translateX, offset]);

  return <Animated.View style={{ alignSelf: 'flex-start', transform: [{ translateX }] }}>{children}</Animated.View>;
}
