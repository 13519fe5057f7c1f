import { createElement } from 'react';
import '#/application/application';
import type { PageName } from '#/component/route-names';
import type { EntryArgs } from '#/navigation/route-entry';
import { findRoute } from '#/navigation/route-registry';
import { joinDemoChain } from './demo-routes';

jest.mock('./demo-pages', () => {
  throw new Error('The start of the app loaded the demo pages');
});
jest.mock('#/devtools/fixtures/test-traitable', () => {
  throw new Error('The start of the app loaded a fixture');
});

test('the application knows the routes of the demo without loading its pages or fixtures', () => {
  expect(findRoute('demo')?.page).toBe('ComponentDemoPage');
});

test('a further page of the demo stands between the last one and the first', () => {
  const nextOf = (page: PageName) => {
    const { next } = findRoute('demo', page) ?? {};
    return typeof next === 'function' ? next({} as EntryArgs) : next;
  };
  expect(nextOf('MiscDemoPage')).toEqual({ page: 'ComponentDemoPage' });
  joinDemoChain('HelpPage', () => createElement('div'));
  expect(nextOf('MiscDemoPage')).toEqual({ page: 'HelpPage' });
  expect(nextOf('HelpPage')).toEqual({ page: 'ComponentDemoPage' });
});
