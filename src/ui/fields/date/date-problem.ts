import type { ParsedDate } from '#/core/dates/date-parser';
import { isDayFirst } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';

/** The term that says why a typed text is no date; nothing where only the format can tell. */
export function findDateProblem({ input, month, day, year, format }: Partial<ParsedDate> = {}) {
  if (input && format && isDayFirst(input, format.format)) return 'date_month_first';
  if (Number(month) > 12) return 'date_month_unknown';
  if (year && year.length < (format?.year?.length ?? 0)) return 'date_year_incomplete';
  if (Number(day) > dayjs(`${year}-${month}-01`).daysInMonth()) return 'date_day_unknown';
  return undefined;
}
