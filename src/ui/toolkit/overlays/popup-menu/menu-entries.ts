import type { ReactNode } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { toCamelCase } from '#/core/utils/text';
import type { StyleValue } from '#/framework/theme/style';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';

/** One choice of a menu. A host may add fields of its own, which come back to it untouched. */
export interface MenuEntry {
  /** What a paged menu knows the entry by. */
  id?: string | number;
  caption?: ReactNode;
  icon?: IconProps['icon'];
  /** Sorts ascending; entries without one keep their place. */
  order?: number;
  shouldShow?(entry: MenuEntry, position: number, menu: object): unknown;
  disabled?: boolean;
  /** Marks the current choice. */
  selected?: boolean;
  /** Runs before the menu's `onItemClick`. Answering false ends the press there. */
  onPress?(event?: GestureResponderEvent): unknown;
  /** Draws the content in place of icon and caption. */
  renderItem?(entry: MenuEntry, position: number): ReactNode;
  testID?: string;
  style?: StyleValue;
  captionStyle?: StyleValue;
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
}

export type GivenEntries = readonly (MenuEntry | null | undefined | false)[] | null | undefined;

/** The entries to show, in their order. */
export function arrangeEntries(entries: GivenEntries, menu: object): MenuEntry[] {
  return (entries ?? [])
    .flatMap((entry, position) =>
      entry && (!entry.shouldShow || entry.shouldShow(entry, position, menu)) ? entry : [],
    )
    .sort((first, second) => (first.order ?? Number.NaN) - (second.order ?? Number.NaN) || 0);
}

/** "Upload new" gives "UploadNewOption". */
export function getDefaultTestID(caption: ReactNode): string | undefined {
  if (typeof caption !== 'string') return undefined;
  return `${toCamelCase(caption)}Option`;
}
