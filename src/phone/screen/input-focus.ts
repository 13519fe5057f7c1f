import type { View, ViewProps } from 'react-native';

export interface InputFocus {
  /** For a view that something covers: neither a screen reader nor a keyboard's Tab key then gets into it. */
  outOfReach: ViewProps & { inert?: boolean };
  /** Moves the focus to a view that covers the screen. The returned function gives it back. */
  borrow: (view: View | null) => (() => void) | undefined;
  /** Moves the focus to a page that has taken another's place, unless it went on by itself. */
  enter: (page: View | null) => void;
  /**
   * Calls back once the press that is going on has done its work, or at once when there is none.
   * A browser takes the focus from an input when a press begins, a phone only when it ends.
   */
  afterPress: (callback: () => void) => void;
}

export const inputFocus: InputFocus = {
  outOfReach: { 'aria-hidden': true },
  // A phone's screen reader moves on by itself when the view that it is on gets hidden.
  borrow: () => undefined,
  enter: () => {},
  afterPress: (callback) => callback(),
};
