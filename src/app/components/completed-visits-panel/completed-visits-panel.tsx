import type { PanelProps } from '#/app/components/panel-base/panel-base';
import type { VisitRowPress, VisitRowProps } from '#/app/components/visit-row/visit-row';
import { type EmptyListTexts, VisitViewPanel } from '#/app/components/visit-view-panel/visit-view-panel';
import { componentFactory } from '#/core/component/component-factory';
import type { ResolveArgs } from '#/core/component/store-binding';
import { VisitSummaryDownload } from '#/mixins/visit-summary-download';
import type { VisitRecord } from '#/store/records/visit';

export interface CompletedVisitsPanelProps extends PanelProps {
  /** Called once the pressed visit is the session's. */
  onSelectVisit?: (visit: VisitRecord) => unknown;
  /** Shows the visit's patient to a patient too. */
  forcePatientView?: boolean;
  defaultSearchText?: string | null;
}

/** Past visits, the latest first, each finished one with its summary to download. */
export const CompletedVisitsPanel = componentFactory(
  'CompletedVisitsPanel',
  ({ Parent }) =>
    class CompletedVisitsPanel extends Parent {
      declare readonly props: CompletedVisitsPanelProps;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), visits: args.selectors.getVisitHistory(args.state) };
      }

      override getDataSourceItems(): readonly VisitRecord[] {
        return this.getState('visits');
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
          emptyIcon: 'desk-with-monitor',
          emptyMessage: this.langTerm('provider_visit_history_no_visits'),
          noItemsFoundMessage: this.langTerm('no_visits_for_search_criteria'),
        };
      }
    },
  { parent: VisitViewPanel, mixins: [VisitSummaryDownload] },
);
