import type { NativeScrollEvent } from 'react-native';

/** In heights of the view. */
export const END_THRESHOLD = 0.5;

/** Whether it is time to load more, for a scroll view that draws a paged list with everything else in it. */
export function isNearEnd({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent): boolean {
  const left = contentSize.height - layoutMeasurement.height - contentOffset.y;
  return left < layoutMeasurement.height * END_THRESHOLD;
}
