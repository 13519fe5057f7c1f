import { posix } from 'node:path';

/** Imports run downwards: a room may load rooms of its own floor and of those below it. */
const FLOORS = [
  ['framework', 'phone'],
  ['core', 'locales'],
  ['store', 'api', 'push'],
  ['component'],
  ['navigation'],
  ['ui/toolkit'],
  ['ui/fields'],
  ['ui/people'],
  ['ui/visits'],
  ['ui/frame'],
  ['features'],
  ['wide-screen'],
  ['application', 'devtools'],
  ['root', 'index.ts'],
  ['testing'],
];

const NATIVE_PACKAGE = /^(expo($|[-/])|@expo|@react-native|react-native-|react-dom|opentok|pusher-js|@airbrake)/;

/** Statements that load a module at run time; `import type` and `export type` don't. */
const LOADS =
  /^(?:import|export)\s+(?!type\b)(?:[\w\s{},*$]*?\bfrom\s*)?['"]([^'"]+)['"]|\b(?:require|import)\(\s*['"]([^'"]+)['"]\s*\)/gm;

function floorOf(path: string): number {
  const [top, ...rest] = path.split('/');
  const room = rest[0] === 'ui' ? rest.slice(0, 2).join('/') : (rest[0] ?? '');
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
  if (target.startsWith('src/wide-screen/') && !/^src\/(wide-screen|devtools)\//.test(file)) {
    return 'no phone shows what lies in src/wide-screen, so only the demo loads it';
  }
  return floorOf(target) > floorOf(file) ? 'imports run downwards; only `import type` may go up' : undefined;
}

const isTest = (file: string) => /\.test\.tsx?$|^src\/testing\//.test(file);

function listLoaded(source: string): string[] {
  return Array.from(source.matchAll(LOADS), (match) => match[1] ?? match[2] ?? '');
}

/** One line for each import of the file that breaks a rule of the house. Tests may load what they like. */
export function checkImports(file: string, source: string): string[] {
  if (isTest(file)) return [];
  if (file.startsWith('src/') && floorOf(file) < 0) return [`${file}: its room stands on no floor`];
  return listLoaded(source).flatMap((specifier) => {
    const fault = findFault(file, specifier);
    return fault ? [`${file}: '${specifier}': ${fault}`] : [];
  });
}

const featureOf = (path = '') => /^src\/features\/([^/]+)\//.exec(path)?.[1];

/** A feature may show another's panel, but two never import each other: what both need belongs in `src/ui`. */
export function checkFeatures(sources: Map<string, string>): string[] {
  const firstUse = new Map<string, string>();
  for (const [file, source] of sources) {
    const feature = isTest(file) ? undefined : featureOf(file);
    for (const specifier of feature ? listLoaded(source) : []) {
      const other = featureOf(resolveTarget(file, specifier));
      if (other && other !== feature) firstUse.set(`${feature} ${other}`, file);
    }
  }
  return [...firstUse].flatMap(([pair, file]) => {
    const [feature = '', other = ''] = pair.split(' ');
    const back = firstUse.get(`${other} ${feature}`);
    return back && feature < other ? [`${file}, ${back}: the features ${feature} and ${other} import each other`] : [];
  });
}

/** A page has its routes only once its module has run, which nothing but these lists sees to. */
export function checkPages(sources: Map<string, string>): string[] {
  const listed = new Set(
    [...sources].flatMap(([file, source]) =>
      file.startsWith('src/application/pages/')
        ? listLoaded(source).map((specifier) => resolveTarget(file, specifier))
        : [],
    ),
  );
  return [...sources].flatMap(([file, source]) => {
    const isPage = featureOf(file) && !isTest(file) && /\b(pageFactory|registerRoute)\(/.test(source);
    return isPage && !listed.has(file.replace(/\.tsx?$/, ''))
      ? [`${file}: no list in src/application/pages loads it`]
      : [];
  });
}
