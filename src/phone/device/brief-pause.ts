import { nextTick } from '#/framework/component/next-tick';
import { appState } from './app-state';

/** What ends each pause that is under way. */
const endings = new Set<() => void>();
let isListening = false;

function listen(): void {
  if (isListening) return;
  isListening = true;
  appState.subscribe((isActive) => {
    if (!isActive) for (const end of Array.from(endings)) end();
  });
}

/**
 * Runs the work after a pause that only spares the screen or gathers a burst, unless the returned function is called
 * first. A phone fires no timer while the app is away from the front: there the pause is over at once, or what was
 * confirmed would happen when somebody opens the app again, perhaps hours later.
 */
export function pauseBriefly(work: () => void, milliseconds: number): () => void {
  listen();
  const cancel = () => {
    clearTimeout(timer);
    endings.delete(end);
  };
  const end = () => {
    cancel();
    work();
  };
  const timer = setTimeout(end, milliseconds);
  endings.add(end);
  if (appState.isAway()) void nextTick(() => endings.has(end) && end());
  return cancel;
}
