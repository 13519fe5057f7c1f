import { reloadAppAsync } from 'expo';

export interface Restart {
  /** Starts the app anew with the code that it has. */
  now(): Promise<void>;
}

// The update client's own restart refuses to run in a developer's build.
export const restart: Restart = { now: () => reloadAppAsync() };
