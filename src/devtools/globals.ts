import { loadRemoteConsole } from './remote-console/load-remote-console';

/** Not in a build for shipping either: the tables hold every module there is. */
const loadOmbrix = process.env.EXPO_PUBLIC_SHIPPING
  ? () => undefined
  : () => (require('./ombrix') as typeof import('./ombrix')).ombrix;

/** What a developer reaches by name in the console. Each is loaded when it is first asked for. */
const GLOBALS = { ombrix: loadOmbrix, ombrixRemoteConsole: loadRemoteConsole };

for (const [name, load] of Object.entries(GLOBALS)) {
  Object.defineProperty(globalThis, name, { configurable: true, get: load });
}
