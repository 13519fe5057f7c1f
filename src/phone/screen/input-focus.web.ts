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

function afterPress(callback: () => void): void {
  if (isPressed) waiting.push(callback);
  else callback();
}

const STEPS: Record<string, number | undefined> = { ArrowDown: 1, ArrowUp: -1 };

type FieldKeyEvent = KeyboardEvent & { currentTarget: HTMLElement };

function moveToChoice(event: FieldKeyEvent): void {
  const step = STEPS[event.key];
  // In a text of several lines they move the caret.
  if (!step || event.target instanceof HTMLTextAreaElement) return;
  const stops = [...event.currentTarget.querySelectorAll<HTMLElement>('*')].filter(({ tabIndex }) => tabIndex >= 0);
  const next = stops[stops.findIndex((stop) => stop === document.activeElement) + step];
  if (!next) return;
  // Or the page would scroll, and the input's caret jump.
  event.preventDefault();
  next.focus();
}

function refuseChoice(event: FieldKeyEvent): void {
  const isOnChoice = !(event.target instanceof HTMLInputElement);
  if (isOnChoice && (event.key === 'Enter' || event.key === ' ')) {
    event.preventDefault();
    event.stopPropagation();
  }
}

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

  afterPress,

  unlessInside(view, callback) {
    const isInside = () => view instanceof HTMLElement && view.contains(document.activeElement);
    // The focus arrives after the event that tells of its leaving.
    afterPress(() => setTimeout(() => isInside() || callback()));
  },

  // On the way down, since text inputs keep their keys to themselves.
  choiceKeys: (areCurrent): object => ({ onKeyDownCapture: areCurrent ? moveToChoice : refuseChoice }),

  watchKeys: (onChange): object => ({
    // A press focuses a control too, but shows no frame around it.
    onFocus: ({ target }: { target: Element }) => onChange(target.matches(':focus-visible')),
    onBlur: () => onChange(false),
  }),
};
