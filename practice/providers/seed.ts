import type { Platform } from '../area';
import type { ScheduleBlock } from '../data/schedule-block';
import { DAY, dateIn } from '../data/zoned-dates';
import { seededUser } from '../users/seed';
import { blocksOf } from './schedule';

type Kind = Pick<ScheduleBlock, 'begin_time' | 'end_time' | 'available' | 'schedulable'>;

/** One of each kind: on call and bookable, bookable only, on call only. */
const WORKDAY: Kind[] = [
  { begin_time: '09:00:00', end_time: '12:00:00', available: true, schedulable: true },
  { begin_time: '13:00:00', end_time: '15:30:00', available: false, schedulable: true },
  { begin_time: '16:00:00', end_time: '18:00:00', available: true, schedulable: false },
];

/** The second provider's days differ from the first one's, who is there from 8 to 20. */
export function seedSchedules(platform: Platform): void {
  const { data } = platform;
  const colleague = seededUser(platform, 'colleague@example.test');
  for (const block of blocksOf(platform, colleague)) data.scheduleBlocks.remove(block);
  for (let daysAgo = 1; daysAgo <= 7; daysAgo++) {
    const date = dateIn(colleague.timezone, Date.now() - daysAgo * DAY);
    for (const kind of WORKDAY)
      data.scheduleBlocks.add({
        ...kind,
        id: data.nextID(),
        user_id: colleague.id,
        date,
        repeat: true,
        exceptions: [],
      });
  }
}
