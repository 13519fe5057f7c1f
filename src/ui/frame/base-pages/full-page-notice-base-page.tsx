import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import type { SlateHeaderProps } from '#/ui/toolkit/layout/slate/slate';
import { AccountBasePage, accountBasePageStyles } from './account-base-page';
import type { AnyBasePage, PageProps } from './base-page';
import type { basePageStyles } from './base-page-styles';
import { EnrollmentBasePage, enrollmentBasePageStyles } from './enrollment-base-page';

export interface NoticePageProps extends PageProps {
  /** "Okay" unless given. */
  buttonCaption?: string;
  /** In place of going on to the next page. */
  onConfirm?: () => unknown;
}

/** A large icon, a title, a description and one button. */
function makeNoticeBasePage(name: string, parent: AnyBasePage, parentStyles: typeof basePageStyles) {
  const styles = ombrixStyleFactory(
    (theme) => ({
      pageStyle: { alignItems: 'stretch', justifyContent: 'center' },
      bigIcon: {
        color: theme.MAIN_COLOR,
        fontSize: theme.PAGE_ICON_SIZE,
        textAlign: 'center',
        marginBottom: theme.DEFAULT_PADDING,
      },
      text: {
        fontSize: theme.FONT_SIZE_MEDIUM,
        color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR)),
        textAlign: 'center',
        paddingLeft: theme.DEFAULT_PADDING,
        paddingRight: theme.DEFAULT_PADDING,
      },
    }),
    parentStyles,
  );

  return componentFactory(
    name,
    ({ Parent }) =>
      class FullPageNoticeBasePage extends Parent {
        declare readonly props: NoticePageProps;
        static resolvableProps = ['buttonCaption'] as const;
        override styleSheet = styles;

        onConfirm(): unknown {
          return this.hasProvidedCallback('onConfirm') ? this.callProvidedCallback('onConfirm') : this.navigateNext();
        }

        override getPageHeaderProps(...overrides: (SlateHeaderProps | null | undefined)[]): SlateHeaderProps {
          return super.getPageHeaderProps(
            { pageIconStyle: this.style('bigIcon', this.props.pageIconStyle) },
            ...overrides,
          );
        }

        override render(): ReactNode {
          const isBusy = this.isWaiting('data', 'transition');
          return super.render(
            <ContainerView layoutContext="main" style={this.style('pageStyle')}>
              <PageHeader {...this.getPageHeaderProps()} />
              <NavigationButtons vertical>
                <Button
                  eventID="noticeOk"
                  caption={this.props.buttonCaption ?? this.langTerm('okay')}
                  disabled={isBusy}
                  waiting={isBusy}
                  onPress={this.onConfirm}
                />
              </NavigationButtons>
            </ContainerView>,
          );
        }
      },
    parent,
  );
}

export const AccountFullPageNoticeBasePage = makeNoticeBasePage(
  'AccountFullPageNoticeBasePage',
  AccountBasePage,
  accountBasePageStyles,
);
export const EnrollmentFullPageNoticeBasePage = makeNoticeBasePage(
  'EnrollmentFullPageNoticeBasePage',
  EnrollmentBasePage,
  enrollmentBasePageStyles,
);
