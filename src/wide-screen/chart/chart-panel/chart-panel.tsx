import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { dayjs } from '#/core/dates/dayjs';
import { isHistoricalVisit } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { ChartFragment } from '#/features/chart/chart-fragment/chart-fragment';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { chartPanelStyles } from './chart-panel-styles';

const HOURS_OPEN = 48;

/** A chart closes 48 whole hours after the visit. From then on it only takes addenda. */
function isChartClosed(visit: VisitRecord | undefined): boolean {
  return isHistoricalVisit(visit) && dayjs().diff(visit?.completed_at ?? dayjs(), 'hour') > HOURS_OPEN;
}

/** The current visit's chart under a title. */
export const ChartPanel = componentFactory(
  'ChartPanel',
  ({ Parent }) =>
    class ChartPanel extends Parent {
      override styleSheet = chartPanelStyles;

      onSignNow(): void {
        this.showToastSuccess(this.langTerm('notes_signed_successfully'));
      }

      onSaveNow(): void {
        this.showToastSuccess(this.langTerm('notes_saved_successfully'));
      }

      override render(): ReactNode {
        const { visit } = this.getState();
        const isClosed = isChartClosed(visit);
        return super.render(
          <ChartFragment
            key={visit?.id}
            visit={visit}
            viewOnly={isClosed}
            showAddendum={isClosed}
            onSignNow={this.onSignNow}
            onSaveNow={this.onSaveNow}
            onSaveTemplate={this.onSaveNow}
          />,
        );
      }
    },
  PanelBase,
);
