import { createElement } from 'react';
import type { PageName } from '#/component/route-names';
import type { RouteEntry, SceneElementProps } from '#/navigation/route-entry';
import { registerRoute } from '#/navigation/route-registry';

/** Each leads on to the one after it, and the last back to the first. */
const chain: PageName[] = [];

/** Puts a page at the end of the chain, unless it has its place already. */
export function joinDemoChain(page: PageName, createPage: RouteEntry['createPage']): void {
  if (chain.includes(page)) return;
  chain.push(page);
  registerRoute({
    flow: 'demo',
    page,
    area: 'demo',
    title: page.replace('DemoPage', ' Demo'),
    firstInFlow: page === chain[0],
    authorizationRequired: false,
    next: () => ({ page: chain[(chain.indexOf(page) + 1) % chain.length] }),
    createPage,
  });
}

/** Required late, so that the app's start evaluates no demo and no fixture. */
const loadPages = (): typeof import('./demo-pages') => require('./demo-pages');

for (const page of ['ComponentDemoPage', 'ColorDemoPage', 'FieldDemoPage', 'IconDemoPage', 'MiscDemoPage'] as const) {
  const createPage = (props: SceneElementProps, key: string) =>
    createElement(loadPages().DemoPages[page], { ...props, key });
  joinDemoChain(page, createPage);
}
