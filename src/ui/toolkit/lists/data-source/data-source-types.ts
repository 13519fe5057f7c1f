import type { Verbiage } from '#/component/client-text';
import type { StyleValue } from '#/framework/theme/style';
import type { LoadingSpinnerProps } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import type { ListOptions } from '#/ui/toolkit/lists/list/list-props';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';

/** "load" is the next page; the other two start over. */
export type LoadType = 'initial' | 'refresh' | 'load';

export interface LoadOptions {
  loadType?: LoadType;
  /** Asks only which items belong to the set, and in which order. */
  onlyIDs?: boolean;
  /** A page that ids have asked for. It asks for none in turn: a server whose lists don't agree would be asked for ever. */
  isFollowUp?: boolean;
  /** The waiting counter that is raised meanwhile: "dataSource" unless given. */
  awaitingState?: string;
  /** False passes a failure on to the caller; otherwise it is only logged. */
  silent?: boolean;
}

export interface LoadRequest<Item> extends LoadOptions {
  loadType: LoadType;
  /** The items shown now. */
  items: readonly Item[];
  pageSize: number;
  /** Counted from 1. */
  page: number;
  offset: number;
  limit: number;
}

export interface LoadAnswer<Item> {
  /** In the server's order. Only their ids are read. */
  items: readonly Partial<Item>[];
  /** The count without filters. */
  total?: number;
  /** The count with the current filters. */
  totalInSet?: number;
  /** The set may have changed while this answer was under way, so its ids are asked for again. */
  isOutdated?: boolean;
}

export interface DataSourceRowArgs<Item> {
  item: Item;
  index: number;
  key: string;
}

export interface DataSourceListArgs<Item> {
  items?: readonly Item[];
  refreshing?: boolean;
  /** Takes effect where the host has `dataSourceGroupItems`. */
  grouped?: boolean;
  listStyle?: StyleValue;
  listProps?: Partial<ListOptions<Item>>;
}

export interface DataSourceEmptyArgs<Item>
  extends Pick<DataSourceListArgs<Item>, 'items' | 'refreshing' | 'listStyle'> {
  verbiage?: Verbiage;
  icon?: IconProps['icon'];
}

export interface DataSourcePartArgs {
  key?: string;
  extraStyle?: StyleValue;
}

export interface DataSourceSectionArgs extends DataSourcePartArgs {
  title: string;
}

export interface DataSourceFooterArgs {
  key?: string;
  waiting?: boolean;
  spinnerSize?: LoadingSpinnerProps['size'];
  waitingGenericRowStyle?: StyleValue;
}
