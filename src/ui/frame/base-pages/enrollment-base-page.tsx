import type { ReactElement } from 'react';
import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { StyleValue } from '#/framework/theme/style';
import type { HeaderBarProps } from '#/ui/frame/header-bar/header-bar';
import { BasePage } from './base-page';
import { basePageStyles } from './base-page-styles';

export const enrollmentBasePageStyles = ombrixStyleFactory(
  () => ({
    pageStyle: { alignItems: 'stretch', justifyContent: 'center' },
    loaderContainer: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  }),
  basePageStyles,
);

/** Content in the middle of the screen. */
export const EnrollmentBasePage = componentFactory(
  'EnrollmentBasePage',
  ({ Parent }) =>
    class EnrollmentBasePage extends Parent {
      static override pagePrefix = 'Enrollment';
      override styleSheet = enrollmentBasePageStyles;

      override getMainContextStyle(): StyleValue {
        return this.props.mainContextRoot ?? this.style('pageStyle');
      }

      /** A step without a title gets a bar too: its menu is the only way to sign out halfway. */
      override renderPageHeaderBar(overrides: HeaderBarProps = {}): ReactElement | null {
        const { step, hasSideMenu } = this.props.routeInfo ?? {};
        const term = step?.caption ?? (hasSideMenu ? 'account_setup' : undefined);
        const title = this.getPageCaption() ?? (term && this.langTerm(term));
        return super.renderPageHeaderBar({ title, ...overrides });
      }
    },
  BasePage,
);
