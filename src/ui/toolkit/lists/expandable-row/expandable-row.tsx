import type { ReactNode } from 'react';
import { type AccessibilityProps, type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { isPromise } from '#/core/utils/promises';
import type { StyleValue } from '#/framework/theme/style';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { expandableRowStyles } from './expandable-row-styles';

export interface ExpandPressRecord extends PressRecord {
  /** The state before the press. */
  expanded: boolean;
}

export interface ExpandableRowProps extends GenericRowProps {
  /** False removes the arrow, and presses no longer toggle. */
  expandable?: boolean;
  expanded?: boolean;
  /** Answering false prevents the toggle. */
  onPress?(press: ExpandPressRecord): unknown;
  /** Answering false prevents the toggle, which leaves it to the `expanded` property. */
  onExpandChange?: (press: ExpandPressRecord) => unknown;
  expandedStyle?: StyleValue;
  collapsedStyle?: StyleValue;
  expandedIcon?: IconProps['icon'];
  collapsedIcon?: IconProps['icon'];
  arrowContainerStyle?: StyleValue;
  arrowIconActiveStyle?: StyleValue;
  arrowIconInactiveStyle?: StyleValue;
}

/** A row that a press opens and closes. A derived row draws by `isComponentFlag('expanded')`. */
export const ExpandableRow = componentFactory(
  'ExpandableRow',
  ({ Parent }) =>
    class ExpandableRow extends Parent {
      declare readonly props: ExpandableRowProps;
      static defaultProps = { activeOpacity: 1 } satisfies Partial<ExpandableRowProps>;
      override styleSheet = expandableRowStyles;

      isExpandable(): boolean {
        return this.props.expandable !== false;
      }

      /** Without a value it toggles. */
      expand(expanded = !this.isComponentFlag('expanded')): void {
        this.setComponentFlagsFromObject({ expanded });
      }

      /** The one role that can be open or closed and hold buttons too. */
      override getRowRole(): Role {
        return this.isExpandable() ? 'treeitem' : super.getRowRole();
      }

      override getRowAccessibility(): AccessibilityProps {
        if (!this.isExpandable()) return super.getRowAccessibility();
        const expanded = this.isComponentFlag('expanded');
        return { ...super.getRowAccessibility(), accessible: !expanded, 'aria-expanded': expanded };
      }

      /** A disabled row can still be opened and read. */
      override ignoresPresses(): boolean {
        return !this.isExpandable() && super.ignoresPresses();
      }

      override onPress(press: PressRecord): unknown {
        const record: ExpandPressRecord = { ...press, expanded: this.isComponentFlag('expanded') };
        const toggleUnlessRefused = (answer: unknown) => {
          if (answer === false) return false;
          if (this.isExpandable() && this.props.onExpandChange?.call(this, record) !== false) {
            this.expand(!record.expanded);
          }
          return undefined;
        };
        const answer = super.onPress(record);
        return isPromise(answer) ? answer.then(toggleUnlessRefused) : toggleUnlessRefused(answer);
      }

      renderExpandArrow(expanded: boolean): ReactNode {
        const { expandedIcon = 'arrow-up', collapsedIcon = 'arrow-down', arrowContainerStyle } = this.props;
        const iconStyle = expanded
          ? this.style('arrowIcon', 'arrowIconActive', this.props.arrowIconActiveStyle)
          : this.style('arrowIcon', 'arrowIconInactive', this.props.arrowIconInactiveStyle);
        return (
          <View style={this.style('arrowContainer', arrowContainerStyle)}>
            <Icon icon={expanded ? expandedIcon : collapsedIcon} style={iconStyle} />
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const expanded = this.isComponentFlag('expanded');
        const contentStyle = expanded
          ? this.style('rowContent', 'rowExpanded', this.props.expandedStyle)
          : this.style('rowContent', 'rowCollapsed', this.props.collapsedStyle);
        return super.render(
          <View style={contentStyle}>
            {this.getChildren(children)}
            {this.isExpandable() && this.renderExpandArrow(expanded)}
          </View>,
        );
      }
    },
  GenericRow,
);
