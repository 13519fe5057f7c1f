import type { UncaughtErrors } from './uncaught-errors';

export const uncaughtErrors: UncaughtErrors = {
  capture(handler) {
    const listening = new AbortController();
    const { signal } = listening;
    // Without an error object the event is a note of the browser's, such as a postponed resize.
    window.addEventListener('error', ({ error }) => error && handler(error), { signal });
    window.addEventListener('unhandledrejection', ({ reason }) => handler(reason), { signal });
    return () => listening.abort();
  },
};
