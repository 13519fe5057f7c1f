import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { DateInput, Dayjs } from '#/core/dates/dayjs';
import type { DateRange } from '#/ui/fields/calendars/monthly-calendar/day-marks';
import { MonthlyCalendar } from '#/ui/fields/calendars/monthly-calendar/monthly-calendar';
import { ExpandableRow, type ExpandableRowProps } from '#/ui/toolkit/lists/expandable-row/expandable-row';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { calendarRowStyles } from './calendar-row-styles';

export interface CalendarRowProps extends ExpandableRowProps {
  caption?: string;
  /** Shown until a day is picked. */
  date?: DateInput;
  range?: DateRange;
  showMonthControls?: boolean;
  showYearControls?: boolean;
  /** The row stays open: its owner closes it through `expanded`. */
  onSelectDate?: (date: Dayjs) => unknown;
}

/** A caption and a date that open into a calendar. */
export const CalendarRow = componentFactory(
  'CalendarRow',
  ({ Parent }) =>
    class CalendarRow extends Parent {
      declare readonly props: CalendarRowProps;
      override styleSheet = calendarRowStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ date: Dayjs | null }>({ date: null }) };
      }

      onSelectDate(date: Dayjs): unknown {
        this.setState({ date });
        return this.callProvidedCallback('onSelectDate', date);
      }

      override render(): ReactNode {
        const { caption = '', range, showMonthControls, showYearControls } = this.props;
        const date = this.getState('date') ?? this.props.date;
        return super.render(
          <>
            <View style={this.style('captionLine')}>
              <AdvancedText numberOfLines={1} style={this.style('caption', !date && 'captionWithoutDate')}>
                {date ? `${caption}: ${this.writeDate(date, 'numericDay')}` : caption}
              </AdvancedText>
            </View>
            {this.isComponentFlag('expanded') && (
              <MonthlyCalendar
                date={date}
                range={range}
                showMonthControls={showMonthControls}
                showYearControls={showYearControls}
                onSelectDate={this.onSelectDate}
              />
            )}
          </>,
        );
      }
    },
  ExpandableRow,
);
