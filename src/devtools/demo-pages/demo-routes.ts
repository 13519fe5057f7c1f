import { createElement } from 'react';
import type { SceneElementProps } from '#/navigation/route-entry';
import { registerRoute } from '#/navigation/route-registry';

/** Each leads on to the one after it, and the last back to the first. */
const CHAIN = ['ComponentDemoPage', 'ColorDemoPage', 'FieldDemoPage', 'IconDemoPage', 'MiscDemoPage'] as const;

/** Required late, so that the app's start evaluates no demo and no fixture. */
const loadPages = (): typeof import('./demo-pages') => require('./demo-pages');

CHAIN.forEach((page, position) => {
  registerRoute({
    flow: 'demo',
    page,
    area: 'demo',
    title: page.replace('DemoPage', ' Demo'),
    firstInFlow: position === 0,
    authorizationRequired: false,
    next: { page: CHAIN[(position + 1) % CHAIN.length] },
    createPage: (props: SceneElementProps, key: string) =>
      createElement(loadPages().DemoPages[page], { ...props, key }),
  });
});
