import type { StyleValue } from '#/framework/theme/style';

/** What a child of `NavigationButtons` may say about its own place among the others. */
export interface PlacementProps {
  /** The gap before it, in place of the computed one. */
  spacing?: number;
  /** A way out, or an errand beside what the person came for: never the solid button. */
  isAside?: boolean;
  /** In a row: takes a line of its own. */
  forceNewLine?: boolean;
  buttonContainerStyle?: StyleValue;
}
