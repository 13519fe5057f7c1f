import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { CalendarRow } from '#/ui/fields/calendars/calendar-row/calendar-row';
import { SelectBoxField, type SelectBoxFieldProps } from '#/ui/fields/select-box/select-box-field';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { dateRangeFieldStyles } from './date-range-styles';
import { CUSTOM_RANGE, type DateRangeValue, writeRange } from './date-ranges';

export type DateRangeAccordionFieldProps = SelectBoxFieldProps<DateRangeValue | null>;

const MISSING = '_'.repeat(10);

/** These look back from the present moment, not from the end of the day. Without dates, the calendars open. */
const PRESETS: readonly (readonly [caption: string, getRange?: (now: Dayjs) => DateRangeValue])[] = [
  ['Today', (now) => ({ startDate: now.startOf('day'), endDate: now })],
  [
    'Yesterday',
    (now) => ({ startDate: now.subtract(1, 'day').startOf('day'), endDate: now.subtract(1, 'day').endOf('day') }),
  ],
  ['Last 7 Days', (now) => ({ startDate: now.subtract(7, 'day'), endDate: now })],
  ['Last 30 Days', (now) => ({ startDate: now.subtract(30, 'day'), endDate: now })],
  ['This Month', (now) => ({ startDate: now.startOf('month'), endDate: now })],
  [
    'Last Month',
    (now) => ({
      startDate: now.subtract(1, 'month').startOf('month'),
      endDate: now.subtract(1, 'month').endOf('month'),
    }),
  ],
  [CUSTOM_RANGE],
];

/** Past days: a list of presets, or a calendar for each end, unfold below the field. */
export const DateRangeAccordionField = componentFactory(
  'DateRangeAccordionField',
  ({ Parent }) =>
    class DateRangeAccordionField extends Parent {
      declare readonly props: DateRangeAccordionFieldProps;
      static defaultProps = { canClear: false } satisfies Partial<DateRangeAccordionFieldProps>;
      override styleSheet = dateRangeFieldStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isCalendarShown: false }) };
      }

      override togglePopup(visible?: boolean, event?: unknown): void {
        super.togglePopup(visible, event);
        if (!this.getState('popupVisible')) this.setState({ isCalendarShown: false });
      }

      override getShownText(): string {
        return writeRange(this.value<DateRangeValue | null>(), 'M/D/YYYY', MISSING);
      }

      onSelectStartDate(startDate: Dayjs): void {
        this.value({ ...this.value<DateRangeValue | null>(), startDate });
      }

      onSelectEndDate(day: Dayjs): void {
        this.value({ ...this.value<DateRangeValue | null>(), endDate: day.endOf('day') }, { userInitiated: true });
        this.togglePopup(false);
      }

      private onOptionClick(getRange: ((now: Dayjs) => DateRangeValue) | undefined): void {
        if (!getRange) {
          this.setState({ isCalendarShown: true });
          return;
        }
        this.value(getRange(dayjs()), { userInitiated: true });
        this.togglePopup(false);
      }

      private renderCalendars(): ReactNode {
        const { startDate, endDate } = this.value<DateRangeValue | null>() ?? {};
        const range = startDate ? { startDate, endDate: endDate ?? startDate } : undefined;
        return (
          <>
            <CalendarRow
              caption={this.langTerm('start_date')}
              date={startDate}
              range={range}
              expanded={!startDate}
              onSelectDate={this.onSelectStartDate}
            />
            <CalendarRow
              caption={this.langTerm('end_date')}
              date={endDate}
              range={range}
              expanded={Boolean(startDate) && !endDate}
              onSelectDate={this.onSelectEndDate}
            />
          </>
        );
      }

      override renderPopup(): ReactNode {
        const { popupVisible, isCalendarShown } = this.getState();
        if (!popupVisible || this.isLocked()) return null;
        return (
          <View style={this.style('choices')}>
            {isCalendarShown
              ? this.renderCalendars()
              : PRESETS.map(([caption, getRange]) => (
                  <Touchable
                    key={caption}
                    role="button"
                    testID={`option-${caption}`}
                    style={this.style('preset')}
                    onPress={() => this.onOptionClick(getRange)}
                  >
                    <AdvancedText style={this.style('rowCaption')}>{caption}</AdvancedText>
                  </Touchable>
                ))}
          </View>
        );
      }
    },
  SelectBoxField,
);
