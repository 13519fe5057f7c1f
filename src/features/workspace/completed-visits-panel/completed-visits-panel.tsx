import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { writeDate } from '#/core/dates/written-dates';
import { isVisitCanceled } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import type { Locale } from '#/locales/terms';
import { sortByTime } from '#/store/toolkit/by-time';
import type { PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import type { DataSourceListArgs } from '#/ui/toolkit/lists/data-source/data-source-types';
import type { ListSection } from '#/ui/toolkit/lists/list/list-props';
import type { VisitRowPress, VisitRowProps } from '#/ui/visits/visit-row/visit-row';
import { VisitSummaryDownload } from '#/ui/visits/visit-summary-download';
import { type EmptyListTexts, VisitViewPanel } from '#/ui/visits/visit-view-panel/visit-view-panel';

export interface CompletedVisitsPanelProps extends PanelProps {
  /** Called once the pressed visit is the session's. */
  onSelectVisit?: (visit: VisitRecord) => unknown;
  /** Puts the rows under a heading for each day. */
  grouped: boolean;
  /** Shows the visit's patient to a patient too. */
  forcePatientView?: boolean;
  defaultSearchText?: string | null;
}

function getClosingDay(visit: VisitRecord, locale: Locale): string {
  const time = dayjs((isVisitCanceled(visit) ? visit.canceled_at : visit.completed_at) ?? null);
  return time.isValid() ? writeDate(locale, time, 'closingDay') : '';
}

/** The server's order, for what is shown before it has answered. */
const latestFirst = (visits: VisitRecord[]) => sortByTime(visits, 'completed_at', 'latest');

/** Past visits, the latest first, each finished one with its summary to download. */
export const CompletedVisitsPanel = componentFactory(
  'CompletedVisitsPanel',
  ({ Parent }) =>
    class CompletedVisitsPanel extends Parent {
      declare readonly props: CompletedVisitsPanelProps;
      static defaultProps = { grouped: true } satisfies Partial<CompletedVisitsPanelProps>;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), visits: args.selectors.getVisitHistory(args.state) };
      }

      override getDataSourceItems(): readonly VisitRecord[] {
        return this.memoize(latestFirst, this.getState('visits'));
      }

      override dataSourceGroupItems(visits: readonly VisitRecord[]): ListSection<VisitRecord>[] {
        const days = new Map<string, VisitRecord[]>();
        for (const visit of visits) {
          const day = getClosingDay(visit, this.getCurrentLocale());
          days.set(day, [...(days.get(day) ?? []), visit]);
        }
        return [...days].map(([title, data]) => ({ title, data }));
      }

      override _renderDataSourceList(args: DataSourceListArgs<VisitRecord>): ReactNode {
        return super._renderDataSourceList({ ...args, grouped: this.props.grouped });
      }

      override getVisitQuery() {
        return { filters: { status: 'recent', kind: 'all', search: this.props.defaultSearchText || undefined } };
      }

      onDownloadVisit({ visit }: VisitRowPress): Promise<void> {
        return this.downloadVisitSummary(visit, this.getState('isPatient'));
      }

      onSelectVisit({ visit }: VisitRowPress): void {
        this.openVisit(visit, () => this.callProvidedCallback('onSelectVisit', visit));
      }

      override getVisitRowProps(): Partial<VisitRowProps> {
        const { forcePatientView } = this.props;
        return {
          forcePatientView,
          showWaitingTime: false,
          onSelect: this.onSelectVisit,
          onDownload: this.onDownloadVisit,
        };
      }

      override getEmptyListTexts(): EmptyListTexts {
        return {
          emptyIcon: 'calendar-without-numbers',
          emptyMessage: this.langTerm('provider_visit_history_no_visits'),
          noItemsFoundMessage: this.langTerm('no_visits_for_search_criteria'),
        };
      }
    },
  { parent: VisitViewPanel, mixins: [VisitSummaryDownload] },
);
