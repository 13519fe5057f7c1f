import { type Dayjs, dayjs } from './dayjs';

// Times stay instants from the server's list to the booking: a clock's reading can stand for two, or for none.

/** The first of each instant, in the order given. */
export function toInstants(texts: readonly string[]): Dayjs[] {
  return [...new Set(texts.map((text) => dayjs(text).valueOf()))].map((time) => dayjs(time));
}

export function listTimesOfDay(times: readonly Dayjs[] | undefined, day: Dayjs | null): Dayjs[] {
  if (!day || !times) return [];
  const [start, end] = [day.startOf('day').valueOf(), day.endOf('day').valueOf()];
  return times.filter((time) => start <= time.valueOf() && time.valueOf() <= end);
}
