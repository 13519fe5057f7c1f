import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { toCamelCase } from '#/core/utils/text';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { renderSeparatorFactory } from '#/ui/toolkit/layout/separator/separator';
import { List } from '#/ui/toolkit/lists/list/list';
import type { ListSection } from '#/ui/toolkit/lists/list/list-props';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { type HistoryEntry, toLabel } from '../health-lists';
import { selectableItemsListStyles } from './selectable-items-list-styles';

type Entries = readonly HistoryEntry[];

interface HeaderTexts {
  leftText?: string;
  rightText?: string;
}

export interface SelectableItemsListProps extends BaseProps {
  data: Entries;
  /** A new list replaces what was selected here. */
  selection?: Entries;
  /** Shows the controls to add and to remove. */
  allowSelection?: boolean;
  /** Puts the rows under their first letters, or under what `groupData` gives. */
  grouped?: boolean;
  groupData?(entries: Entries): ListSection<HistoryEntry>[];
  filterData?(label: string, isSelected: boolean): boolean;
  /** The line above the rows. */
  defaultHeaderTitle?: string | null | (() => string | null);
  hideHeader?: boolean;
  itemIcon?: IconProps['icon'];
  /** The text by which entries are compared and sorted: their label unless given. */
  itemFormatter?(entry: HistoryEntry): string;
  headerFormatter?(title: string): HeaderTexts;
  renderHeader?(texts: HeaderTexts): ReactNode;
  renderRow?(entry: HistoryEntry, isSelected: boolean): ReactNode;
  renderSeparator?(): ReactNode;
  renderAddIcon?(entry: HistoryEntry): ReactNode;
  renderRemoveIcon?(entry: HistoryEntry): ReactNode;
  /** Asked before an entry is selected here; false leaves the selection to the host. */
  onItemAdd?(label: string): unknown;
  onItemRemove?(label: string): unknown;
  onSelectError?(message: string): unknown;
}

/** Labels, each with a control that adds it to a selection or takes it out. */
export const SelectableItemsList = componentFactory(
  'SelectableItemsList',
  ({ Parent }) =>
    class SelectableItemsList extends Parent {
      declare readonly props: SelectableItemsListProps;
      override styleSheet = selectableItemsListStyles;

      override resolveState(args: ResolveArgs) {
        const selection = this.filterToUnique(this.props.selection ?? []);
        return { ...super.resolveState(args), ...this.getState<{ selection: Entries }>({ selection }) };
      }

      onPropUpdated_selection(selection: Entries | undefined, _old: unknown, initial: boolean): void {
        if (!initial) this.setSelected(selection ?? []);
      }

      itemFormatter(entry: HistoryEntry): string {
        return this.props.itemFormatter?.(entry) ?? toLabel(entry);
      }

      /** Of entries with the same text, the first. */
      filterToUnique(entries: Entries): Entries {
        const byText = new Map<string, HistoryEntry>();
        for (const entry of entries) {
          const text = this.itemFormatter(entry);
          if (!byText.has(text)) byText.set(text, entry);
        }
        return [...byText.values()];
      }

      getSelected(): Entries {
        return this.getState('selection');
      }

      setSelected(selection: Entries): void {
        this.setState({ selection: this.filterToUnique(selection) });
      }

      /** Whatever the letters' case. */
      isItemSelected(entry: HistoryEntry, selection = this.getSelected()): boolean {
        const text = this.itemFormatter(entry).toLowerCase();
        return selection.some((selected) => toLabel(selected).toLowerCase() === text);
      }

      selectItem(entry: HistoryEntry): void {
        if (this.isItemSelected(entry)) {
          const message = this.langTerm('item_is_in_list_already', { item: this.itemFormatter(entry) });
          this.callProvidedCallback('onSelectError', message);
        } else if (this.callProvidedCallback('onItemAdd', toLabel(entry)) !== false) {
          this.setSelected([entry, ...this.getSelected()]);
        }
      }

      unselectItem(entry: HistoryEntry): void {
        if (this.callProvidedCallback('onItemRemove', toLabel(entry)) === false) return;
        this.setSelected(this.getSelected().filter((selected) => !this.isItemSelected(entry, [selected])));
      }

      private groupData(entries: Entries): ListSection<HistoryEntry>[] {
        if (this.props.groupData) return this.props.groupData(entries);
        const compare = (first: string, second: string) => first.localeCompare(second);
        const groups = new Map<string, HistoryEntry[]>();
        for (const entry of entries) {
          const letter = this.itemFormatter(entry).charAt(0).toUpperCase();
          groups.set(letter, [...(groups.get(letter) ?? []), entry]);
        }
        return [...groups]
          .sort(([first], [second]) => compare(first, second))
          .map(([title, data]) => ({
            title,
            data: data.sort((first, second) => compare(this.itemFormatter(first), this.itemFormatter(second))),
          }));
      }

      private renderHeader(title: string | null | undefined): ReactNode {
        const { headerFormatter, renderHeader, allowSelection } = this.props;
        if (!title) return null;
        const texts = headerFormatter?.(title) ?? {
          leftText: title,
          rightText: allowSelection ? this.langTerm('add_or_delete') : undefined,
        };
        if (renderHeader) return renderHeader(texts);
        return (
          <View style={this.style('listHeadLine')}>
            <AdvancedText role="heading" style={this.style('listHeadLineText')}>
              {texts.leftText}
            </AdvancedText>
            {texts.rightText && <AdvancedText style={this.style('listHeadLineText')}>{texts.rightText}</AdvancedText>}
          </View>
        );
      }

      private renderControl(entry: HistoryEntry, isSelected: boolean): ReactNode {
        const own = isSelected ? this.props.renderRemoveIcon : this.props.renderAddIcon;
        if (own) return own(entry);
        const label = toLabel(entry);
        const color = this.styleProp(isSelected ? 'REMOVE_COLOR' : 'ADD_COLOR');
        return (
          <IconButton
            icon={isSelected ? 'minus-button' : 'plus-button'}
            eventID={isSelected ? 'unselectItem' : 'selectItem'}
            testID={toCamelCase(label) + (isSelected ? 'Remove' : 'Add')}
            aria-label={`${this.langTerm(isSelected ? 'remove' : 'add')}: ${label}`}
            size={this.styleProp('ICON_SIZE')}
            activeColor={color}
            inactiveColor={color}
            onPress={() => (isSelected ? this.unselectItem(entry) : this.selectItem(entry))}
          />
        );
      }

      private renderRow(entry: HistoryEntry): ReactNode {
        const { itemIcon, allowSelection, renderRow } = this.props;
        const isSelected = this.isItemSelected(entry);
        if (renderRow) return renderRow(entry, isSelected);
        return (
          <View style={this.style('listItem')}>
            {itemIcon && (
              <Icon
                icon={itemIcon}
                style={this.style('listItemIcon')}
                containerStyle={this.style('listItemIconContainer')}
              />
            )}
            <AdvancedText style={this.style('listItemText')}>{toLabel(entry)}</AdvancedText>
            {allowSelection && this.renderControl(entry, isSelected)}
          </View>
        );
      }

      override render(): ReactNode {
        const { data, grouped, filterData, hideHeader, defaultHeaderTitle, renderSeparator, style, testID } =
          this.props;
        const entries = this.filterToUnique(data).filter(
          (entry) => !filterData || filterData(toLabel(entry), this.isItemSelected(entry)),
        );
        const title = typeof defaultHeaderTitle === 'function' ? defaultHeaderTitle() : defaultHeaderTitle;
        return (
          <List<HistoryEntry>
            simpleView
            testID={testID}
            style={this.style('container', style)}
            {...(grouped ? { grouped, data: this.groupData(entries) } : { data: entries })}
            renderItem={({ item }) => this.renderRow(item)}
            renderHeader={() => (grouped || hideHeader ? null : this.renderHeader(title))}
            renderSectionHeader={({ section }) => this.renderHeader(section.title)}
            renderSeparator={
              renderSeparator ?? (() => renderSeparatorFactory(this.style('listRowSeparator', 'customRowSeparator'))())
            }
          />
        );
      }
    },
);
