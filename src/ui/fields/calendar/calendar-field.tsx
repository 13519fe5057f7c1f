import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { getDateWithFormat } from '#/core/dates/dates';
import type { DateInput, Dayjs } from '#/core/dates/dayjs';
import { MonthlyCalendar, type MonthlyCalendarOptions } from '#/ui/fields/calendars/monthly-calendar/monthly-calendar';
import { SelectBoxField, type SelectBoxFieldProps } from '#/ui/fields/select-box/select-box-field';

export interface CalendarFieldProps extends SelectBoxFieldProps<Dayjs | null>, Omit<MonthlyCalendarOptions, 'range'> {
  format: string;
  /** Takes only a day that is highlighted or already selected. */
  forceDateSelection?: boolean;
}

/** Shows a date, and unfolds a calendar below it when pressed. */
export const CalendarField = componentFactory(
  'CalendarField',
  ({ Parent }) =>
    class CalendarField extends Parent {
      declare readonly props: CalendarFieldProps;
      static defaultProps = { format: 'M/D/YYYY', canClear: false } satisfies Partial<CalendarFieldProps>;

      private getDate(): Dayjs | undefined {
        const date = this.memoize(getDateWithFormat, this.value<DateInput>(), this.props.format);
        return date.isValid() ? date : undefined;
      }

      override getShownText(): string {
        return this.getDate()?.format(this.props.format) ?? '';
      }

      onSelectDate(date: Dayjs, highlighted: boolean, selected: boolean): unknown {
        if (this.props.forceDateSelection && !highlighted && !selected) return undefined;
        this.clearError();
        this.value(date);
        this.togglePopup(false);
        return this.callProvidedCallback('onSelectDate', date, highlighted, selected);
      }

      override renderPopup(): ReactNode {
        if (!this.getState('popupVisible') || this.isLocked()) return null;
        const { props } = this;
        return (
          <MonthlyCalendar
            date={this.getDate()}
            highlightedDates={props.highlightedDates}
            firstHighlightedDate={props.firstHighlightedDate}
            recurringDates={props.recurringDates}
            selectedDates={props.selectedDates}
            showMonthControls={props.showMonthControls}
            showYearControls={props.showYearControls}
            allowPastDate={props.allowPastDate}
            allowFutureDate={props.allowFutureDate}
            waiting={props.waiting}
            onSelectDate={this.onSelectDate}
          />
        );
      }
    },
  SelectBoxField,
);
