import dayjs from 'dayjs';
import timezone from 'dayjs/plugin/timezone';
import utc from 'dayjs/plugin/utc';

dayjs.extend(utc);
dayjs.extend(timezone);

export const MINUTE = 60_000;
export const DAY = 24 * 60 * MINUTE;

/** The instant at which clocks in the zone show that date (YYYY-MM-DD) and time (HH:mm:ss). */
export function instantIn(zone: string | null, date: string, time: string): number {
  return dayjs.tz(`${date}T${time}`, zone ?? 'UTC').valueOf();
}

/** The date (YYYY-MM-DD) in the zone at that instant. */
export function dateIn(zone: string | null, instant: number): string {
  return dayjs(instant)
    .tz(zone ?? 'UTC')
    .format('YYYY-MM-DD');
}

/** How the zone's clocks stand to UTC at present: "-05:00". */
export function offsetOf(zone: string | null): string {
  return dayjs()
    .tz(zone ?? 'UTC')
    .format('Z');
}
