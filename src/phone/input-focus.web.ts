import type { InputFocus } from './input-focus';

export const inputFocus: InputFocus = {
  outOfReach: { inert: true },

  borrow(view) {
    const lender = document.activeElement;
    if (!(view instanceof HTMLElement)) return undefined;
    const layer = view.parentElement;
    view.focus({ preventScroll: true });
    return () => {
      const holder = document.activeElement;
      const hasMovedOn = holder !== document.body && !layer?.contains(holder);
      if (!hasMovedOn && lender instanceof HTMLElement) lender.focus({ preventScroll: true });
    };
  },
};
