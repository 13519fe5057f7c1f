import type { AppWindow } from './app-window';

const APP_NAME = document.title;
/** In a wide window the app stands in a frame, and the window's own page around it. */
const documents = [document, window.frameElement?.ownerDocument].filter((each) => each !== undefined);
const escapeListeners: (() => boolean)[] = [];

window.addEventListener(
  'keydown',
  ({ key }) => {
    if (key === 'Escape') [...escapeListeners].reverse().some((listener) => listener());
  },
  // On the way down, since text inputs keep their keys to themselves.
  true,
);

export const appWindow: AppWindow = {
  setLanguage(locale) {
    for (const { documentElement } of documents) documentElement.lang = locale.replace('_', '-');
  },

  setPage(name, page) {
    const heading = page instanceof HTMLElement ? page.querySelector('h1, h2')?.textContent : undefined;
    const title = [name || heading, APP_NAME].filter(Boolean).join(' · ');
    if (document.title === title) return;
    for (const each of documents) each.title = title;
  },

  onEscape(listener) {
    escapeListeners.push(listener);
    return () => {
      if (escapeListeners.includes(listener)) escapeListeners.splice(escapeListeners.indexOf(listener), 1);
    };
  },
};
