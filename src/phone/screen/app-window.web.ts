import type { AppWindow } from './app-window';

const APP_NAME = document.title;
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
    document.documentElement.lang = locale.replace('_', '-');
  },

  setPage(name, page) {
    const heading = page instanceof HTMLElement ? page.querySelector('h1, h2')?.textContent : undefined;
    const title = [name || heading, APP_NAME].filter(Boolean).join(' · ');
    if (document.title !== title) document.title = title;
  },

  onEscape(listener) {
    escapeListeners.push(listener);
    return () => {
      if (escapeListeners.includes(listener)) escapeListeners.splice(escapeListeners.indexOf(listener), 1);
    };
  },
};
