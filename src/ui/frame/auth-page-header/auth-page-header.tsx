import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { PracticeRecord } from '#/core/records/practice';
import type { Style } from '#/framework/theme/style';
import { Logo } from '#/ui/frame/logo/logo';
import {
  type PageDescription,
  PageHeader,
  type PageHeaderProps,
  type PageTitle,
} from '#/ui/toolkit/layout/page-header/page-header';
import type { AdvancedTextProps } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { authPageHeaderStyles } from './auth-page-header-styles';

export interface AuthPageHeaderProps extends PageHeaderProps {
  /** Shows the title and the description under the logo. */
  forceMobileDescription?: boolean;
  /** Whose logo shows, unless it is that of the practice that the app works in. */
  practice?: PracticeRecord;
}

/** The header of the sign-in and enrollment pages: the practice's logo in place of icon and title. */
export const AuthPageHeader = componentFactory(
  'AuthPageHeader',
  ({ Parent }) =>
    class AuthPageHeader extends Parent {
      declare readonly props: AuthPageHeaderProps;
      override styleSheet = authPageHeaderStyles;

      override renderPageTitleText(style: Style, title: PageTitle, textProps?: AdvancedTextProps): ReactNode {
        return this.props.forceMobileDescription ? super.renderPageTitleText(style, title, textProps) : null;
      }

      override renderPageDescriptionText(
        style: Style,
        text: PageDescription,
        textProps?: AdvancedTextProps,
      ): ReactNode {
        return this.props.forceMobileDescription ? super.renderPageDescriptionText(style, text, textProps) : null;
      }

      override render(): ReactNode {
        return super.render(
          <Logo
            uri={this.styleProp('SILHOUETTE_LOGO')}
            practice={this.props.practice}
            containerStyle={this.style('logoContainer')}
          />,
        );
      }
    },
  PageHeader,
);
