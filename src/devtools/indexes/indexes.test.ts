import { readFileSync } from 'node:fs';
import { listSourceFiles } from '../../../scripts/lib/source-files';
import { Components } from './components';
import { Fields } from './fields';
import { Mixins } from './mixins';
import { Modals } from './modals';

/** A capitalised export of a file that draws. */
const VIEW = /^export (?:const|function) ([A-Z]+[a-z]\w*)\b(?! = mixinFactory)/gm;
/** A mixin with a type parameter is a function of its context. */
const MIXIN = /^export (?:const|function) (\w+)(?: = mixinFactory|<.+>\(context: Parameters<Mixin>)/gm;

test.each([
  ['Components', Components, ['src/app/components', 'src/app/forms'], /\.tsx$/, VIEW],
  ['Fields', Fields, ['src/app/components/field'], /\.tsx$/, VIEW],
  ['Modals', Modals, ['src/app/modals'], /\.tsx$/, VIEW],
  ['Mixins', Mixins, ['src/mixins', 'src/app'], /\.tsx?$/, MIXIN],
])('%s lacks nothing', (_name, index, folders, ending, declaration) => {
  const names = folders
    .flatMap(listSourceFiles)
    .filter((file) => ending.test(file))
    .flatMap((file) => Array.from(readFileSync(file, 'utf8').matchAll(declaration), ([, name = '']) => name));

  expect(names).not.toEqual([]);
  expect(names.filter((name) => !Reflect.get(index, name))).toEqual([]);
});
