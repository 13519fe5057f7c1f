import { isWorthRepeating } from '#/api/api-error';
import { getLoggableFacts } from '#/api/loggable-facts';
import { mixinFactory } from '#/component/component-factory';
import { markErrorShown } from '#/component/shown-errors';
import type { ResolveArgs } from '#/component/store-binding';
import { GrowingPause } from '#/core/growing-pause';
import { Latest } from '#/core/latest';
import { SessionEndedError } from '#/core/session-ended-error';
import { defineDataSourceItems } from './data-source-items';
import type { LoadAnswer, LoadOptions, LoadRequest } from './data-source-types';

const PAGE_SIZE = 20;
const REST_AFTER_FRUITLESS_PAGE = 1000;
const REPETITION = '_dataSourceRepetition';
const NO_TOTALS = { total: 0, totalInSet: 0 };

interface LoadingState {
  awaitingInitial: boolean | number;
  /** Why the latest load failed. */
  _dataSourceFailure: string | null;
}

/** Further options reach the host's hook. */
type GivenOptions = LoadOptions & Record<string, unknown>;

const startsOver = ({ loadType }: LoadOptions) => loadType === 'initial' || loadType === 'refresh';

/** How much of the list a load brings up to date. A further page doesn't tell what the failed load of the ids would have. */
const reachOf = (options: LoadOptions) => (startsOver(options) ? 2 : options.onlyIDs ? 1 : 0);

/** The second layer of `DataSource`: when to fetch, and which answers count. */
export const defineDataSourceLoading = <Item>() =>
  mixinFactory(
    'DataSourceLoading',
    ({ Parent, componentName }) =>
      class DataSourceLoading extends Parent {
        private readonly _dataSourceLoads = new Latest();
        private _dataSourceFetching: { result: Promise<unknown>; isOutdated: boolean } | undefined;
        private _dataSourceItemCache: readonly Item[] = [];
        /** Of all items that pages have brought. A host may hide some. */
        private readonly _dataSourceLoadedIDs = new Set<string>();
        private _dataSourceIsResting = false;
        /** What has yet to be loaded. */
        private _dataSourceFailedLoad: GivenOptions | undefined;
        private readonly _dataSourcePause = new GrowingPause();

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

        /**
         * Waits for a running load, whose answer may be older than this call; only a further page is then not asked for.
         * Answers nothing where the load was needless, overtaken or failed.
         */
        async dataSourceLoadItems(options: GivenOptions = {}): Promise<LoadAnswer<Item> | undefined> {
          const { onlyIDs, awaitingState = 'dataSource', silent } = options;
          const isNextPage = !onlyIDs && !startsOver(options);
          if (isNextPage && this.countDataSourceItems() >= this.getDataSourceSetTotal()) return undefined;
          while (this._dataSourceFetching) {
            if (isNextPage) return undefined;
            await this._dataSourceFetching.result.catch(() => {});
            // A load that starts over overtakes the others. Those of ids take turns, or an older answer might come last.
            if (!onlyIDs) break;
          }
          if (!this.canUpdateState()) return undefined;

          // Asking for ids overtakes no load, but can be overtaken: its answer may be that of a former filter.
          const isLatest = onlyIDs ? this._dataSourceLoads.watch() : this._dataSourceLoads.begin();
          const result = this.waitOn(awaitingState, () => this.fetchDataSourceItems(options, isNextPage, isLatest));
          const countBefore = this.countDataSourceItems();
          const load = { result, isOutdated: false };
          this._dataSourceFetching = load;
          try {
            const answer = await result;
            // The changes that a page has brought are its own; whether there were others, the host can tell.
            if (!onlyIDs) load.isOutdated = Boolean(answer?.isOutdated);
            if (isLatest()) this.noteDataSourceSuccess(options);
            return answer;
          } catch (error) {
            console.warn(`Error loading DataSource items for ${componentName}`, getLoggableFacts(error));
            if (isLatest()) this.noteDataSourceFailure(error, options);
            if (silent === false) throw markErrorShown(error);
            return undefined;
          } finally {
            if (this._dataSourceFetching === load) this._dataSourceFetching = undefined;
            if (load.isOutdated) this.reloadDataSourceIDs();
            // Among those that had come now stands one that hasn't, such as a new one.
            else if (onlyIDs && this.countDataSourceItems() < countBefore)
              void this.dataSourceLoadItems({ isFollowUp: true });
          }
        }

        private noteDataSourceSuccess(options: LoadOptions): void {
          if (!this._dataSourceFailedLoad || reachOf(options) < reachOf(this._dataSourceFailedLoad)) return;
          this._dataSourceFailedLoad = undefined;
          this._dataSourcePause.reset();
          this.clearDelay(REPETITION);
          if (this.getState('_dataSourceFailure')) this.setState({ _dataSourceFailure: null });
        }

        /** Nobody may be looking, so that a patient who has just come would wait unseen: the load is repeated. */
        private noteDataSourceFailure(error: unknown, options: GivenOptions): void {
          if (error instanceof SessionEndedError) return;
          const former = this._dataSourceFailedLoad;
          if (!former || reachOf(options) >= reachOf(former)) this._dataSourceFailedLoad = options;
          const isRepeated = isWorthRepeating(error);
          if (isRepeated) this.delay(this.repeatDataSourceLoad, this._dataSourcePause.take(), REPETITION);
          // Most are over with the next try, for which no row should move under somebody's finger.
          const isUnnoticed = isRepeated && options.onlyIDs && !former;
          if (!isUnnoticed) this.setState({ _dataSourceFailure: this.getErrorMessage(error) });
        }

        private async repeatDataSourceLoad(): Promise<void> {
          const options = this._dataSourceFailedLoad;
          if (options) await this.dataSourceLoadItems({ ...options, awaitingState: undefined, silent: undefined });
        }

        /** Why the list may lack items, for as long as it does. A host that loads in another way answers for that. */
        getDataSourceFailure(): string | null | undefined {
          return this.getState('_dataSourceFailure');
        }

        /** Loads again what could not be loaded. */
        onDataSourceRetry(): Promise<unknown> {
          return this.dataSourceLoadItems(this._dataSourceFailedLoad);
        }

        /** Which of the listed items have come. Ids alone may name some whose page was never loaded. */
        private findLoadedItems(): boolean[] {
          const ids = this.getDataSourceItemFilterIDs();
          if (!ids) return this.getDataSourceFilteredItems().map(() => true);
          const held = new Set(this.getDataSourceItemIDs().map(String));
          return ids.map((id) => held.has(String(id)) || this._dataSourceLoadedIDs.has(String(id)));
        }

        private countLoadedItems(): number {
          return this.findLoadedItems().filter(Boolean).length;
        }

        /** How many have come without a gap. The next page is that of the first one missing. */
        private countDataSourceItems(): number {
          const loaded = this.findLoadedItems();
          return loaded.includes(false) ? loaded.indexOf(false) : loaded.length;
        }

        /** Whether items were added, removed or renamed, so that others have moved across the edge of this page. */
        private hasDataSourceShifted({ items, total }: LoadAnswer<Item>, offset: number): boolean {
          const listed = this.getDataSourceItemFilterIDs()?.map(String) ?? [];
          const come = new Set(this.getDataSourceItemIDs(items).map(String));
          const isRepeated = listed.slice(0, offset).some((id) => come.has(id));
          const isReplaced = listed.slice(offset, offset + come.size).some((id) => !come.has(id));
          return isRepeated || isReplaced || (total !== undefined && total !== this.getDataSourceItemTotal());
        }

        private async fetchDataSourceItems(options: LoadOptions, isNextPage: boolean, isLatest: () => boolean) {
          const items = this.getDataSourceFilteredItems();
          const count = this.countDataSourceItems();
          const pageSize = this.getDataSourcePageSize();
          const offset = isNextPage ? count - (count % pageSize) : 0;
          const answer = await this.onDataSourceLoadItems({
            items,
            pageSize,
            page: offset / pageSize + 1,
            offset,
            limit: pageSize + (options.onlyIDs ? this.countLoadedItems() : 0),
            ...options,
            loadType: options.loadType ?? 'load',
          });
          if (!isLatest()) return undefined;
          if (!answer || !this.dataSourceIsResponsive()) return answer;

          const hasShifted = isNextPage && !options.isFollowUp && this.hasDataSourceShifted(answer, offset);
          const { total, totalInSet } = options.onlyIDs && answer.items.length === 0 ? NO_TOTALS : answer;
          if (total !== undefined) this.setDataSourceItemTotal(total);
          if (totalInSet !== undefined) this.setDataSourceSetTotal(totalInSet);
          // Or a host that shows a spinner meanwhile would take the records of this very answer for a change.
          if (!options.onlyIDs) {
            this._dataSourceItemCache = this.getDataSourceItems() ?? [];
            for (const id of this.getDataSourceItemIDs(answer.items)) this._dataSourceLoadedIDs.add(String(id));
          }
          this.dataSourceUpdateItemFilterIDs(answer.items, !isNextPage);
          return { ...answer, isOutdated: hasShifted || answer.isOutdated };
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
          // What is being loaded may lack the change.
          if (this._dataSourceFetching) this._dataSourceFetching.isOutdated = true;
          else void this.dataSourceLoadItems({ onlyIDs: true });
        }

        _onDataSourceRefresh(): Promise<unknown> {
          return this.dataSourceLoadItems({ loadType: 'refresh' });
        }

        async _onDataSourceLoad(): Promise<void> {
          if (this._dataSourceIsResting || this._dataSourceFetching) return;
          const before = this.countLoadedItems();
          await this.dataSourceLoadItems({ loadType: 'load' });
          if (this.countLoadedItems() > before) return;

          // The loading row's going makes the list report its end again, which would ask for this page for ever.
          this._dataSourceIsResting = true;
          this.delay(() => (this._dataSourceIsResting = false), REST_AFTER_FRUITLESS_PAGE, '_dataSourceRest');
        }
      },
    defineDataSourceItems<Item>(),
  );
