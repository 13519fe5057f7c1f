import type { StyleValue } from '#/framework/theme/style';

/** What a child of `NavigationButtons` may say about its own place. */
export interface PlacementProps {
  /** The gap before it, in place of the computed one. */
  spacing?: number;
  /** In a row: takes a line of its own. */
  forceNewLine?: boolean;
  buttonContainerStyle?: StyleValue;
}
