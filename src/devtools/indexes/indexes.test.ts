import { readFileSync } from 'node:fs';
import { listSourceFiles } from '../../../scripts/lib/source-files';
import { Components } from './components';
import { Fields } from './fields';
import { Mixins } from './mixins';
import { Modals } from './modals';

/** A capitalised export of a file that draws. Pages have a list of their own. */
const VIEW = /^export (?:const|function) ([A-Z]+[a-z]\w*)\b(?!<| = (?:mixin|page)Factory)/gm;
/** A mixin with a type parameter is a function of its context. */
const MIXIN = /^export (?:const|function) (\w+)(?: = mixinFactory|<.+>\(context: Parameters<Mixin>)/gm;

test.each([
  ['component', { ...Components, ...Fields, ...Modals }, ['src/ui', 'src/features'], /(?<!-page|-layer)\.tsx$/, VIEW],
  ['mixin', Mixins, ['src/component', 'src/ui', 'src/features', 'src/application'], /\.tsx?$/, MIXIN],
])('every %s stands in an index', (_name, index, folders, ending, declaration) => {
  const names = folders
    .flatMap(listSourceFiles)
    .filter((file) => ending.test(file) && !/\.test\.tsx?$/.test(file))
    .flatMap((file) => Array.from(readFileSync(file, 'utf8').matchAll(declaration), ([, name = '']) => name));

  expect(names).not.toEqual([]);
  expect(names.filter((name) => !Reflect.get(index, name))).toEqual([]);
});
