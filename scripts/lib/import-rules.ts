import { posix } from 'node:path';

/** Imports run downwards: a room may load rooms of its own floor and of those below it. */
const FLOORS = [
  ['framework', 'phone'],
  ['core', 'locales'],
  ['store', 'api', 'push'],
  ['root', 'app', 'navigation', 'mixins', 'devtools', 'index.ts'],
  ['testing'],
];

const NATIVE_PACKAGE = /^(expo($|[-/])|@expo|@react-native|react-native-|react-dom|opentok|pusher-js|@airbrake)/;

/** Statements that load a module at run time; `import type` and `export type` don't. */
const LOADS =
  /^(?:import|export)\s+(?!type\b)(?:[\w\s{},*$]*?\bfrom\s*)?['"]([^'"]+)['"]|\b(?:require|import)\(\s*['"]([^'"]+)['"]\s*\)/gm;

function floorOf(path: string): number {
  const [top, room = ''] = path.split('/');
  return top === 'src' ? FLOORS.findIndex((rooms) => rooms.includes(room)) : -1;
}

function resolveTarget(file: string, specifier: string): string | undefined {
  if (specifier.startsWith('#/')) return `src/${specifier.slice(2)}`;
  return specifier.startsWith('.') ? posix.join(posix.dirname(file), specifier) : undefined;
}

function findFault(file: string, specifier: string): string | undefined {
  const target = resolveTarget(file, specifier);
  if (file.startsWith('practice/')) {
    const isAppCode = target?.startsWith('src/') && !target.startsWith('src/devtools/fixtures/');
    return isAppCode ? 'the practice platform shares only types and fixtures with the app' : undefined;
  }
  if (!target) {
    const isMisplaced = NATIVE_PACKAGE.test(specifier) && !file.startsWith('src/phone/');
    return isMisplaced ? 'native packages belong in src/phone' : undefined;
  }
  if (target.startsWith('practice/')) return 'the app loads nothing of the practice platform';
  return floorOf(target) > floorOf(file) ? 'imports run downwards; only `import type` may go up' : undefined;
}

/** One line for each import of the file that breaks a rule of the house. Tests may load what they like. */
export function checkImports(file: string, source: string): string[] {
  if (/\.test\.tsx?$|^src\/testing\//.test(file)) return [];
  if (file.startsWith('src/') && floorOf(file) < 0) return [`${file}: its room stands on no floor`];
  return [...source.matchAll(LOADS)].flatMap((match) => {
    const specifier = match[1] ?? match[2] ?? '';
    const fault = findFault(file, specifier);
    return fault ? [`${file}: '${specifier}': ${fault}`] : [];
  });
}
