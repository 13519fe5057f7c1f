import type { Dayjs } from '#/core/dates/dayjs';

/** Weeks from Sunday to Saturday, each day at its start. */
export type MonthGrid = readonly (readonly Dayjs[])[];

export const SEVEN_DAYS = [0, 1, 2, 3, 4, 5, 6] as const;

/** The weeks that the date's month touches. */
export function buildMonthGrid(date: Dayjs): MonthGrid {
  // Counted from noon: where clocks change at midnight, a day may have no 00:00.
  const first = date.date(1).hour(12);
  const weeks = Math.ceil((first.day() + first.daysInMonth()) / SEVEN_DAYS.length);
  return Array.from({ length: weeks }, (_, week) =>
    SEVEN_DAYS.map((weekday) => first.add(week * SEVEN_DAYS.length + weekday - first.day(), 'day').startOf('day')),
  );
}
