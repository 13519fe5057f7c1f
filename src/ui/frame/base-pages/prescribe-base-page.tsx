import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { BasePage } from './base-page';
import { basePageStyles } from './base-page-styles';

const prescribeBasePageStyles = ombrixStyleFactory(
  (theme) => ({
    pageTitleText: { paddingTop: theme.DEFAULT_PADDING / 2 },
    pageHeaderIcon: { fontSize: 60 },
  }),
  basePageStyles,
);

/** Puts the page header above the page's content, which needs no "main" element of its own. */
export const PrescribeBasePage = componentFactory(
  'PrescribeBasePage',
  ({ Parent }) =>
    class PrescribeBasePage extends Parent {
      static override pagePrefix = 'Prescribe';
      override styleSheet = prescribeBasePageStyles;

      override render(children?: ReactNode): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <PageHeader {...this.getPageHeaderProps()} />
            {this.getChildren(children)}
          </ContainerView>,
        );
      }
    },
  BasePage,
);
