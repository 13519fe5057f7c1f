/*
 * Reads a provider's open appointment times and loads, adds, changes and removes schedule blocks.
 * Loading the blocks goes to version 3 under `providers`, while the changes go to `members`, so
 * the two paths aren't interchangeable. The appointment times are rewritten in local form before
 * the caller sees them.
 */
import { toLocalDate } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';
import type { Schedulability, ScheduleBlock } from '#/core/records/schedule';
import { route } from '../route';
import { path } from '../route-url';
import { gather } from '../translators/entries';
import type { IDs, Maybe, Texts } from './arguments';

type Member = IDs<'practiceID' | 'providerID'>;

interface ScheduleQuery extends Member, Partial<Texts<'date' | 'offset'>> {
  /** Of the visit, in minutes. */
  duration: Maybe<number | string>;
  /**
   * Both an absent value and 0 lead to 30 days, as the default is applied with `||`.
   */
  days?: number;
}

interface BlockRemoval extends Member, IDs<'blockID'>, Partial<Texts<'date'>> {
  /** Removes only the occurrence on `date` of a repeating block. */
  onlySingleBlock?: boolean;
}

export const providerScheduleRoutes = {
  getProviderSchedule: route<ScheduleQuery, { times?: string[] }, { times: string[] }>({
    required: ['practiceID', 'providerID', 'duration'],
    url: ({ practiceID, providerID }) => path`/practices/${practiceID}/members/${providerID}/appointment_times`,
    // Without a date the range begins at the present moment. The offset defaults to the device's
    // own, written without a colon, such as `-0800`.
    data: ({ date, days, duration, offset }) => ({
      begin_date: date || new Date().toISOString(),
      number_of_days: days || 30,
      visit_duration: duration,
      offset: offset || dayjs().format('ZZ'),
    }),
    // The other fields of the answer are kept, and only `times` is replaced, each entry becoming a
    // formatted local time.
    mutator: (answer) => ({ ...answer, times: gather(answer.times).map((time) => toLocalDate(time).format()) }),
  }),

  loadScheduledBlocks: route<Member, Schedulability>({
    required: ['practiceID', 'providerID'],
    version: 3,
    url: ({ practiceID, providerID }) => path`/practices/${practiceID}/providers/${providerID}/schedule_blocks`,
  }),

  addScheduledBlock: route<Member & { block: ScheduleBlock }>({
    required: ['practiceID', 'providerID', 'block'],
    method: 'POST',
    url: ({ practiceID, providerID }) => path`/practices/${practiceID}/members/${providerID}/schedule_blocks`,
    data: ({ block }) => ({ schedule_block: block }),
  }),

  updateScheduledBlock: route<Member & { block: ScheduleBlock }>({
    required: ['practiceID', 'providerID', 'block.id'],
    method: 'PUT',
    // The id comes from the block itself, which is why `block.id` is required rather than just
    // `block`.
    url: ({ practiceID, providerID, block }) =>
      path`/practices/${practiceID}/members/${providerID}/schedule_blocks/${block.id}`,
    data: ({ block }) => ({ schedule_block: block }),
  }),

  deleteScheduledBlock: route<BlockRemoval>({
    required: ['practiceID', 'providerID', 'blockID'],
    method: 'DELETE',
    // The date counts only together with `onlySingleBlock`; without that flag the block is removed
    // as a whole and the date is ignored. `path` escapes the date, so `2030-01-07&x` arrives as
    // one value and can't add a parameter.
    url: ({ practiceID, providerID, blockID, onlySingleBlock, date }) =>
      onlySingleBlock
        ? path`/practices/${practiceID}/members/${providerID}/schedule_blocks/${blockID}?only_this_occurrence=true&date_to_remove=${date}`
        : path`/practices/${practiceID}/members/${providerID}/schedule_blocks/${blockID}`,
  }),
};
