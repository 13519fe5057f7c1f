import { Fragment, isValidElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import { layoutContainerStyles } from './layout-container-styles';

export interface LayoutContainerProps extends ComponentProps {
  /** A row unless given. */
  direction?: 'horizontal' | 'vertical';
  /** The size of each gap. */
  spacing?: number;
  /** For example a colour, which turns the gaps into lines. */
  spacerStyle?: StyleValue;
}

/** Lays its children out with a gap between each two. Empty children take no place and get no gap. */
export const LayoutContainer = componentFactory(
  'LayoutContainer',
  ({ Parent }) =>
    class LayoutContainer extends Parent {
      declare readonly props: LayoutContainerProps;
      override styleSheet = layoutContainerStyles;

      override render(children?: ReactNode): ReactNode {
        const { direction = 'horizontal', spacing = 0, spacerStyle, style, testID } = this.props;
        const isRow = direction === 'horizontal';
        const spacer = (
          <View style={this.style('spacer', spacerStyle, isRow ? { width: spacing } : { height: spacing })} />
        );
        return (
          <View
            style={this.style('container', style, isRow ? 'containerHorizontal' : 'containerVertical')}
            testID={testID}
          >
            {this.getChildren(children, true).map((child, index) => (
              // By the child's own key, so that a field keeps its text when a neighbour comes or goes.
              <Fragment key={isValidElement(child) ? child.key : index}>
                {index > 0 && spacer}
                {child}
              </Fragment>
            ))}
          </View>
        );
      }
    },
);
