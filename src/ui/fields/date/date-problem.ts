import type { ParsedDate } from '#/core/dates/date-parser';
import { dayjs } from '#/core/dates/dayjs';

/** The term that says why a typed text is no date; nothing where only the format can tell. */
export function findDateProblem({ month, day, year, format }: Partial<ParsedDate> = {}) {
  if (Number(month) > 12) return 'date_month_unknown';
  if (year && year.length < (format?.year?.length ?? 0)) return 'date_year_incomplete';
  if (Number(day) > dayjs(`${year}-${month}-01`).daysInMonth()) return 'date_day_unknown';
  return undefined;
}
