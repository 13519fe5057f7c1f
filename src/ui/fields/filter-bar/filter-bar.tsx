import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { DelayHandle } from '#/framework/component/delays';
import type { FieldHandle } from '#/ui/fields/field/field-props';
import { filterBarStyles } from './filter-bar-styles';

export interface Filters {
  search: string | null;
}

export interface FilterChange {
  filters: Filters;
  /** As they were before the last edit. */
  _filters: Filters;
}

export interface FilterBarProps extends ComponentProps {
  /** How long after the last edit the host is told, in milliseconds. */
  searchDelay: number;
  onChange?(change: FilterChange): unknown;
}

/** The base of the filter fields above a list: a burst of edits becomes one report. State keys are the fields' names. */
export const FilterBar = componentFactory(
  'FilterBar',
  ({ Parent }) =>
    class FilterBar extends Parent {
      declare readonly props: FilterBarProps;
      static defaultProps = { searchDelay: 1000 } satisfies Partial<FilterBarProps>;
      override styleSheet = filterBarStyles;
      private pendingReport: DelayHandle | undefined;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<Filters>({ search: null }) };
      }

      /** A bar with more fields answers them all. */
      getFiltersFromState(): Filters {
        return { search: this.getState('search') };
      }

      onChange(_filters: Filters): void {
        const report = () => this.callProvidedCallback('onChange', { filters: this.getFiltersFromState(), _filters });
        this.pendingReport = this.delay(report, this.props.searchDelay, 'filterChangeDelay');
      }

      /** The `onChange` of each field. */
      onFieldValueChange(value: unknown, _event: unknown, field: FieldHandle): void {
        const name = field.getFieldName();
        if (!name) return;
        const before = this.getFiltersFromState();
        this.setState({ [name]: value });
        this.onChange(before);
      }

      /** Answers false, so that the focus stays in the search field. */
      onSearchSubmit(): false {
        this.pendingReport?.resolve();
        return false;
      }
    },
);
