import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { Animated, type EasingFunction, Platform, View } from 'react-native';
import type { Style } from '#/framework/theme/style';

interface FloatingCaptionProps {
  minimized: boolean;
  /** Of the small caption: its size as a share of the large one's, and how far above that it stands. */
  scale: number;
  rise: number;
  duration: number;
  easing: EasingFunction;
  style: Style;
  children: ReactNode;
}

/** Holds a caption large in the input line, or small above it. Screen readers get its words from the input. */
export function FloatingCaption({ minimized, scale, rise, duration, easing, style, children }: FloatingCaptionProps) {
  const target = minimized ? 0 : 1;
  const [size] = useState(() => new Animated.Value(target));
  const lastTarget = useRef(target);

  useEffect(() => {
    if (lastTarget.current === target) return;
    lastTarget.current = target;
    if (duration === 0) size.setValue(target);
    else Animated.timing(size, { toValue: target, duration, easing, useNativeDriver: Platform.OS !== 'web' }).start();
  }, [size, target, duration, easing]);
  useEffect(() => () => size.stopAnimation(), [size]);

  const motion = useMemo(() => {
    const between = (small: number, large: number) =>
      size.interpolate({ inputRange: [0, 1], outputRange: [small, large] });
    return {
      // The small caption is laid out wider, so that it still has the whole line once it has shrunk.
      width: `${minimized ? 100 / scale : 100}%` as const,
      transformOrigin: 'left top',
      transform: [{ translateY: between(-rise, 0) }, { scale: between(scale, 1) }],
    };
  }, [size, minimized, scale, rise]);

  return (
    <View style={style} aria-hidden>
      <Animated.View style={motion}>{children}</Animated.View>
    </View>
  );
}
