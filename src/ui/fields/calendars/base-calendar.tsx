import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { type DateInput, type Dayjs, dayjs } from '#/core/dates/dayjs';
import { inLanguage } from '#/core/dates/written-dates';
import { buildMonthGrid, type MonthGrid, SEVEN_DAYS } from './month-grid';

const MODE = { DAY: 0, WEEK: 1, MONTH: 2 } as const;
export type CalendarMode = (typeof MODE)[keyof typeof MODE];

const STEP_UNITS = { [MODE.DAY]: 'day', [MODE.WEEK]: 'week', [MODE.MONTH]: 'month' } as const;
const HOURS = Array.from({ length: 24 }, (_, h) => ({ h, text: `${h % 12 || 12}${h < 12 ? 'am' : 'pm'}` }));

export interface BaseCalendarProps extends ComponentProps {
  date?: DateInput;
  /** Stands in for the device's clock. */
  now?: DateInput;
  /** After each step by `onPrev` or `onNext`. */
  onRangeChange?: () => unknown;
}

/** The base of all calendars: the shown date, the steps from it, and its month's grid. All on the device's clock. */
export const BaseCalendar = componentFactory(
  'BaseCalendar',
  ({ Parent }) =>
    class BaseCalendar extends Parent {
      declare readonly props: BaseCalendarProps;
      static MODE = MODE;
      readonly MODE = MODE;
      readonly twentyFourHours = HOURS;
      readonly sevenDays = SEVEN_DAYS;
      private readonly grids = new Map<string, MonthGrid>();

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ mode: CalendarMode; date: Dayjs }>({ mode: MODE.WEEK, date: this.now() }),
        };
      }

      now(): Dayjs {
        return dayjs(this.props.now ?? undefined);
      }

      /** Shows the date, or today. */
      resetDate(date?: DateInput): void {
        const shown = dayjs(date ?? null);
        this.setState({ date: shown.isValid() ? shown : this.now() });
      }

      isSame(first: DateInput, second: DateInput, unit: 'day' | 'week' | 'month' = 'day'): boolean {
        return Boolean(first && second) && dayjs(first).isSame(second, unit);
      }

      private step(count: number, unit: 'day' | 'week' | 'month' | 'year'): void {
        this.setState({ date: this.getState('date').add(count, unit) });
      }

      onPrev(): void {
        this.step(-1, STEP_UNITS[this.getState('mode')]);
        this.callProvidedCallback('onRangeChange');
      }

      onNext(): void {
        this.step(1, STEP_UNITS[this.getState('mode')]);
        this.callProvidedCallback('onRangeChange');
      }

      onPrevMonth(): void {
        this.step(-1, 'month');
      }

      onNextMonth(): void {
        this.step(1, 'month');
      }

      onPrevYear(): void {
        this.step(-1, 'year');
      }

      onNextYear(): void {
        this.step(1, 'year');
      }

      /** The grid of the shown date's month. */
      getCalendar(): MonthGrid {
        const date = this.getState('date');
        const key = date.format('YYYYMM');
        const grid = this.grids.get(key) ?? buildMonthGrid(date);
        this.grids.set(key, grid);
        return grid;
      }

      getWeekdays(): string[] {
        return SEVEN_DAYS.map((weekday) => inLanguage(this.getCurrentLocale(), dayjs().day(weekday)).format('dddd'));
      }

      getWeekdaysShort(): string[] {
        return SEVEN_DAYS.map((weekday) => inLanguage(this.getCurrentLocale(), dayjs().day(weekday)).format('ddd'));
      }
    },
);
