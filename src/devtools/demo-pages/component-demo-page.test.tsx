import type { PageName } from '#/component/route-names';
import type { EntryArgs } from '#/navigation/route-entry';
import { findRoute } from '#/navigation/route-registry';
import { componentDemoPageFactory } from './component-demo-page';

test('a page with a name of its own stands between the last page of the demo and the first', () => {
  const nextOf = (page: PageName) => {
    const { next } = findRoute('demo', page) ?? {};
    return typeof next === 'function' ? next({} as EntryArgs) : next;
  };
  expect(nextOf('MiscDemoPage')).toEqual({ page: 'ComponentDemoPage' });
  componentDemoPageFactory('extra', () => null);
  expect(findRoute('demo', 'ExtraDemoPage')?.title).toBe('Extra Demo');
  expect(nextOf('MiscDemoPage')).toEqual({ page: 'ExtraDemoPage' });
  expect(nextOf('ExtraDemoPage')).toEqual({ page: 'ComponentDemoPage' });
});
