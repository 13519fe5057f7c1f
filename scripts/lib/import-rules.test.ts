import { checkImports } from './import-rules';

test.each([
  ['src/core/a.ts', "import { b } from '#/store/b';", 'downwards'],
  ['src/core/x/a.ts', "import {\n  b,\n  c,\n} from '../../app/b';", 'downwards'],
  ['src/phone/a.ts', "export * from '#/core/b';", 'downwards'],
  ['src/app/a.ts', "import '#/testing/render';", 'downwards'],
  ['src/app/a.ts', "const b = require('expo-font');", 'native packages'],
  ['src/app/a.ts', "import { b } from '../../practice/b';", 'practice platform'],
  ['practice/a.ts', "import { b } from '#/core/b';", 'only types and fixtures'],
  ['src/attic/a.ts', '', 'no floor'],
])('%s may not hold %j', (file, source, fault) => {
  expect(checkImports(file, source)).toEqual([expect.stringContaining(fault)]);
});

test.each([
  ['src/core/a.ts', "import type { B } from '#/store/b';\nimport { View } from 'react-native';"],
  ['src/app/a.ts', "import { b } from '#/navigation/b';"],
  ['src/phone/a.ts', "import * as Font from 'expo-font';"],
  ['practice/a.ts', "import { b } from '#/devtools/fixtures/b';"],
])('%s may hold %j', (file, source) => {
  expect(checkImports(file, source)).toEqual([]);
});
