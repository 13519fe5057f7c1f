import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { offsetInMinutes, timezoneObjForUser } from '#/core/dates/time-zones';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import type { ScheduleBlock } from '#/core/records/schedule';
import type { UserRecord } from '#/core/records/user';
import type { TextTermKey } from '#/locales/terms';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { DAYS_PER_WEEK, placeInGrid, readMinuteOfDay, toClockTime, writeWeek } from '../clock-grid';
import { ProviderCalendar } from '../provider-calendar';
import { type PlacedBlock, placeBlocks } from '../schedule-blocks';
import { TimeGrid } from '../time-grid/time-grid';
import { availabilityCalendarStyles } from './availability-calendar-styles';

const LEGEND: { kind: ScheduleBlock; term: TextTermKey }[] = [
  { kind: { available: true, schedulable: true }, term: 'schedulable_and_available' },
  { kind: { schedulable: true }, term: 'schedulable_only' },
  { kind: { available: true }, term: 'available_only' },
];

/** The blocks of the provider to whom they belong, and the length of a visit with them. */
interface Schedule {
  providerID: ID;
  blocks: readonly ScheduleBlock[];
  slotMinutes: number;
}

function getKindStyle({ available, schedulable }: ScheduleBlock) {
  if (available) return schedulable ? 'blockContainerAvailableSchedulable' : 'blockContainerAvailable';
  return schedulable ? 'blockContainerSchedulable' : 'blockContainer';
}

/** When a provider is on call or can be booked, week by week. */
export const AvailabilityCalendar = componentFactory(
  'AvailabilityCalendar',
  ({ Parent }) =>
    class AvailabilityCalendar extends Parent {
      override styleSheet = availabilityCalendarStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ schedule?: Schedule }>({ schedule: undefined }) };
      }

      override mayChooseProvider(practice: PracticeRecord | undefined): boolean {
        return Boolean(practice?.allow_availability_provider_search);
      }

      override async loadDays(provider: UserRecord, isWanted: () => boolean): Promise<void> {
        const practiceID = this.getState('practice')?.id;
        if (!practiceID) return;
        const schedulability = await this.ombrixAPI('loadScheduledBlocks', { providerID: provider.id, practiceID });
        const { schedule_blocks: blocks } = schedulability;
        if (blocks) {
          await this.getStore(({ state, selectors, multiDispatchUpdate }) =>
            selectors.getUser(state, provider.id)
              ? multiDispatchUpdate({ data: { users: [{ id: provider.id, schedulability }] } })
              : undefined,
          );
        }
        if (!isWanted()) return;
        const slotMinutes = this.getStore(({ state, selectors }) =>
          selectors.getEstimatedDuration(state, { preferred_physician_id: provider.id }),
        );
        this.setState({ schedule: { providerID: provider.id, blocks: blocks ?? [], slotMinutes } });
      }

      /** On the provider's clock, as the hours of the blocks are. */
      override now(): Dayjs {
        const { selectedProvider, schedule } = this.getState();
        const offset = schedule?.blocks.find((block) => block.offset != null)?.offset ?? undefined;
        if (!selectedProvider?.timezone && offset === undefined) return super.now();
        const minutes = selectedProvider?.timezone
          ? timezoneObjForUser(selectedProvider).offset
          : offsetInMinutes(offset);
        return dayjs(dayjs.utc(super.now().valueOf()).add(minutes, 'minute').format('YYYY-MM-DDTHH:mm:ss'));
      }

      override getRangeText(): string {
        return writeWeek(this.getCurrentLocale(), this.getState('date'));
      }

      private getPlacedBlocks(): PlacedBlock[] {
        const { date, schedule, selectedProvider } = this.getState();
        return schedule && isSameID(schedule.providerID, selectedProvider?.id)
          ? placeBlocks(schedule.blocks, date)
          : [];
      }

      override getFirstMinute(): number {
        const minutes = this.getPlacedBlocks().map(({ begin }) => begin);
        return minutes.length > 0 ? Math.min(...minutes) : super.getFirstMinute();
      }

      private writeMinute(minute: number): string {
        return this.writeDate(toClockTime(minute), 'gridTime');
      }

      private getTimeCaption(minute: number): string | null {
        const { slotMinutes = 1 } = this.getState('schedule') ?? {};
        return (minute / slotMinutes) % 2 === 0 ? this.writeMinute(minute) : null;
      }

      private renderBlock(placed: PlacedBlock, index: number, rowHeight: number, slotMinutes: number): ReactNode {
        const { block } = placed;
        const scale = { pixelsPerMinute: rowHeight / slotMinutes, leastHeight: rowHeight };
        const times = [block.begin_time, block.end_time].map((time) => this.writeMinute(readMinuteOfDay(time)));
        return (
          <View
            key={block.id ?? index}
            accessible
            role="group"
            aria-label={`${this.writeDate(dayjs(block.date), 'weekday')}, ${times.join(' - ')}`}
            testID="scheduleBlock"
            style={[this.style('block', getKindStyle(block)), placeInGrid(placed, scale)]}
          >
            {/* Half a day's column has no room for a time: the hours beside it tell. */}
            {placed.columns === DAYS_PER_WEEK && (
              <AdvancedText allowFontScaling={false} style={this.style('blockText')}>
                {times.join('\n')}
              </AdvancedText>
            )}
          </View>
        );
      }

      override renderControls(): ReactNode {
        return (
          <>
            {super.renderControls()}
            <View style={this.style('legend')}>
              {LEGEND.map(({ kind, term }) => (
                <View key={term} style={this.style('legendEntry')}>
                  <View style={this.style('legendColor', getKindStyle(kind))} />
                  <AdvancedText style={this.style('legendText')}>{this.langTerm(term)}</AdvancedText>
                </View>
              ))}
            </View>
          </>
        );
      }

      override renderView(): ReactNode {
        const { date, schedule } = this.getState();
        const { slotMinutes = 15 } = schedule ?? {};
        if (!(slotMinutes > 0)) return null;
        const rowHeight = this.styleProp('TIME_CELL_HEIGHT') + 1;
        return (
          <>
            {this.renderWeekdays()}
            <TimeGrid
              ref={this.grid}
              columns={DAYS_PER_WEEK}
              rowMinutes={slotMinutes}
              rowHeight={rowHeight}
              getCaption={this.getTimeCaption}
              getNow={this.now}
              todayColumn={this.isSame(date, this.now(), 'week') ? this.now().day() : undefined}
            >
              {this.getPlacedBlocks().map((block, index) => this.renderBlock(block, index, rowHeight, slotMinutes))}
            </TimeGrid>
          </>
        );
      }
    },
  ProviderCalendar,
);
