import { mixinFactory } from '#/component/component-factory';
import { markErrorShown } from '#/component/shown-errors';
import type { ResolveArgs } from '#/component/store-binding';
import { SessionEndedError } from '#/core/session-ended-error';
import { defineDataSourceItems } from './data-source-items';
import type { LoadAnswer, LoadOptions, LoadRequest } from './data-source-types';

const PAGE_SIZE = 20;
const REST_AFTER_FRUITLESS_PAGE = 1000;
const NO_TOTALS = { total: 0, totalInSet: 0 };

interface LoadingState {
  awaitingInitial: boolean | number;
  /** Why the latest load failed. */
  _dataSourceFailure: string | null;
}

const startsOver = ({ loadType }: LoadOptions) => loadType === 'initial' || loadType === 'refresh';

/** The second layer of `DataSource`: when to fetch, and which answers count. */
export const defineDataSourceLoading = <Item>() =>
  mixinFactory(
    'DataSourceLoading',
    ({ Parent, componentName }) =>
      class DataSourceLoading extends Parent {
        /** Only the answer of the latest frame counts. */
        private _currentDataLoadingFrame = 1;
        private _dataSourceFetching: { result: Promise<unknown>; onlyIDs?: boolean; isOutdated?: boolean } | undefined;
        private _dataSourceItemCache: readonly Item[] = [];
        private _dataSourceIsResting = false;
        private _dataSourceFailedLoad: LoadOptions = {};

        override resolveState(args: ResolveArgs) {
          // Raised from the start, so that the first drawing already shows the host's spinner.
          const loading = this.getState<LoadingState>({ awaitingInitial: true, _dataSourceFailure: null });
          return { ...super.resolveState(args), ...loading };
        }

        override componentMounting(): void {
          super.componentMounting();
          void this.dataSourceLoadItems({ loadType: 'initial', awaitingState: 'initial' });
        }

        getDataSourcePageSize(): number {
          return PAGE_SIZE;
        }

        /** The host fetches here. A responsive one stores the records, unless `onlyIDs` is set, and answers them. */
        async onDataSourceLoadItems(_request: LoadRequest<Item>): Promise<LoadAnswer<Item> | undefined> {
          return { items: [] };
        }

        dataSourceLoadedItemsResponse(
          items?: readonly Partial<Item>[] | null,
          total?: number | null,
          totalInSet?: number | null,
        ): LoadAnswer<Item> {
          return { items: items ?? [], total: total ?? undefined, totalInSet: totalInSet ?? undefined };
        }

        /** Answers nothing where the load was needless, overtaken or failed. Further options reach the host's hook. */
        async dataSourceLoadItems(
          options: LoadOptions & Record<string, unknown> = {},
        ): Promise<LoadAnswer<Item> | undefined> {
          const { onlyIDs, awaitingState = 'dataSource', silent } = options;
          const isNextPage = !onlyIDs && !startsOver(options);
          if (isNextPage && this.countDataSourceItems() >= this.getDataSourceSetTotal()) return undefined;
          if (this._dataSourceFetching) {
            if (!startsOver(options)) return undefined;
            await this._dataSourceFetching.result.catch(() => {});
          }
          if (!this.canUpdateState()) return undefined;

          // Asking for ids overtakes no load, but can be overtaken: its answer may be that of a former filter.
          const frame = onlyIDs ? this._currentDataLoadingFrame : ++this._currentDataLoadingFrame;
          const result = this.waitOn(awaitingState, () => this.fetchDataSourceItems(options, isNextPage, frame));
          const load = { result, onlyIDs, isOutdated: false };
          this._dataSourceFetching = load;
          const isOvertaken = () => frame !== this._currentDataLoadingFrame;
          try {
            const answer = await result;
            if (answer?.isOutdated) load.isOutdated = true;
            if (this.getState('_dataSourceFailure') && !isOvertaken()) this.setState({ _dataSourceFailure: null });
            return answer;
          } catch (error) {
            console.warn(`Error loading DataSource items for ${componentName}: ${String(error)}`);
            if (!isOvertaken()) this.noteDataSourceFailure(error, options);
            if (silent === false) throw markErrorShown(error);
            return undefined;
          } finally {
            if (this._dataSourceFetching === load) this._dataSourceFetching = undefined;
            if (load.isOutdated) void this.dataSourceLoadItems({ onlyIDs: true });
          }
        }

        private noteDataSourceFailure(error: unknown, options: LoadOptions): void {
          if (error instanceof SessionEndedError) return;
          this._dataSourceFailedLoad = options;
          this.setState({ _dataSourceFailure: this.getErrorMessage(error) });
        }

        /** Why the list may lack items, for as long as it does. A host that loads in another way answers for that. */
        getDataSourceFailure(): string | null | undefined {
          return this.getState('_dataSourceFailure');
        }

        /** Loads again what could not be loaded. */
        onDataSourceRetry(): Promise<unknown> {
          const { onlyIDs, ...options } = this._dataSourceFailedLoad;
          return this.dataSourceLoadItems(onlyIDs ? { loadType: 'refresh' } : options);
        }

        /** How many the server has named, of which a host may hide some. */
        private countDataSourceItems(): number {
          return (this.getDataSourceItemFilterIDs() ?? this.getDataSourceFilteredItems()).length;
        }

        private async fetchDataSourceItems(options: LoadOptions, isNextPage: boolean, frame: number) {
          const items = this.getDataSourceFilteredItems();
          const count = this.countDataSourceItems();
          const pageSize = this.getDataSourcePageSize();
          const pagesBefore = isNextPage ? Math.floor(count / pageSize) : 0;
          const answer = await this.onDataSourceLoadItems({
            items,
            pageSize,
            page: pagesBefore + 1,
            offset: pagesBefore * pageSize,
            limit: options.onlyIDs ? count + pageSize : pageSize,
            ...options,
            loadType: options.loadType ?? 'load',
          });
          if (frame !== this._currentDataLoadingFrame) return undefined;
          if (!answer || !this.dataSourceIsResponsive()) return answer;

          const { total, totalInSet } = options.onlyIDs && answer.items.length === 0 ? NO_TOTALS : answer;
          if (total !== undefined) this.setDataSourceItemTotal(total);
          if (totalInSet !== undefined) this.setDataSourceSetTotal(totalInSet);
          // Or a host that shows a spinner meanwhile would take the records of this very answer for a change.
          if (!options.onlyIDs) this._dataSourceItemCache = this.getDataSourceItems() ?? [];
          this.dataSourceUpdateItemFilterIDs(answer.items, !isNextPage);
          return answer;
        }

        /** The host's items. When they have changed, the server is asked again which of them belong to the set. */
        _getDataSourceItems(): readonly Item[] {
          const track = (given: readonly Item[] | null | undefined) => {
            const items = given ?? [];
            const previous = this._dataSourceItemCache;
            this._dataSourceItemCache = items;
            if (this.dataSourceHasFilterIDs() && this.dataSourceItemsDiffer(items, previous))
              this.reloadDataSourceIDs();
            return items;
          };
          return this.memoizeWithCacheID('_dataSourceItems', track, [this.getDataSourceItems()]);
        }

        private reloadDataSourceIDs(): void {
          // A running page load is itself the cause of the change; a running ids-only load may have missed it.
          if (this._dataSourceFetching?.onlyIDs) this._dataSourceFetching.isOutdated = true;
          else void this.dataSourceLoadItems({ onlyIDs: true });
        }

        _onDataSourceRefresh(): Promise<unknown> {
          return this.dataSourceLoadItems({ loadType: 'refresh' });
        }

        async _onDataSourceLoad(): Promise<void> {
          if (this._dataSourceIsResting || this._dataSourceFetching) return;
          const before = this.countDataSourceItems();
          await this.dataSourceLoadItems({ loadType: 'load' });
          if (this.countDataSourceItems() > before) return;

          // The loading row's going makes the list report its end again, which would ask for this page for ever.
          this._dataSourceIsResting = true;
          this.delay(() => (this._dataSourceIsResting = false), REST_AFTER_FRUITLESS_PAGE, '_dataSourceRest');
        }
      },
    defineDataSourceItems<Item>(),
  );
