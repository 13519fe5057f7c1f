import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { DEFAULT_DATE_FORMAT } from '#/core/dates/dates';
import type { Dayjs } from '#/core/dates/dayjs';
import { inLanguage } from '#/core/dates/written-dates';
import { isSameID } from '#/core/domain/ids';
import type { PracticeRecord } from '#/core/records/practice';
import type { UserRecord } from '#/core/records/user';
import { capitalize } from '#/core/utils/text';
import { fetchUnlisted } from '#/push/visit-event';
import { reload } from '#/store/reload';
import type { VisitWithDetails } from '#/store/selectors/schedule';
import type { CalendarMode } from '#/ui/fields/calendars/base-calendar';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { chosenButtonState } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { DAYS_PER_WEEK, getMinuteOfDay, listWeek, placeInGrid, toClockTime, writeWeek } from '../clock-grid';
import { ProviderCalendar, type ProviderCalendarProps } from '../provider-calendar';
import { TimeGrid } from '../time-grid/time-grid';
import { eventCalendarStyles } from './event-calendar-styles';

const EVENTS_PER_MONTH_DAY = 2;
const UNITS = ['day', 'week', 'month'] as const;

export interface EventCalendarProps extends ProviderCalendarProps {
  /** When an appointment of the day view is pressed. */
  onSelectEvent?: (event: VisitWithDetails) => unknown;
  onModeChange?: (mode: CalendarMode) => unknown;
}

/** One provider's appointments in a day, a week or a month. */
export const EventCalendar = componentFactory(
  'EventCalendar',
  ({ Parent }) =>
    class EventCalendar extends Parent {
      declare readonly props: EventCalendarProps;
      override styleSheet = eventCalendarStyles;
      override readonly listsAppointments = true;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          scheduledVisits: args.selectors.getScheduledVisitsWithDetails(args.state),
        };
      }

      override mayChooseProvider(practice: PracticeRecord | undefined): boolean {
        return Boolean(practice?.allow_scheduling_provider_search);
      }

      private getUnit(): (typeof UNITS)[number] {
        return UNITS[this.getState('mode')];
      }

      /** A month is filled up with days of its neighbors. */
      private listDrawnDays(): readonly Dayjs[] {
        const { date, mode } = this.getState();
        if (mode === this.MODE.MONTH) return this.getCalendar().flat();
        return mode === this.MODE.WEEK ? listWeek(date) : [date];
      }

      /** The server reads days on the account's clock, which may be a day off from the device's. */
      override async loadDays({ full_name }: UserRecord, isWanted: () => boolean): Promise<void> {
        const days = this.listDrawnDays();
        const filters = {
          search: full_name,
          beginning: days[0]?.subtract(1, 'day').format(DEFAULT_DATE_FORMAT),
          through: days.at(-1)?.add(1, 'day').format(DEFAULT_DATE_FORMAT),
        };
        const answer = await reload(this, () => this.ombrixAPI('getScheduledVisits', { page: -1, filters }));
        if (!isWanted()) return;
        // What would be drawn all the same has been moved, perhaps to another provider, or canceled.
        const drawn = days.flatMap((day) => this.getFilteredEvents(day, 'day'));
        await fetchUnlisted(this, drawn, answer.visits);
      }

      onStateUpdated_mode(_mode: CalendarMode, _previous?: CalendarMode, initial?: boolean): void {
        if (!initial) this.runHandler(this.reload);
      }

      onStateUpdated_date(_date: Dayjs, _previous?: Dayjs, initial?: boolean): void {
        if (!initial) this.runHandler(this.reload);
      }

      private getFilteredEvents(date: Dayjs, unit: (typeof UNITS)[number]): VisitWithDetails[] {
        const { scheduledVisits, selectedProvider } = this.getState();
        if (!selectedProvider) return [];
        return scheduledVisits
          .filter(
            ({ preferred_physician_id, start }) =>
              isSameID(preferred_physician_id, selectedProvider.id) && start.isSame(date, unit),
          )
          .sort((first, second) => first.start.valueOf() - second.start.valueOf());
      }

      override getFirstMinute(): number {
        const minutes = this.getFilteredEvents(this.getState('date'), this.getUnit()).map(({ start }) =>
          getMinuteOfDay(start),
        );
        return minutes.length > 0 ? Math.min(...minutes) : super.getFirstMinute();
      }

      private setMode(mode: CalendarMode): void {
        if (mode === this.getState('mode')) return;
        this.setState({ mode });
        this.callProvidedCallback('onModeChange', mode);
      }

      private showDay(date: Dayjs): void {
        this.setState({ date });
        this.setMode(this.MODE.DAY);
      }

      private onEventPress(event: VisitWithDetails): unknown {
        if (this.getState('mode') === this.MODE.DAY) return this.callProvidedCallback('onSelectEvent', event);
        return this.showDay(event.start);
      }

      override getRangeText(): string {
        const { date, mode } = this.getState();
        if (mode === this.MODE.DAY) return this.writeDate(date, 'calendarDay');
        if (mode === this.MODE.WEEK) return writeWeek(this.getCurrentLocale(), date);
        return capitalize(inLanguage(this.getCurrentLocale(), date).format('MMMM'));
      }

      private renderMode(mode: CalendarMode, index: number): ReactNode {
        const isChosen = mode === this.getState('mode');
        const name = this.langTerm(UNITS[mode]);
        return (
          <Button
            key={index}
            theme={isChosen ? 'default' : 'white'}
            caption={name.charAt(0).toUpperCase()}
            aria-label={name}
            eventID={`calendarMode${capitalize(UNITS[mode])}`}
            {...chosenButtonState(isChosen)}
            onPress={() => this.setMode(mode)}
          />
        );
      }

      override renderControls(): ReactNode {
        const { DAY, WEEK, MONTH } = this.MODE;
        return super.renderControls(<View style={this.style('modes')}>{[DAY, WEEK, MONTH].map(this.renderMode)}</View>);
      }

      private writeTime(time: Dayjs): string {
        return this.writeDate(time, 'gridTime');
      }

      private renderGridEvent(event: VisitWithDetails, column: number, columns: number): ReactNode {
        const { start, end, patient, completed } = event;
        const place = { column, columns, begin: getMinuteOfDay(start), length: end.diff(start, 'minute') };
        const scale = { pixelsPerMinute: this.getRowHeight() / 60, leastHeight: this.styleProp('EVENT_HEIGHT') };
        const isLong = columns === 1;
        const longText = `${this.writeTime(start)} - ${this.writeTime(end)}   ${patient?.full_name ?? ''}`;
        return (
          <Touchable
            key={event.id}
            aria-label={longText}
            testID="calendarEvent"
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={[this.style('event', completed && 'completedEvent'), placeInGrid(place, scale)]}
            onPress={() => this.runHandler(() => this.onEventPress(event))}
          >
            <AdvancedText
              allowFontScaling={false}
              numberOfLines={1}
              style={this.style('eventText', isLong ? 'longEventText' : 'weekEventText')}
            >
              {isLong ? longText : this.writeTime(start)}
            </AdvancedText>
          </Touchable>
        );
      }

      private getRowHeight(): number {
        return this.styleProp('HOUR_CELL_HEIGHT') + 1;
      }

      private getHour(minute: number): string {
        return this.writeDate(toClockTime(minute), 'gridHour');
      }

      private renderGrid(columns: number, todayColumn: number | undefined, events: ReactNode): ReactNode {
        return (
          <TimeGrid
            ref={this.grid}
            columns={columns}
            rowMinutes={60}
            rowHeight={this.getRowHeight()}
            getCaption={this.getHour}
            todayColumn={todayColumn}
            getNow={this.now}
          >
            {events}
          </TimeGrid>
        );
      }

      private renderDayView(date: Dayjs): ReactNode {
        const events = this.getFilteredEvents(date, 'day');
        return this.renderGrid(
          1,
          this.isSame(date, this.now()) ? 0 : undefined,
          events.map((event) => this.renderGridEvent(event, 0, 1)),
        );
      }

      private renderWeekView(date: Dayjs): ReactNode {
        const events = this.getFilteredEvents(date, 'week');
        return (
          <>
            {this.renderWeekdays()}
            {this.renderGrid(
              DAYS_PER_WEEK,
              this.isSame(date, this.now(), 'week') ? this.now().day() : undefined,
              events.map((event) => this.renderGridEvent(event, event.start.day(), DAYS_PER_WEEK)),
            )}
          </>
        );
      }

      private renderMonthDay(day: Dayjs): ReactNode {
        const events = this.getFilteredEvents(day, 'day');
        const isToday = this.isSame(day, this.now());
        const more = events.length - EVENTS_PER_MONTH_DAY;
        const moreText = more > 0 ? this.langTerm('more_items', { count: more }) : null;
        const times = events.slice(0, EVENTS_PER_MONTH_DAY).map(({ start }) => this.writeTime(start));
        return (
          <Touchable
            key={day.day()}
            aria-label={[this.writeDate(day, 'fullDay'), ...times, moreText].filter(Boolean).join(', ')}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('monthDay')}
            onPress={() => this.showDay(day)}
          >
            <View style={this.style('monthDayNumber', isToday && 'monthToday')}>
              <AdvancedText
                style={this.style(
                  'monthDayText',
                  this.isSame(day, this.getState('date'), 'month') && 'monthDayTextShown',
                  isToday && 'monthTodayText',
                )}
              >
                {day.date()}
              </AdvancedText>
            </View>
            {times.map((time, index) => (
              <View key={index} style={this.style('event', events[index]?.completed && 'completedEvent')}>
                <AdvancedText allowFontScaling={false} numberOfLines={1} style={this.style('eventText')}>
                  {time}
                </AdvancedText>
              </View>
            ))}
            {moreText && <AdvancedText style={this.style('moreText')}>{moreText}</AdvancedText>}
          </Touchable>
        );
      }

      private renderMonthView(): ReactNode {
        return (
          <>
            <View aria-hidden style={this.style('weekdays', 'monthWeekdays')}>
              {this.getWeekdaysShort().map((name) => (
                <View key={name} style={this.style('weekday')}>
                  <AdvancedText allowFontScaling={false} style={this.style('weekdayName')}>
                    {name.toUpperCase()}
                  </AdvancedText>
                </View>
              ))}
            </View>
            <ScrollView style={this.style('month')} nestedScrollEnabled>
              {this.getCalendar().map((week, index) => (
                <View key={index} style={this.style('monthWeek')}>
                  {week.map(this.renderMonthDay)}
                </View>
              ))}
            </ScrollView>
          </>
        );
      }

      override renderView(): ReactNode {
        const { date, mode } = this.getState();
        if (mode === this.MODE.MONTH) return this.renderMonthView();
        return mode === this.MODE.WEEK ? this.renderWeekView(date) : this.renderDayView(date);
      }
    },
  ProviderCalendar,
);
