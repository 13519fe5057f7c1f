import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import { getListItemID } from '#/ui/toolkit/lists/list/list-props';

interface ItemsState {
  _dataSourceItemTotal: number;
  _dataSourceSetTotal: number;
  /** Absent while no filter is in force. */
  _dataSourceItemFilterIDs: readonly ID[] | undefined;
}

const INITIAL_STATE: ItemsState = {
  _dataSourceItemTotal: 0,
  _dataSourceSetTotal: 0,
  _dataSourceItemFilterIDs: undefined,
};

const NO_ITEMS: readonly never[] = [];

/** The first layer of `DataSource`: which of the host's items are shown, and how many there are in all. */
export const defineDataSourceItems = <Item>() =>
  mixinFactory(
    'DataSourceItems',
    ({ Parent }) =>
      class DataSourceItems extends Parent {
        override resolveState(args: ResolveArgs) {
          return { ...super.resolveState(args), ...this.getState(INITIAL_STATE) };
        }

        /** The host supplies its items: the same list for as long as they are the same. */
        getDataSourceItems(): readonly Item[] | null | undefined {
          return NO_ITEMS;
        }

        /** True where the server filters and pages: only the items that it has named are shown, in its order. */
        dataSourceIsResponsive(): boolean {
          return false;
        }

        getDataSourceItemID(item: Partial<Item>): ID | null | undefined {
          return getListItemID(item);
        }

        /** Whether a change of this item may have changed the server's set or its order. */
        dataSourceShouldInvalidateItemCache(item: Item, previous: Item): boolean {
          return this.getDataSourceItemID(item) !== this.getDataSourceItemID(previous);
        }

        getDataSourceItemTotal(): number {
          return this.getState('_dataSourceItemTotal');
        }

        getDataSourceSetTotal(): number {
          return this.getState('_dataSourceSetTotal');
        }

        setDataSourceItemTotal(total: number): void {
          this.setStatePassive({ _dataSourceItemTotal: total });
        }

        setDataSourceSetTotal(total: number): void {
          this.setStatePassive({ _dataSourceSetTotal: total });
        }

        /** Whether the server has items at all, whatever the filters. */
        dataSourceHasAnyItems(): boolean {
          return this.getDataSourceItemTotal() > 0;
        }

        /** Whether the server has items that match the filters. */
        dataSourceHasItems(): boolean {
          return this.getDataSourceSetTotal() > 0;
        }

        getDataSourceItemFilterIDs(): readonly ID[] | undefined {
          return this.getState('_dataSourceItemFilterIDs');
        }

        setDataSourceItemFilterIDs(ids: readonly ID[]): void {
          this.setState({ _dataSourceItemFilterIDs: ids });
        }

        clearDataSourceItemFilterIDs(): void {
          this.setState({ _dataSourceItemFilterIDs: undefined });
        }

        dataSourceHasFilterIDs(): boolean {
          return this.dataSourceIsResponsive() && this.getDataSourceItemFilterIDs() !== undefined;
        }

        getDataSourceItemIDs(items: readonly Partial<Item>[] = this.getDataSourceItems() ?? NO_ITEMS): ID[] {
          return items.flatMap((item) => this.getDataSourceItemID(item) ?? []);
        }

        /** Keyed by text, since one answer may give as a number the id that another gives as a text. */
        private indexDataSourceItems(items: readonly Item[]): Map<string, Item> {
          const byID = new Map<string, Item>();
          for (const item of items) {
            const id = this.getDataSourceItemID(item);
            if (id !== undefined && id !== null) byID.set(String(id), item);
          }
          return byID;
        }

        dataSourceUpdateItemFilterIDs(items: readonly Partial<Item>[], reset: boolean): void {
          const kept = reset ? [] : (this.getDataSourceItemFilterIDs() ?? []);
          const ids = new Map([...kept, ...this.getDataSourceItemIDs(items)].map((id) => [String(id), id]));
          this.setDataSourceItemFilterIDs([...ids.values()]);
        }

        /** The items that the list shows. */
        getDataSourceFilteredItems(items: readonly Item[] = this.getDataSourceItems() ?? NO_ITEMS): readonly Item[] {
          const ids = this.getDataSourceItemFilterIDs();
          if (!ids || !this.dataSourceIsResponsive()) return items;
          const pick = (wanted: readonly ID[], all: readonly Item[]) => {
            const byID = this.indexDataSourceItems(all);
            return wanted.map((id) => byID.get(String(id))).filter((item) => item !== undefined);
          };
          return this.memoizeWithCacheID('_dataSourceItemsFiltered', pick, [ids, items]);
        }

        dataSourceItemsDiffer(items: readonly Item[], previousItems: readonly Item[]): boolean {
          const current = this.indexDataSourceItems(items);
          const previous = this.indexDataSourceItems(previousItems);
          if (current.size !== previous.size) return true;
          return [...current].some(([id, item]) => {
            const before = previous.get(id);
            return before === undefined || this.dataSourceShouldInvalidateItemCache(item, before);
          });
        }
      },
  );
