import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { StyleValue } from '#/framework/theme/style';
import { BasePage } from './base-page';
import { basePageStyles } from './base-page-styles';

export const accountBasePageStyles = ombrixStyleFactory(
  () => ({
    pageStyle: { alignItems: 'stretch', justifyContent: 'flex-start' },
  }),
  basePageStyles,
);

/** Content from the top. Also the base of every page that no rule places. */
export const AccountBasePage = componentFactory(
  'AccountBasePage',
  ({ Parent }) =>
    class AccountBasePage extends Parent {
      static override pagePrefix = 'Account';
      override styleSheet = accountBasePageStyles;

      override getMainContextStyle(): StyleValue {
        return this.props.mainContextRoot ?? this.style('pageStyle');
      }
    },
  BasePage,
);
