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
  /** As `afterPress`, unless the focus that has just left a part of the view went on to another part of it. */
  unlessInside: (view: View | null, callback: () => void) => void;
  /**
   * For the view around an input and the choices that it unfolds: the arrow keys lead from one to the next. While the
   * choices are still those of an earlier text, no key chooses any: "ann", Down and Enter would take whom "a" has found.
   */
  choiceKeys: (areCurrent: boolean) => ViewProps;
  /** For a view around controls: tells when a keyboard has led to one of them, and when it leaves again. */
  watchKeys: (onChange: (isInside: boolean) => void) => ViewProps;
}

export const inputFocus: InputFocus = {
  outOfReach: { 'aria-hidden': true },
  // A phone's screen reader moves on by itself when the view that it is on gets hidden.
  borrow: () => undefined,
  enter: () => {},
  afterPress: (callback) => callback(),
  // Only inputs take the focus there.
  unlessInside: (_view, callback) => callback(),
  choiceKeys: () => ({}),
  watchKeys: () => ({}),
};
