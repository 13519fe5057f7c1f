/**
 * Converts hours and days to milliseconds, counting a day as 24 hours even when clocks change.
 */
export const MILLISECONDS_PER_MINUTE = 60_000;
export const MILLISECONDS_PER_HOUR = 3_600_000;
export const MILLISECONDS_PER_DAY = 86_400_000;

export function hoursToMS(hours: number): number {
  return hours * MILLISECONDS_PER_HOUR;
}

export function daysToMS(days: number): number {
  return days * MILLISECONDS_PER_DAY;
}
