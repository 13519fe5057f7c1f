import type { ReactElement } from 'react';
import type { Animated, ViewProps } from 'react-native';

export type TransitionState = 'entering' | 'entered' | 'leaving' | 'left';

export type AnimatedStyle = Animated.AnimatedProps<ViewProps>['style'];

/** What a transition group keeps for each child and hands to its callbacks. */
export interface TransitionChild<Props = unknown> {
  /** The element's key, else its position. */
  readonly id: string;
  /** As last given. */
  element: ReactElement<Props>;
  state: TransitionState;
  index: number;
  /** Runs from 0 (absent) to 1 (present). */
  readonly animation: Animated.Value;
  /** Set while an animation is unfinished. */
  animationStartTime?: number;
  /** The group. */
  readonly ref: { _getChildCount(): number };
}

/** Whether the child is arriving or there, as opposed to going or gone. */
export function isPresent({ state }: Pick<TransitionChild, 'state'>): boolean {
  return state === 'entering' || state === 'entered';
}
