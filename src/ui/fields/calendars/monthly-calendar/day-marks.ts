import { type DateInput, type Dayjs, dayjs } from '#/core/dates/dayjs';

export interface DateRange {
  startDate?: DateInput;
  /** Today unless given. */
  endDate?: DateInput;
}

export interface DayMarkOptions {
  /** Offered days; marked from today on. */
  highlightedDates?: readonly DateInput[];
  /** Each offers its weekday in every week from today on. */
  recurringDates?: readonly DateInput[];
  selectedDates?: readonly DateInput[];
  range?: DateRange;
  /** Both true unless given. */
  allowPastDate?: boolean;
  allowFutureDate?: boolean;
}

export interface DayMarks {
  today: boolean;
  highlighted: boolean;
  selected: boolean;
  inRange: boolean;
  rangeEdge: boolean;
  disabled: boolean;
}

/** 20261231 for that day on the device's clock, so that days compare as numbers. No date gives NaN, which equals none. */
function toDayNumber(input: DateInput): number {
  const date = dayjs(input ?? null);
  return date.year() * 10_000 + (date.month() + 1) * 100 + date.date();
}

/** Lists of free times run to thousands, so each is read once. */
const dayNumbersByList = new WeakMap<readonly DateInput[], Set<number>>();

function toDayNumbers(dates: readonly DateInput[] = []): Set<number> {
  const numbers = dayNumbersByList.get(dates) ?? new Set(dates.map(toDayNumber));
  dayNumbersByList.set(dates, numbers);
  return numbers;
}

/** Gives the function that tells how a day is marked. */
export function markDays(options: DayMarkOptions, now: Dayjs): (day: Dayjs) => DayMarks {
  const { allowPastDate = true, allowFutureDate = true, recurringDates = [], range } = options;
  const today = toDayNumber(now);
  const highlighted = toDayNumbers(options.highlightedDates);
  const selected = toDayNumbers(options.selectedDates);
  const weekdays = new Set(recurringDates.map((date) => dayjs(date ?? null).day()));
  const start = toDayNumber(range?.startDate);
  const end = toDayNumber(range?.endDate);

  return (day) => {
    const number = toDayNumber(day);
    return {
      today: number === today,
      highlighted: number >= today && (highlighted.has(number) || weekdays.has(day.day())),
      selected: selected.has(number),
      inRange: start <= number && number <= (end || today),
      rangeEdge: number === start || number === end,
      disabled: (!allowPastDate && number < today) || (!allowFutureDate && number > today),
    };
  };
}
