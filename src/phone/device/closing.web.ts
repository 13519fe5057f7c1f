/*
 * Ties the browser's leave prompt to a check made at the moment of unloading, until the returned
 * function unhooks it.
 */
import type { Closing } from './closing';

export const closing: Closing = {
  guard(hasUnsavedWork) {
    const ask = (event: BeforeUnloadEvent) => {
      if (hasUnsavedWork()) event.preventDefault();
    };
    window.addEventListener('beforeunload', ask);
    return () => window.removeEventListener('beforeunload', ask);
  },
};
