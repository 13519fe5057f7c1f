import type { InputFocus } from './input-focus';

let isPressed = false;
const waiting: (() => void)[] = [];

function endPress(): void {
  isPressed = false;
  // The click follows in the same task as the release of the button.
  for (const callback of waiting.splice(0)) setTimeout(callback);
}

window.addEventListener(
  'mousedown',
  ({ button }) => {
    // The others press nothing, and a menu that they open can swallow their release.
    if (button === 0) isPressed = true;
  },
  true,
);
window.addEventListener('mouseup', endPress, true);
// Comes in place of the release when the press has dragged something.
window.addEventListener('dragend', endPress, true);

export const inputFocus: InputFocus = {
  outOfReach: { inert: true },

  borrow(view) {
    const lender = document.activeElement;
    if (!(view instanceof HTMLElement)) return undefined;
    const layer = view.parentElement;
    view.focus({ preventScroll: true });
    const giveBack = () => {
      const holder = document.activeElement;
      const hasMovedOn = holder !== document.body && !layer?.contains(holder);
      if (!hasMovedOn && lender instanceof HTMLElement) lender.focus({ preventScroll: true });
    };
    // React ends each drawing by giving the focus to whoever held it before, if that is still there.
    return () => queueMicrotask(giveBack);
  },

  enter(page) {
    if (page instanceof HTMLElement && !page.contains(document.activeElement)) page.focus({ preventScroll: true });
  },

  afterPress(callback) {
    if (isPressed) waiting.push(callback);
    else callback();
  },
};
