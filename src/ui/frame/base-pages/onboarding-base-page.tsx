import { componentFactory } from '#/component/component-factory';
import type { StyleValue } from '#/framework/theme/style';
import { accountBasePageStyles } from './account-base-page';
import { BasePage } from './base-page';

/** Content from the top, for a page that names it as `parentPage`; the flow "onboarding" itself centres its pages. */
export const OnboardingBasePage = componentFactory(
  'OnboardingBasePage',
  ({ Parent }) =>
    class OnboardingBasePage extends Parent {
      static override pagePrefix = 'Onboarding';
      override styleSheet = accountBasePageStyles;

      override getMainContextStyle(): StyleValue {
        return this.style('pageStyle');
      }
    },
  BasePage,
);
