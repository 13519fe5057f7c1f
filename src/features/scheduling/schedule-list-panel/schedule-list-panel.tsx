import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { DEFAULT_DATE_FORMAT } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';
import { isSameID } from '#/core/domain/ids';
import { isSchedulerUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { DataSourceListArgs, LoadAnswer, LoadRequest } from '#/ui/toolkit/lists/data-source/data-source-types';
import { StayingCurrent } from '#/ui/visits/staying-current';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import type { VisitRowPress, VisitRowProps } from '#/ui/visits/visit-row/visit-row';
import {
  loadFirstVisits,
  VISITS_PER_PAGE,
  type VisitList,
  type VisitPageQuery,
} from '#/ui/visits/visit-view-panel/load-visit-page';
import { type EmptyListTexts, VisitViewPanel } from '#/ui/visits/visit-view-panel/visit-view-panel';
import { scheduleListPanelStyles } from './schedule-list-panel-styles';

const FURTHER_DAYS = 6;
/** They fill no phone's screen. */
const FEWEST_ROWS = 10;

const getToday = () => dayjs().startOf('day').valueOf();

const isAfterNextDays = ({ scheduled_at }: Partial<VisitRecord>, today: number) =>
  dayjs(scheduled_at).isAfter(dayjs(today).add(FURTHER_DAYS, 'day').endOf('day'));

/** Today and the further days, on the device's clock. The server's search for a provider's name finds others, too. */
const keepListed = <Visit extends Partial<VisitRecord>>(
  visits: readonly Visit[],
  today: number,
  providerID: ID | undefined,
): readonly Visit[] =>
  visits.filter(
    (visit) =>
      !dayjs(visit.scheduled_at).isBefore(today) &&
      !isAfterNextDays(visit, today) &&
      (providerID === undefined || isSameID(visit.preferred_physician_id, providerID)),
  );

/**
 * The appointments of today and the next six days, to open, move, cancel or start. It draws all its rows: whoever
 * scrolls it asks for the next page with `_onDataSourceLoad`.
 */
export const ScheduleListPanel = componentFactory(
  'ScheduleListPanel',
  ({ Parent }) =>
    class ScheduleListPanel extends Parent {
      override styleSheet = scheduleListPanelStyles;
      override readonly listsAppointments = true;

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

      /** Where everybody's appointments are open to all, providers are shown their own. */
      private getSearchedProvider(): UserRecord | undefined {
        const { allowProviderSearch, currentUser } = this.getState();
        return allowProviderSearch && !isSchedulerUser(currentUser) && currentUser?.full_name ? currentUser : undefined;
      }

      /** The server reads days on the account's clock, which may be a day off from the device's. */
      override getVisitQuery() {
        const today = dayjs();
        return {
          filters: {
            status: 'all',
            search: this.getSearchedProvider()?.full_name,
            beginning: today.subtract(1, 'day').format(DEFAULT_DATE_FORMAT),
            through: today.add(FURTHER_DAYS + 1, 'day').format(DEFAULT_DATE_FORMAT),
          },
        };
      }

      /** Goes on to the next pages while too little of what came is shown to scroll by. */
      override async onDataSourceLoadItems(request: LoadRequest<VisitRecord>): Promise<LoadAnswer<VisitRecord>> {
        const answer = await super.onDataSourceLoadItems(request);
        if (request.onlyIDs) return answer;
        const { items, totalInSet = 0 } = answer;
        const today = getToday();
        const listed = Math.min(request.page * VISITS_PER_PAGE, totalInSet);
        // The server goes by time: all that follows comes after the last day, too.
        if (items.some((visit) => isAfterNextDays(visit, today))) return { ...answer, totalInSet: listed };
        if (listed === totalInSet || keepListed(items, today, this.getSearchedProvider()?.id).length > FEWEST_ROWS)
          return answer;
        const further = await this.onDataSourceLoadItems({ ...request, page: request.page + 1 });
        return { ...further, items: [...items, ...further.items] };
      }

      override getDataSourceFilteredItems(items?: readonly VisitRecord[]): readonly VisitRecord[] {
        const visits = super.getDataSourceFilteredItems(items);
        return this.memoizeWithCacheID('listed', keepListed, [visits, getToday(), this.getSearchedProvider()?.id]);
      }

      override dataSourceShouldInvalidateItemCache(visit: VisitRecord, former: VisitRecord): boolean {
        return (
          super.dataSourceShouldInvalidateItemCache(visit, former) ||
          visit.state !== former.state ||
          visit.scheduled_at !== former.scheduled_at
        );
      }

      override async refreshAppointments(): Promise<void> {
        await this.dataSourceLoadItems({ onlyIDs: true });
      }

      /** In full, since nothing tells that an appointment got another hour. */
      override loadShownVisits(query: VisitPageQuery, limit: number) {
        return loadFirstVisits(this, query, limit);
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

      onStartVisit({ visit }: VisitRowPress): Promise<unknown> {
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
        return !this.getState('allowProviderSearch') && !this.getSearchedProvider();
      }

      override getEmptyListTexts(): EmptyListTexts {
        return {
          emptyIcon: 'scheduling',
          emptyMessage: this.langTerm('provider_no_scheduled_visits'),
          noItemsFoundMessage: this.langTerm('no_visits_for_search_criteria'),
        };
      }
    },
  { parent: VisitViewPanel, mixins: [VideoChatActions, StayingCurrent] },
);
