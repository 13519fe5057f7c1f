import { nextTick } from './next-tick';

interface Drawable {
  requestRedraw(): void;
  noteOutsideRead(): void;
}

const postponed = new Set<Drawable>();
const held = new Set<Drawable>();
let drawing: Drawable | undefined;

/** The component whose hooks or `render` React is running now. */
export function getDrawing(): Drawable | undefined {
  return drawing;
}

export function setDrawing(component: Drawable | undefined) {
  drawing = component;
}

/** Told by whatever components are refreshed after, when it is read. */
export function noteOutsideRead() {
  drawing?.noteOutsideRead();
}

/** React takes no request while it draws, so one made then waits for the commit. */
export function postponeRedraw(component: Drawable) {
  // The tick covers a drawing that React throws away without a commit.
  if (postponed.size === 0) void nextTick(flushPostponedRedraws);
  postponed.add(component);
}

export function flushPostponedRedraws() {
  requestAll(postponed);
}

export function holdRedraw(component: Drawable) {
  held.add(component);
}

/** Delivers every redraw held back while updates were frozen. Whoever ends a freeze calls this. */
export function releaseFrozenUpdates() {
  requestAll(held);
}

export function forgetRedraws(component: Drawable) {
  postponed.delete(component);
  held.delete(component);
}

function requestAll(components: Set<Drawable>) {
  if (components.size === 0) return;
  const due = [...components];
  components.clear();
  for (const component of due) component.requestRedraw();
}
