import type { WakeLock } from './wake-lock';

export const wakeLock: WakeLock = {
  activate() {
    let lock: Promise<WakeLockSentinel | undefined> | undefined;

    // The browser drops the lock whenever the page is hidden. A refusal only lets the screen dim.
    function request() {
      if (document.visibilityState === 'visible') lock = navigator.wakeLock?.request('screen').catch(() => undefined);
    }
    request();
    document.addEventListener('visibilitychange', request);

    return () => {
      document.removeEventListener('visibilitychange', request);
      void lock?.then((sentinel) => sentinel?.release());
    };
  },
};
