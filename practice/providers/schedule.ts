/*
 * Works out from a provider's calendar blocks and booked visits when visits can take place. Blocks
 * hold local dates and times and may repeat weekly; they are first turned into spans of instants
 * in the provider's time zone, and bookings become spans as well. Finding free times and checking
 * a single slot then come down to comparing spans. Nothing is cached, so each call sees the
 * current blocks and visits.
 */
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import type { ScheduleBlock } from '../data/schedule-block';
import type { User } from '../data/user';
import { BOOKED_STATES, type Visit } from '../data/visit';
import { DAY, instantIn, MINUTE } from '../data/zoned-dates';
import { Input } from '../http/input';

const DEFAULT_MINUTES = 15;

/** In milliseconds since the epoch; the end is not part of it. */
export interface Span {
  start: number;
  end: number;
}

/** How long a visit takes: the provider's own length comes before the practice's. */
export function minutesWith(provider: User, practice: Practice): number {
  const [own, usual] = [provider, practice].map(({ preferences }) =>
    new Input(preferences).number('estimated_duration_in_minutes'),
  );
  // A length of 0 counts as not set: with 0 for the provider and 20 for the practice the result is
  // 20.
  return own || usual || DEFAULT_MINUTES;
}

/**
 * Spans that only touch don't overlap, so a visit can begin at 9:15 when another ends at 9:15.
 */
const overlaps = (a: Span, b: Span) => a.start < b.end && b.start < a.end;
const dateOf = (time: number) => new Date(time).toISOString().slice(0, 10);

export function blocksOf({ data }: Platform, provider: User): ScheduleBlock[] {
  return data.scheduleBlocks.filter((block) => block.user_id === provider.id);
}

/** Null for a provider who can't be booked. */
export function schedulabilityOf(platform: Platform, provider: User) {
  const blocks = blocksOf(platform, provider);
  // One schedulable block makes the provider bookable, but the answer holds all the blocks, those
  // for being on call included.
  return blocks.some((block) => block.schedulable) ? { schedule_blocks: blocks, unschedulable_blocks: [] } : null;
}

export function addDailySchedule({ data }: Platform, provider: User): void {
  // Seven weekly blocks, begun on each of the last seven days, cover every weekday. Today is
  // covered by the one from seven days ago.
  for (let daysAgo = 1; daysAgo <= 7; daysAgo++) {
    data.scheduleBlocks.add({
      id: data.nextID(),
      user_id: provider.id,
      date: dateOf(Date.now() - daysAgo * DAY),
      begin_time: '08:00:00',
      end_time: '20:00:00',
      repeat: true,
      exceptions: [],
      available: true,
      schedulable: true,
    });
  }
}

function occursOn(block: ScheduleBlock, date: string): boolean {
  // Both dates are read as midnight UTC, so the difference is in whole days. A repeating block of
  // the 3rd occurs on the 10th and the 17th, but never before the 3rd.
  const days = (Date.parse(date) - Date.parse(block.date)) / DAY;
  return (block.repeat ? days >= 0 && days % 7 === 0 : days === 0) && !block.exceptions.includes(date);
}

/** The provider's bookable hours that touch the span. Each day is placed by itself, so clock changes are kept. */
function openHours(platform: Platform, provider: User, span: Span): Span[] {
  const blocks = blocksOf(platform, provider).filter((block) => block.schedulable);
  const instant = (date: string, time: string) => instantIn(provider.timezone, date, time);

  const hours: Span[] = [];
  // The dates are counted in UTC, and the provider's local date may be a day off. A day more on
  // either side makes up for that, and the filter at the end drops what misses the span.
  for (let day = span.start - DAY; day <= span.end + DAY; day += DAY) {
    const date = dateOf(day);
    for (const block of blocks.filter((candidate) => occursOn(candidate, date))) {
      hours.push({ start: instant(date, block.begin_time), end: instant(date, block.end_time) });
    }
  }
  return hours.filter((open) => overlaps(open, span));
}

/**
 * An excepted visit is left out, so that it doesn't stand in its own way.
 */
function bookings({ data }: Platform, provider: User, except?: Visit): Span[] {
  return data.visits
    .filter(
      (visit) =>
        visit !== except && visit.preferred_physician_id === provider.id && BOOKED_STATES.includes(visit.state),
    )
    .map((visit) => {
      // A visit without a time gets NaN here. It then overlaps nothing, because comparisons with
      // NaN are false.
      const start = Date.parse(visit.scheduled_at ?? '');
      return { start, end: start + visit.estimated_duration_in_minutes * MINUTE };
    });
}

/** When visits of that length can begin within the span, earliest first. */
export function freeTimes(platform: Platform, provider: User, span: Span, minutes: number): number[] {
  const length = minutes * MINUTE;
  const booked = bookings(platform, provider);
  const times = new Set<number>();
  for (const open of openHours(platform, provider, span)) {
    // Starts are counted from the block's opening, not from the span's start. For 13:00 to 15:30
    // and 40 minutes they are 13:00, 13:40 and 14:20; a visit from 15:00 would end too late. The
    // length must be above 0.
    for (let start = open.start; start + length <= open.end; start += length) {
      const slot = { start, end: start + length };
      // Only the start has to lie within the span. The set keeps a start once when two blocks both
      // offer it.
      if (start >= span.start && start < span.end && !booked.some((other) => overlaps(other, slot))) times.add(start);
    }
  }
  return [...times].sort((a, b) => a - b);
}

export function isBooked(platform: Platform, provider: User, slot: Span, except?: Visit): boolean {
  return bookings(platform, provider, except).some((other) => overlaps(other, slot));
}

export function isWithinOpenHours(platform: Platform, provider: User, slot: Span): boolean {
  // The slot must fit into a single block. Two blocks that meet at 12:00 don't make room for a
  // visit from 11:45 to 12:15.
  return openHours(platform, provider, slot).some((open) => open.start <= slot.start && slot.end <= open.end);
}
