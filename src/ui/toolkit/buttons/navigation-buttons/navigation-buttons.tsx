import { Children, cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { Style, StyleValue } from '#/framework/theme/style';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { navigationButtonsStyles } from './navigation-buttons-styles';
import type { PlacementProps } from './placement-props';

export interface NavigationButtonsProps extends ComponentProps {
  /** A column instead of a wrapping row. */
  vertical?: boolean;
  reverseOrder?: boolean;
  /** Links stand closer to their neighbours than buttons do. */
  dynamicSpacing: boolean;
  buttonContainerStyle?: StyleValue;
}

type Child = ReactElement<PlacementProps & { type?: string; theme?: string | null }>;

const isChild = (node: ReactNode): node is Child => isValidElement(node);
/** Whether it would be drawn solid: it is neither a link nor set aside, and names no look of its own. */
const isSolid = ({ type, props }: Child) => type === Button && props.type !== 'link' && !props.theme && !props.isAside;
const isLink = (child: Child) => child.type === Link || child.props.type === 'link';

/** The buttons and links that close a page, panel or modal. One is solid: the first, unless it is set aside. */
export const NavigationButtons = componentFactory(
  'NavigationButtons',
  ({ Parent }) =>
    class NavigationButtons extends Parent {
      declare readonly props: NavigationButtonsProps;
      static defaultProps = {
        dynamicSpacing: true,
        layoutContext: 'pageButtons',
      } satisfies Partial<NavigationButtonsProps>;
      override styleSheet = navigationButtonsStyles;

      getGap(child: Child, previous: Child | undefined): number {
        if (child.props.spacing !== undefined) return child.props.spacing;
        if (!previous) return 0;
        const links = this.props.dynamicSpacing ? [child, previous].filter(isLink).length : 0;
        if (links === 2) return 0;
        return links === 1 ? this.styleProp('BUTTON_LINK_SPACING') : this.styleProp('BUTTON_SPACING');
      }

      getMargin(child: Child, gap: number): Style {
        if (this.props.vertical) return { marginTop: gap };
        return child.props.forceNewLine ? { marginTop: gap, width: '100%' } : { marginLeft: gap };
      }

      renderChild(child: Child, previous: Child | undefined, isAside: boolean): ReactNode {
        const style = this.style(
          this.props.vertical ? 'columnChild' : 'rowChild',
          this.getMargin(child, this.getGap(child, previous)),
          this.props.buttonContainerStyle,
          child.props.buttonContainerStyle,
        );
        return (
          <View key={child.key} style={style}>
            {isAside && isSolid(child) ? cloneElement(child, { isAside }) : child}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { vertical, reverseOrder, style, testID } = this.props;
        const given: ReactNode[] = Children.toArray(this.getChildren(children)).filter((node) => node !== '');
        if (given.length === 0) return null;

        const nodes = reverseOrder ? given.reverse() : given;
        const placed = nodes.filter(isChild);
        const solid = placed.find(isSolid);
        return (
          <View style={this.style('container', vertical ? 'column' : 'row', style)} testID={testID}>
            {nodes.map((node) =>
              isChild(node) ? this.renderChild(node, placed[placed.indexOf(node) - 1], node !== solid) : node,
            )}
          </View>
        );
      }
    },
);
