import { screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { renderPage } from '#/testing/render-page';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import type { PageProps } from '../base-pages/base-page';
import { OnboardingBasePage } from '../base-pages/onboarding-base-page';
import { PrescribeBasePage } from '../base-pages/prescribe-base-page';
import { pageFactory } from './page-factory';

const styles = ombrixStyleFactory(() => ({
  GAP: 7,
  note: { opacity: 0.5 },
  pageStyle: { paddingTop: 3 },
}));

const Greeting = mixinFactory(
  'Greeting',
  ({ Parent }) =>
    class Greeting extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), greeting: 'Hello' };
      }
    },
);

const drawn = jest.fn();

pageFactory(
  'HelpPage',
  {
    styles,
    mixins: [Greeting],
    navigation: {
      account: { title: ({ state }) => state.ui.intentParams.filter ?? 'Help', props: { areaSubMode: 'own' } },
      enrollment: {},
      onboarding: { pageType: 'account' },
      whoAreYou: { parentPage: OnboardingBasePage, props: { mainContextRoot: { justifyContent: 'flex-end' } } },
      visit: { pageType: 'enrollment', parentPage: PrescribeBasePage, title: 'Rx' },
    },
  },
  ({ Parent }) =>
    class HelpPage extends Parent {
      declare readonly props: PageProps & { areaMode?: string };

      override render(): ReactNode {
        drawn(this.props);
        return super.render(
          <>
            <Text>Outside</Text>
            <ContainerView layoutContext="main" testID="main" style={{ marginTop: this.styleProp('GAP') }}>
              <Text style={this.style('note', 'center')}>
                {this.getState('greeting')} {this.props.areaMode}
              </Text>
            </ContainerView>
          </>,
        );
      }
    },
);

test.each([
  ['account', 'flex-start'],
  ['enrollment', 'center'],
  ['onboarding', 'flex-start'],
  ['whoAreYou', 'flex-start'],
] as const)('in the flow %s the page lays its sheet over that of its base page', async (flow, justifyContent) => {
  await renderPage({ flow, page: 'HelpPage' });
  expect(screen.getByTestId('main')).toHaveStyle({ justifyContent, paddingTop: 3, marginTop: 7, flexGrow: 1 });
  expect(screen.getByText('Hello')).toHaveStyle({ opacity: 0.5 });
  expect(screen.queryByText('Outside')).toBeNull();
});

test('a parent page wins over the page type', async () => {
  await renderPage({ flow: 'visit', page: 'HelpPage' });
  expect(screen.getAllByText('Rx')).toHaveLength(2);
});

test('of a link, a page takes the area to show and nothing else, and its own properties win', async () => {
  const unsafe = { children: 'x', style: 'x', pageTitle: 'x', pageDescription: 'x', waiting: true, review: true };
  const intentParams = { ...unsafe, areaMode: 'link', areaSubMode: 'link' };
  const { updateStore } = await renderPage({ flow: 'account', page: 'HelpPage' }, { state: { ui: { intentParams } } });
  const [props] = drawn.mock.lastCall;
  expect(props).toMatchObject({ areaMode: 'link', areaSubMode: 'own' });
  expect(Object.keys(unsafe).filter((name) => name in props)).toEqual([]);

  await updateStore({ ui: { intentParams: { areaMode: 'later' } } });
  screen.getByText('Hello later');
});

/** Never called: the compiler is the test. */
export function mistakesThatDoNotCompile() {
  pageFactory(
    'HelpPage',
    // @ts-expect-error A misspelt entry key.
    { navigation: { account: { title: 'Help', shouldmount: () => true } } },
    ({ Parent }) => Parent,
  );
  // @ts-expect-error A misspelt flow.
  pageFactory('HelpPage', { navigation: { account: {}, enrolment: {} } }, ({ Parent }) => Parent);
  // @ts-expect-error A misspelt page.
  pageFactory('HelpPage', { navigation: { account: { next: () => ({ page: 'HlepPage' }) } } }, ({ Parent }) => Parent);
  pageFactory(
    'HelpPage',
    { styles, navigation: { enrollment: { next: ({ state }) => state.ui.debugEnabled && { page: 'DebugPage' } } } },
    ({ Parent }) =>
      class extends Parent {
        known = this.style('note', 'loaderContainer');
        // @ts-expect-error A style that neither sheet has.
        unknown = this.style('noet');
      },
  );
}
