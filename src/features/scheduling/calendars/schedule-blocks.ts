import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import type { ScheduleBlock } from '#/core/records/schedule';
import { DAYS_PER_WEEK, type GridPlace, listWeek, MINUTES_PER_DAY, readMinuteOfDay } from './clock-grid';

export interface PlacedBlock extends GridPlace {
  block: ScheduleBlock;
}

/** A repeating block occurs on its weekday, but not in a week that holds one of its exceptions. */
function occursIn(dates: readonly string[], { date = '', repeat, exceptions = [] }: ScheduleBlock): boolean {
  return repeat ? !exceptions.some((exception) => dates.includes(exception)) : dates.includes(date);
}

/** On call takes the left half of a day, and bookable the right one. Any other block fills the day. */
function placeInWeek({ date, available, schedulable }: ScheduleBlock): Pick<GridPlace, 'column' | 'columns'> {
  const weekday = dayjs.utc(date).day();
  if (Boolean(available) === Boolean(schedulable)) return { column: weekday, columns: DAYS_PER_WEEK };
  return { column: 2 * weekday + (available ? 0 : 1), columns: 2 * DAYS_PER_WEEK };
}

/** The blocks of the week that holds the date: the single ones, then the repeating ones. */
export function placeBlocks(blocks: readonly ScheduleBlock[], date: Dayjs): PlacedBlock[] {
  const dates = listWeek(date).map((day) => day.format('YYYY-MM-DD'));
  const shown = blocks.filter((block) => occursIn(dates, block));
  return [...shown.filter(({ repeat }) => !repeat), ...shown.filter(({ repeat }) => repeat)].map((block) => {
    const begin = readMinuteOfDay(block.begin_time);
    // A block until midnight ends at "00:00:00".
    const end = readMinuteOfDay(block.end_time) || MINUTES_PER_DAY;
    return { block, ...placeInWeek(block), begin, length: end - begin };
  });
}
