import { loadRemoteConsole } from './remote-console/load-remote-console';

/** What a developer reaches by name in the console. Each is loaded when it is first asked for. */
const GLOBALS = {
  ombrix: () => (require('./ombrix') as typeof import('./ombrix')).ombrix,
  ombrixRemoteConsole: loadRemoteConsole,
};

for (const [name, load] of Object.entries(GLOBALS)) {
  Object.defineProperty(globalThis, name, { configurable: true, get: load });
}
