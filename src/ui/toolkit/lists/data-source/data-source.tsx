import type { ReactNode } from 'react';
import { View } from 'react-native';
import { mixinFactory } from '#/component/component-factory';
import type { Mixin } from '#/framework/component/types';
import type { Style, StyleValue } from '#/framework/theme/style';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { GenericRow } from '#/ui/toolkit/lists/generic-row/generic-row';
import { List } from '#/ui/toolkit/lists/list/list';
import type { ListData, ListItemInfo, ListSection } from '#/ui/toolkit/lists/list/list-props';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { defineDataSourceLoading } from './data-source-loading';
import type {
  DataSourceEmptyArgs,
  DataSourceFooterArgs,
  DataSourceListArgs,
  DataSourcePartArgs,
  DataSourceRowArgs,
  DataSourceSectionArgs,
} from './data-source-types';

const defineDataSource = <Item,>() =>
  mixinFactory(
    'DataSource',
    ({ Parent }) =>
      class DataSource extends Parent {
        /** A host that groups its list supplies the sections, in their order. */
        dataSourceGroupItems?(items: readonly Item[]): readonly ListSection<Item>[];

        /** The host supplies the row. */
        renderDataSourceRow(_args: DataSourceRowArgs<Item>): ReactNode {
          return null;
        }

        /** Has the shown items and the sections worked out anew. */
        invalidateDataSource(): void {
          this.invalidateMemoizeCache('_dataSourceItems');
          this.invalidateMemoizeCache('_dataSourceItemsFiltered');
          this.invalidateMemoizeCache('_dataSourceItemGrouping');
        }

        /** Entries of the host's sheet, which need not have them. */
        private dataSourceStyle(names: string[], extra?: StyleValue): Style {
          return this.style(
            names.flatMap((name) => this.generateStyleNames(null, name)),
            extra,
          );
        }

        /** The list, or the empty state. A failed load stands above the list, or in the place of the empty state. */
        renderDataSource(): ReactNode {
          const items = this.getDataSourceFilteredItems(this._getDataSourceItems());
          const args = { items, refreshing: this.isWaiting('dataSource') };
          const isEmpty = items.length === 0;
          const failure = this.getDataSourceFailure();
          return (
            <>
              {failure ? <LoadFailure alone={isEmpty} message={failure} onRetry={this.onDataSourceRetry} /> : null}
              {isEmpty ? !failure && this.renderDataSourceEmptyList(args) : this._renderDataSourceList(args)}
            </>
          );
        }

        renderDataSourceEmptyList({ verbiage, icon, listStyle }: DataSourceEmptyArgs<Item> = {}): ReactNode {
          return (
            <View
              key="data-source-empty-list"
              style={this.dataSourceStyle(['dataSourceList', 'dataSourceEmptyList'], listStyle)}
            >
              {icon && <Icon icon={icon} style={this.dataSourceStyle(['dataSourceEmptyListIcon'])} />}
              <AdvancedText style={this.dataSourceStyle(['dataSourceEmptyListText'])}>
                {this.formatVerbiageProp(verbiage) || this.langTerm('no_items_found')}
              </AdvancedText>
            </View>
          );
        }

        /** A host overrides this to add `grouped`, `listStyle` or `listProps`. */
        _renderDataSourceList(args: DataSourceListArgs<Item>): ReactNode {
          return this.renderDataSourceList(args);
        }

        renderDataSourceList({ items = [], grouped, listStyle, listProps }: DataSourceListArgs<Item>): ReactNode {
          const group = grouped ? this.dataSourceGroupItems?.bind(this) : undefined;
          const data: ListData<Item> = group
            ? { grouped: true, data: this.memoizeWithCacheID('_dataSourceItemGrouping', group, [items]) }
            : { data: items };
          return (
            <List<Item>
              key="data-source-list"
              testID="dataSourceList"
              style={this.dataSourceStyle(['dataSourceList'], listStyle)}
              keyboardShouldPersistTaps="handled"
              {...data}
              renderItem={this._renderDataSourceRow}
              renderHeader={() => this.renderDataSourceHeader({ key: 'data-source-header' })}
              renderFooter={() => this.renderDataSourceFooter({ key: 'data-source-footer' })}
              renderSeparator={() => this.renderDataSourceSeparator({ key: 'data-source-row-separator' })}
              renderSectionHeader={({ section: { title = '' } }) =>
                this.renderDataSourceSectionHeader({ key: `data-source-section-header-${title}`, title })
              }
              onRefresh={this._onDataSourceRefresh}
              onEndReached={this._onDataSourceLoad}
              {...listProps}
            />
          );
        }

        _renderDataSourceRow({ item, index }: ListItemInfo<Item>): ReactNode {
          const key = `data-source-row-${this.getDataSourceItemID(item) ?? index}`;
          return this.renderDataSourceRow({ item, index, key });
        }

        renderDataSourceSeparator({ key, extraStyle }: DataSourcePartArgs = {}): ReactNode {
          return <View key={key} style={this.dataSourceStyle(['listRowSeparator'], extraStyle)} />;
        }

        renderDataSourceHeader(args: DataSourcePartArgs = {}): ReactNode {
          return this.renderDataSourceSeparator(args);
        }

        renderDataSourceSectionHeader({ key, title, extraStyle }: DataSourceSectionArgs): ReactNode {
          return (
            <View key={key} style={this.dataSourceStyle(['dataSourcerSectionHeader'], extraStyle)}>
              {this.renderDataSourceSeparator()}
              <AdvancedText role="heading" style={this.dataSourceStyle(['sectionHeaderTitle'])}>
                {title}
              </AdvancedText>
              {this.renderDataSourceSeparator()}
            </View>
          );
        }

        dataSourceShouldRenderDefaultWaitingFooter(): boolean {
          return this.dataSourceHasFilterIDs() && this.isWaiting('dataSource');
        }

        renderDataSourceFooter(args: DataSourceFooterArgs = {}): ReactNode {
          const { key, waiting, spinnerSize = 'large', waitingGenericRowStyle } = args;
          if (!waiting && !this.dataSourceShouldRenderDefaultWaitingFooter()) {
            return this.renderDataSourceSeparator({ key });
          }
          const style = this.style(
            { padding: this.styleProp('DEFAULT_PADDING'), alignItems: 'center', justifyContent: 'center' },
            this.dataSourceStyle(['loadingDataRow'], waitingGenericRowStyle),
          );
          return (
            <GenericRow key="data-source-loading-row" testID="dataSourceLoadingRow" activeOpacity={1} style={style}>
              <LoadingSpinner size={spinnerSize} />
            </GenericRow>
          );
        }
      },
    defineDataSourceLoading<Item>(),
  );

/**
 * Shows a list that is loaded page by page. The host names its item type, `mixins: [DataSource<VisitRecord>]`,
 * supplies `getDataSourceItems`, `renderDataSourceRow` and, to fetch, `onDataSourceLoadItems`, and draws
 * `renderDataSource()`. The styles come from the host's sheet.
 */
export function DataSource<Item>(context: Parameters<Mixin>[0]) {
  return defineDataSource<Item>()(context);
}
