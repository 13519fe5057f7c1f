import type { ReactNode } from 'react';
import type { ScrollViewProps } from 'react-native';
import type { BaseProps } from '#/component/component-props';
import type { ID } from '#/core/records/id';

export interface ListSection<Item> {
  title?: string;
  data: readonly Item[];
}

export interface ListItemInfo<Item> {
  item: Item;
  /** In a grouped list, the position within the section. */
  index: number;
  key: string;
}

/** All that a list takes but its data. What a scroll view takes is passed on. */
export interface ListOptions<Item> extends BaseProps, Omit<ScrollViewProps, keyof BaseProps | 'children'> {
  /** Draws every item at once and does not scroll: for short lists inside a scrolling page. */
  simpleView?: boolean;
  renderItem(info: ListItemInfo<Item>): ReactNode;
  renderHeader?: () => ReactNode;
  renderFooter?: () => ReactNode;
  renderEmpty?: () => ReactNode;
  renderSeparator?: () => ReactNode;
  renderSectionHeader?(info: { section: ListSection<Item> }): ReactNode;
  /** Only once the person has scrolled. */
  onEndReached?: (info: { distanceFromEnd: number }) => unknown;
  /** How near counts as the end, in heights of the list. */
  onEndReachedThreshold?: number;
  onRefresh?: () => unknown;
  refreshing?: boolean;
  /** The height of every row of a flat list, which spares measuring them. Leave it out where heights differ. */
  itemHeight?: number;
  initialNumToRender?: number;
  stickySectionHeadersEnabled?: boolean;
  inverted?: boolean;
}

export type ListData<Item> =
  { grouped?: false; data?: readonly Item[] | null } | { grouped: true; data?: readonly ListSection<Item>[] | null };

export type ListProps<Item> = ListOptions<Item> & ListData<Item>;

/** The `id` field of an item, where it has one. */
export function getListItemID(item: unknown): ID | undefined {
  const id = typeof item === 'object' && item !== null && 'id' in item ? item.id : undefined;
  return typeof id === 'string' || typeof id === 'number' ? id : undefined;
}
