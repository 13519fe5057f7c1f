import { type Dayjs, dayjs } from './dayjs';

// Times stay instants from the server's list to the booking: a clock's reading can stand for two, or for none.

/** Each instant once, the earliest first. */
export function toInstants(texts: readonly string[]): Dayjs[] {
  return [...new Set(texts.map((text) => dayjs(text).valueOf()))].sort((a, b) => a - b).map((time) => dayjs(time));
}

export function listTimesOfDay(times: readonly Dayjs[] | undefined, day: Dayjs | null): Dayjs[] {
  if (!day || !times) return [];
  const [start, end] = [day.startOf('day').valueOf(), day.endOf('day').valueOf()];
  return times.filter((time) => start <= time.valueOf() && time.valueOf() <= end);
}
