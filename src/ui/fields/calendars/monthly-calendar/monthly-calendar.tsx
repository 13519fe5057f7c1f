import type { ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { DateInput, Dayjs } from '#/core/dates/dayjs';
import { inLanguage } from '#/core/dates/written-dates';
import { capitalize } from '#/core/utils/text';
import { BaseCalendar, type BaseCalendarProps } from '#/ui/fields/calendars/base-calendar';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { chosenButtonState } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { type DayMarkOptions, type DayMarks, markDays } from './day-marks';
import { monthlyCalendarStyles } from './monthly-calendar-styles';

const STEP_BUTTONS = {
  onPrevMonth: { icon: 'chevron-left', eventID: 'prevMonth', testID: 'calendarPreviousMonth', term: 'previous_month' },
  onNextMonth: { icon: 'chevron-right', eventID: 'nextMonth', testID: 'calendarNextMonth', term: 'next_month' },
  onPrevYear: { icon: 'chevron-left', eventID: 'prevYear', testID: 'calendarPreviousYear', term: 'previous_year' },
  onNextYear: { icon: 'chevron-right', eventID: 'nextYear', testID: 'calendarNextYear', term: 'next_year' },
} as const;

type Step = keyof typeof STEP_BUTTONS;

/** What a host of the calendar hands on to it. */
export interface MonthlyCalendarOptions extends DayMarkOptions {
  /** Opens on the first of `highlightedDates` in place of `date`. */
  firstHighlightedDate?: boolean;
  /** True unless given. */
  showMonthControls?: boolean;
  showYearControls?: boolean;
  /** Covers the calendar with a spinner. */
  waiting?: boolean;
  onSelectDate?(date: Dayjs, highlighted: boolean, selected: boolean): unknown;
}

export interface MonthlyCalendarProps extends BaseCalendarProps, MonthlyCalendarOptions {}

const swallowPress = () => {};

/** A month grid on which a day is picked. */
export const MonthlyCalendar = componentFactory(
  'MonthlyCalendar',
  ({ Parent }) =>
    class MonthlyCalendar extends Parent {
      declare readonly props: MonthlyCalendarProps;
      override styleSheet = monthlyCalendarStyles;
      private readonly dayHandlers = new Map<string, () => void>();

      override componentMounting(): void {
        super.componentMounting();
        this.resolveInitialDate();
      }

      onPropUpdated_date(date: DateInput, _previous: DateInput, initial: boolean): void {
        if (date && !initial) this.resetDate(date);
      }

      onPropUpdated_highlightedDates(_dates: unknown, _previous: unknown, initial: boolean): void {
        if (!initial) this.resolveInitialDate();
      }

      resolveInitialDate(): void {
        const { firstHighlightedDate, highlightedDates, date } = this.props;
        this.resetDate((firstHighlightedDate && highlightedDates?.[0]) || date);
      }

      /** The press handler of one day. */
      onSelectDate(date: Dayjs, highlighted: boolean, selected: boolean): () => void {
        const key = [date.valueOf(), highlighted, selected].join();
        const handler =
          this.dayHandlers.get(key) ??
          (() => {
            this.triggerUserInteraction();
            this.runHandler(() => this.props.onSelectDate?.(date, highlighted, selected));
          });
        this.dayHandlers.set(key, handler);
        return handler;
      }

      private renderStepButton(step: Step): ReactNode {
        const { term, ...button } = STEP_BUTTONS[step];
        return (
          <IconButton
            {...button}
            aria-label={this.langTerm(term)}
            size={this.styleProp('ICON_SIZE_SMALL')}
            containerStyle={this.style('controlButton')}
            onPress={this[step]}
          />
        );
      }

      private renderControlGroup(back: Step, label: string, forward: Step): ReactNode {
        return (
          <View style={this.style('controlGroup')}>
            {this.renderStepButton(back)}
            <AdvancedText aria-live="polite" numberOfLines={1} style={this.style('controlLabel')}>
              {label}
            </AdvancedText>
            {this.renderStepButton(forward)}
          </View>
        );
      }

      renderControls(): ReactNode {
        const { showMonthControls = true, showYearControls } = this.props;
        if (!showMonthControls && !showYearControls) return null;
        const date = this.getState('date');
        const month = capitalize(
          inLanguage(this.getCurrentLocale(), date).format(showYearControls ? 'MMMM' : 'MMMM YYYY'),
        );
        return (
          // A press that misses a button must not close the row around the calendar.
          <Pressable accessible={false} tabIndex={-1} style={this.style('controls')} onPress={swallowPress}>
            {showMonthControls && this.renderControlGroup('onPrevMonth', month, 'onNextMonth')}
            {showYearControls && this.renderControlGroup('onPrevYear', date.format('YYYY'), 'onNextYear')}
          </Pressable>
        );
      }

      renderWeekday(name: string): ReactNode {
        return (
          <AdvancedText key={name} style={this.style('weekday', 'weekdayText')}>
            {name.toUpperCase()}
          </AdvancedText>
        );
      }

      private renderDay(day: Dayjs, marks: DayMarks): ReactNode {
        const { today, highlighted, selected, inRange, rangeEdge, disabled } = marks;
        const isInMonth = day.month() === this.getState('date').month();
        const cellMarks = this.style(
          (inRange || highlighted) && 'inRange',
          rangeEdge && 'rangeEdge',
          selected && 'selectedDate',
        );
        const textMarks = this.style(
          isInMonth && 'selectedMonth',
          today && 'currentDay',
          selected && 'selectedDateText',
          rangeEdge && 'rangeEdgeText',
        );
        const name = this.writeDate(day, 'fullDay');
        return (
          <Touchable
            key={day.day()}
            aria-label={highlighted ? `${name}, ${this.langTerm('available')}` : name}
            {...chosenButtonState(selected || rangeEdge)}
            testID={`${isInMonth ? 'calendarDay' : 'unselectedMonthCalendarDay'}${day.date()}`}
            disabled={disabled || this.props.waiting}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('dayContainer', !disabled && cellMarks)}
            onPress={this.onSelectDate(day, highlighted, selected)}
          >
            <AdvancedText style={this.style('day', !disabled && textMarks)}>{day.date()}</AdvancedText>
          </Touchable>
        );
      }

      renderCalendar(): ReactNode {
        const marksOf = markDays(this.props, this.now());
        return this.getCalendar().map((week, index) => (
          <View key={index} style={this.style('week')}>
            {week.map((day) => this.renderDay(day, marksOf(day)))}
          </View>
        ));
      }

      override render(): ReactNode {
        const { style, testID, waiting } = this.props;
        return (
          <View style={this.style('container', style)} testID={testID} aria-busy={waiting}>
            {this.renderControls()}
            <View aria-hidden style={this.style('week')}>
              {this.getWeekdaysShort().map(this.renderWeekday)}
            </View>
            {this.renderCalendar()}
            {waiting && (
              <View style={this.style('waiting')}>
                <LoadingSpinner size="large" />
              </View>
            )}
          </View>
        );
      }
    },
  BaseCalendar,
);
