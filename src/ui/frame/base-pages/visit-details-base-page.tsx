import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { BasePage } from './base-page';
import { basePageStyles } from './base-page-styles';

const visitDetailsBasePageStyles = ombrixStyleFactory(
  () => ({
    pageStyle: { alignItems: 'stretch', justifyContent: 'flex-start', flexGrow: 1, flexShrink: 0 },
    contentContainer: { flexGrow: 1, flexShrink: 0 },
    spinnerStyle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  }),
  basePageStyles,
);

/** The base of the pages that ask for a visit's details. It shows all that it is given. */
export const VisitDetailsBasePage = componentFactory(
  'VisitDetailsBasePage',
  ({ Parent }) =>
    class VisitDetailsBasePage extends Parent {
      static override pagePrefix = 'VisitDetails';
      override styleSheet = visitDetailsBasePageStyles;

      override render(children?: ReactNode): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <View style={this.style('listRowSeparator')} />
            <View style={this.style('contentContainer')}>{this.getChildren(children)}</View>
          </ContainerView>,
        );
      }
    },
  BasePage,
);
