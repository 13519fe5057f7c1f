import type { ReactElement, ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { VisitRecord } from '#/core/records/visit';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { ExpandableRow, type ExpandableRowProps } from '#/ui/toolkit/lists/expandable-row/expandable-row';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VisitHistoryRow } from '../visit-history-row/visit-history-row';
import { sideBarRowStyles } from './side-bar-row-styles';

/** One entry of a side bar's list. What stands below it are entries, past visits, or a message. */
export interface SideBarSection {
  caption: string;
  icon?: IconProps['icon'];
  testID?: string;
  /** Opens in place of the list. */
  panel?: ReactElement;
  items?: readonly SideBarSection[];
  type?: 'SideBarRow' | 'VisitHistoryRow' | 'MessageRow';
  /** Of a `VisitHistoryRow`. */
  visit?: VisitRecord;
  /** A message that stands for a load in progress. */
  waiting?: boolean;
  parent?: 'healthRecord';
  parentCaption?: string;
}

export interface SideBarRowProps extends ExpandableRowProps, Omit<SideBarSection, 'testID'> {
  level: number;
  onSelect?: (selection: PressRecord & { section: SideBarSection }) => unknown;
}

/** An entry that opens a panel, or unfolds what stands below it. */
export const SideBarRow = componentFactory(
  'SideBarRow',
  ({ Parent }) =>
    class Row extends Parent {
      declare readonly props: SideBarRowProps;
      static defaultProps = { level: 0 } satisfies Partial<SideBarRowProps>;
      override styleSheet = sideBarRowStyles;

      override isExpandable(): boolean {
        return Boolean(this.props.items?.length);
      }

      override async onPress(press: PressRecord): Promise<void> {
        await super.onPress(press);
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.resetSessionSelectedVisitCaption());
        if (!this.isExpandable()) await this.callProvidedCallback('onSelect', { ...press, section: this.props });
      }

      private renderItem(item: SideBarSection, index: number): ReactNode {
        const { level, onSelect } = this.props;
        const testID = `rowSubsection${index}`;
        const indent = { paddingLeft: 2 * this.styleProp('INDENT_SPACING') };
        if (item.type === 'MessageRow') {
          const message = item.waiting ? undefined : item.caption;
          return (
            <MessageRow
              key={testID}
              testID={testID}
              message={message}
              icon={item.icon}
              waiting={item.waiting}
              iconStyle={this.style('messageIcon')}
            />
          );
        }
        if (item.type === 'VisitHistoryRow' && item.visit) {
          const select = ({ event }: PressRecord) => onSelect?.({ event, section: item });
          return (
            <VisitHistoryRow key={item.visit.id} testID={testID} visit={item.visit} style={indent} onSelect={select} />
          );
        }
        return <SideBarRow key={testID} {...item} testID={testID} level={level + 1} onSelect={onSelect} />;
      }

      override render(): ReactNode {
        const { caption, icon, items, level } = this.props;
        const isExpanded = this.isExpandable() && this.isComponentFlag('expanded');
        const color = isExpanded && 'current';
        return (
          <View>
            {super.render(
              <>
                <View style={{ width: (level + 1) * this.styleProp('INDENT_SPACING') }} />
                {icon && (
                  <Icon icon={icon} style={this.style('icon', color)} containerStyle={this.style('iconContainer')} />
                )}
                <AdvancedText style={this.style('caption', color)}>{caption}</AdvancedText>
              </>,
            )}
            {isExpanded && items?.map(this.renderItem)}
          </View>
        );
      }
    },
  ExpandableRow,
);
