import { checkFeatures, checkImports, checkPages } from './import-rules';

test.each([
  ['src/core/a.ts', "import { b } from '#/store/b';", 'downwards'],
  ['src/core/x/a.ts', "import {\n  b,\n  c,\n} from '../../ui/toolkit/b';", 'downwards'],
  ['src/phone/a.ts', "export * from '#/core/b';", 'downwards'],
  ['src/application/a.ts', "import '#/testing/render';", 'downwards'],
  ['src/component/a.ts', "import { b } from '#/navigation/b';", 'downwards'],
  ['src/ui/toolkit/x/a.ts', "import { b } from '#/ui/fields/b';", 'downwards'],
  ['src/ui/visits/a.ts', "import { b } from '../frame/b';", 'downwards'],
  ['src/features/x/a.ts', "import { b } from '#/application/b';", 'downwards'],
  ['src/application/a.ts', "import { b } from '#/wide-screen/x/b';", 'only the demo'],
  ['src/features/x/a.ts', "const b = require('expo-font');", 'native packages'],
  ['src/features/x/a.ts', "import { b } from '../../../practice/b';", 'practice platform'],
  ['practice/a.ts', "import { b } from '#/core/b';", 'only types and fixtures'],
  ['src/attic/a.ts', '', 'no floor'],
  ['src/ui/attic/a.ts', '', 'no floor'],
])('%s may not hold %j', (file, source, fault) => {
  expect(checkImports(file, source)).toEqual([expect.stringContaining(fault)]);
});

test.each([
  ['src/core/a.ts', "import type { B } from '#/store/b';\nimport { View } from 'react-native';"],
  ['src/ui/frame/a.ts', "import { b } from '#/ui/people/b';\nimport { c } from '#/navigation/c';"],
  ['src/phone/a.ts', "import * as Font from 'expo-font';"],
  ['src/devtools/a.ts', "import { b } from '#/wide-screen/x/b';"],
  ['practice/a.ts', "import { b } from '#/devtools/fixtures/b';"],
])('%s may hold %j', (file, source) => {
  expect(checkImports(file, source)).toEqual([]);
});

test('two features may not import each other', () => {
  const account = ['src/features/account/a.ts', "import { CardPanel } from '#/features/billing/card-panel';"] as const;
  const billing = ['src/features/billing/card-panel.ts', "import { Tabs } from '../account/tabs';"] as const;

  expect(checkFeatures(new Map([account]))).toEqual([]);
  expect(checkFeatures(new Map([account, billing]))).toEqual([expect.stringContaining('account and billing')]);
});

test('a page that no list loads is named', () => {
  const page = [
    'src/features/account/help/help-page.tsx',
    "export const HelpPage = pageFactory('HelpPage', {});",
  ] as const;
  const list = ['src/application/pages/account-pages.ts', "import '#/features/account/help/help-page';"] as const;

  expect(checkPages(new Map([page, list]))).toEqual([]);
  expect(checkPages(new Map([page]))).toEqual([expect.stringContaining('help-page.tsx')]);
});
