import type { RemoteConsole } from './remote-console';

/** Nothing in a build for shipping: the bundler drops the branch that isn't taken, and with it the module. */
export const loadRemoteConsole: () => RemoteConsole | undefined = process.env.EXPO_PUBLIC_SHIPPING
  ? () => undefined
  : () => (require('./remote-console') as typeof import('./remote-console')).remoteConsole;
