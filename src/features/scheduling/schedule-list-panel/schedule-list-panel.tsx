import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { DEFAULT_DATE_FORMAT } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';
import { isSameID } from '#/core/domain/ids';
import { isSchedulerUser } from '#/core/domain/roles';
import type { VisitRecord } from '#/core/records/visit';
import type { DataSourceListArgs } from '#/ui/toolkit/lists/data-source/data-source-types';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import type { VisitRowPress, VisitRowProps } from '#/ui/visits/visit-row/visit-row';
import type { VisitList } from '#/ui/visits/visit-view-panel/load-visit-page';
import { type EmptyListTexts, VisitViewPanel } from '#/ui/visits/visit-view-panel/visit-view-panel';
import { scheduleListPanelStyles } from './schedule-list-panel-styles';

const FURTHER_DAYS = 6;

/**
 * The appointments of today and the next six days, to open, move, cancel or start. It draws all its rows: whoever
 * scrolls it asks for the next page with `_onDataSourceLoad`.
 */
export const ScheduleListPanel = componentFactory(
  'ScheduleListPanel',
  ({ Parent }) =>
    class ScheduleListPanel extends Parent {
      override styleSheet = scheduleListPanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          visits: selectors.getScheduledVisits(state),
          allowProviderSearch: Boolean(selectors.getCurrentPractice(state)?.allow_scheduling_provider_search),
          selectedVisitID: selectors.getCurrentlySelectedVisitID(state),
        };
      }

      override getDataSourceItems(): readonly VisitRecord[] {
        return this.getState('visits');
      }

      /** Where everybody's appointments are open to all, providers begin with their own. */
      private getSearch(): string | undefined {
        const { allowProviderSearch, currentUser } = this.getState();
        return (allowProviderSearch && !isSchedulerUser(currentUser) && currentUser?.full_name) || undefined;
      }

      override getVisitQuery() {
        const today = dayjs();
        return {
          filters: {
            status: 'all',
            search: this.getSearch(),
            beginning: today.format(DEFAULT_DATE_FORMAT),
            through: today.add(FURTHER_DAYS, 'day').format(DEFAULT_DATE_FORMAT),
          },
        };
      }

      override fetchVisits(query: Parameters<VisitList['fetchVisits']>[0]) {
        return this.ombrixAPI('getScheduledVisits', query);
      }

      onSelectVisit({ visit }: VisitRowPress): void {
        const info = { visitID: visit.id, patientID: visit.patient_id };
        this.openVisit(visit, () => this.toggleSideBar(true, undefined, info));
      }

      onReScheduleVisit({ visit }: VisitRowPress): void {
        const info = { visitID: visit.id, patientID: visit.patient_id };
        this.openVisit(visit, () => {
          this.toggleSideBar(true, undefined, info);
          this.getApp().selectSideBarTab('scheduler');
        });
      }

      async onDeclineVisit({ visit }: VisitRowPress): Promise<void> {
        if (!(await this.cancelVisit(visit)) || !isSameID(visit.id, this.getState('selectedVisitID'))) return;
        this.toggleSideBar(false);
        await this.resetVisit();
      }

      override leaveCanceledVisit(): void {}

      onStartVisit({ visit }: VisitRowPress): Promise<void> {
        this.abandonOpening();
        return this.startVisit(visit);
      }

      override getVisitRowProps(): Partial<VisitRowProps> {
        return {
          onSelect: this.onSelectVisit,
          onReSchedule: this.onReScheduleVisit,
          onDecline: this.onDeclineVisit,
          onStart: this.onStartVisit,
        };
      }

      override _renderDataSourceList(args: DataSourceListArgs<VisitRecord>): ReactNode {
        return super._renderDataSourceList({ ...args, listProps: { simpleView: true } });
      }

      override _shouldRenderEmptyRoomMessage(): boolean {
        return !this.getState('allowProviderSearch') && !this.getSearch();
      }

      override getEmptyListTexts(): EmptyListTexts {
        return {
          emptyIcon: 'scheduling',
          emptyMessage: this.langTerm('provider_no_scheduled_visits'),
          noItemsFoundMessage: this.langTerm('no_visits_for_search_criteria'),
        };
      }
    },
  { parent: VisitViewPanel, mixins: [VideoChatActions] },
);
