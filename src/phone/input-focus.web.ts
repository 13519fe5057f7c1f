/*
 * Lends the keyboard focus to a view and puts off work until a mouse press is over.
 */
import type { InputFocus } from './input-focus';

let isPressed = false;
// Capturing on the window sees the press even if an element stops the event.
window.addEventListener('mousedown', () => (isPressed = true), true);
window.addEventListener('mouseup', () => (isPressed = false), true);

export const inputFocus: InputFocus = {
  outOfReach: { inert: true },

  borrow(view) {
    const lender = document.activeElement;
    if (!(view instanceof HTMLElement)) return undefined;
    const layer = view.parentElement;
    view.focus({ preventScroll: true });
    return () => {
      const holder = document.activeElement;
      // The body holds the focus when no element does, so that still counts as not having moved
      // on.
      const hasMovedOn = holder !== document.body && !layer?.contains(holder);
      if (!hasMovedOn && lender instanceof HTMLElement) lender.focus({ preventScroll: true });
    };
  },

  afterPress(callback) {
    // The click follows in the same task as the release of the button.
    if (isPressed) window.addEventListener('mouseup', () => setTimeout(callback), { capture: true, once: true });
    else callback();
  },
};
