import type { BackButton } from './back-button';

const listeners: (() => boolean)[] = [];
let isWatching = false;

function onHistoryMove({ state }: PopStateEvent): void {
  if (!state?.isBehindApp) return;
  // Forward, not a new entry: browsers skip entries that a page adds without a touch in between.
  if ([...listeners].reverse().some((listener) => listener())) history.forward();
  else history.back();
}

/** Puts one entry behind the app's own in the browser's history: arriving there is a press of Back. */
function watchHistory(): void {
  isWatching = true;
  const address = location.href;
  // Without the link's parameters, which may carry a token.
  history.replaceState({ isBehindApp: true }, '', location.pathname);
  history.pushState(null, '', address);
  window.addEventListener('popstate', onHistoryMove);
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
