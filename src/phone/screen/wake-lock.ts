import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

export interface WakeLock {
  /** Keeps the screen on until the returned function is called. Each holder has a lock of its own. */
  activate(): () => void;
}

let lastHolder = 0;

export const wakeLock: WakeLock = {
  activate() {
    const tag = `wake-lock-${++lastHolder}`;
    // A refusal only lets the screen dim. Releasing waits for the grant, which would otherwise outlive it.
    const granted = activateKeepAwakeAsync(tag).catch(() => {});
    return () => void granted.then(() => deactivateKeepAwake(tag)).catch(() => {});
  },
};
