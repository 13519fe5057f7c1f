const doNothing = () => {};

/** For a build that ships: what the app tells its developers is for nobody else to read. */
export function silenceConsole(target: object = console): void {
  for (const name of Object.keys(target)) {
    if (typeof Reflect.get(target, name) === 'function') Reflect.set(target, name, doNothing);
  }
}
