import type { BackButton } from './back-button';

const listeners: (() => boolean)[] = [];
let isWatching = false;

function onHistoryMove({ state }: PopStateEvent): void {
  if (!state?.isBehindApp) return;
  // Forward, not a new entry: browsers skip entries that a page adds without a touch in between.
  if ([...listeners].reverse().some((listener) => listener())) history.forward();
  else history.back();
}

/** A Back that found nowhere to go, as in a new tab, has left the app on the entry behind its own. */
function returnToOwnEntry(): void {
  if (history.state?.isBehindApp) history.pushState(null, '');
}

/** Puts one entry behind the app's own in the browser's history: arriving there is a press of Back. */
function watchHistory(): void {
  isWatching = true;
  const address = location.href;
  // Without the link's parameters, which may carry a token.
  history.replaceState({ isBehindApp: true }, '', location.pathname);
  history.pushState(null, '', address);
  window.addEventListener('popstate', onHistoryMove);
  for (const touch of ['pointerdown', 'keydown']) window.addEventListener(touch, returnToOwnEntry, true);
}

export const backButton: BackButton = {
  onPress(listener) {
    if (!isWatching) watchHistory();
    listeners.push(listener);
    return () => {
      if (listeners.includes(listener)) listeners.splice(listeners.indexOf(listener), 1);
    };
  },
};
