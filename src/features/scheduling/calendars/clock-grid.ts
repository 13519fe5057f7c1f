import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { inLanguage } from '#/core/dates/written-dates';
import type { Style } from '#/framework/theme/style';
import type { Locale } from '#/locales/terms';

// A grid has a place for each minute that clocks show, so the day of a clock change is as long as any other.

export const MINUTES_PER_DAY = 24 * 60;
export const DAYS_PER_WEEK = 7;

export function getMinuteOfDay(time: Dayjs): number {
  return time.hour() * 60 + time.minute();
}

/** Reads "HH:mm:ss". */
export function readMinuteOfDay(text = ''): number {
  const [hours = 0, minutes = 0] = text.split(':').map(Number);
  return hours * 60 + minutes;
}

/** For writing a time of day. In UTC, where clocks show each minute once. */
export function toClockTime(minute: number): Dayjs {
  return dayjs.utc(0).add(minute, 'minute');
}

export interface GridPlace {
  /** Counted from 0. */
  column: number;
  columns: number;
  /** Both in minutes. */
  begin: number;
  length: number;
}

export interface GridScale {
  pixelsPerMinute: number;
  /** In pixels: what is shorter would not be readable. */
  leastHeight: number;
}

export function placeInGrid({ column, columns, begin, length }: GridPlace, scale: GridScale): Style {
  const { pixelsPerMinute, leastHeight } = scale;
  return {
    position: 'absolute',
    top: begin * pixelsPerMinute,
    height: Math.max(length * pixelsPerMinute, leastHeight),
    left: `${(100 * column) / columns}%`,
    width: `${100 / columns}%`,
  };
}

export function listWeek(date: Dayjs): Dayjs[] {
  // Counted from noon: where clocks change at midnight, a day may have no 00:00.
  const sunday = date.hour(12).subtract(date.day(), 'day');
  return Array.from({ length: DAYS_PER_WEEK }, (_, weekday) => sunday.add(weekday, 'day'));
}

/** "Mar 3 - 9", or "Mar 31 - Apr 6" for a week of two months. */
export function writeWeek(locale: Locale, date: Dayjs): string {
  const week = listWeek(inLanguage(locale, date));
  const [first, last] = [week[0] ?? date, week.at(-1) ?? date];
  const isOneMonth = first.month() === last.month();
  if (locale === 'en_US') return `${first.format('MMM D')} - ${last.format(isOneMonth ? 'D' : 'MMM D')}`;
  return `${first.format(isOneMonth ? 'D' : 'D MMM')} - ${last.format('D MMM')}`;
}
