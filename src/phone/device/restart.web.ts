/*
 * Restarts the app in a browser by reloading the page.
 */
import type { Restart } from './restart';

export const restart: Restart = { now: async () => location.reload() };
