import { type Dayjs, dayjs } from '#/core/dates/dayjs';

/** Either end may be missing while the person is still choosing. */
export interface DateRangeValue {
  startDate?: Dayjs | null;
  endDate?: Dayjs | null;
}

export const CUSTOM_RANGE = 'Custom Range';

type Unit = 'day' | 'week' | 'month';

/** A range around today: each end lies some days away, and then at the edge of its unit. */
export interface RangePreset {
  caption: string;
  testID: string;
  start?: [days: number, unit?: Unit];
  end?: [days: number, unit?: Unit];
}

const TODAY: RangePreset = { caption: 'Today', testID: 'today', start: [0], end: [0] };
const CUSTOM: RangePreset = { caption: CUSTOM_RANGE, testID: 'customRange' };

export const PAST_PRESETS: readonly RangePreset[] = [
  TODAY,
  { caption: 'Yesterday', testID: 'yesterday', start: [-1], end: [-1] },
  { caption: 'This Week', testID: 'thisWeek', start: [0, 'week'], end: [0] },
  { caption: 'Last 7 Days', testID: 'lastSevenDays', start: [-6], end: [0] },
  { caption: 'This Month', testID: 'thisMonth', start: [0, 'month'], end: [0] },
  { caption: 'Last 30 Days', testID: 'lastThirtyDays', start: [-29], end: [0] },
  CUSTOM,
];

export const FUTURE_PRESETS: readonly RangePreset[] = [
  TODAY,
  { caption: 'Tomorrow', testID: 'tomorrow', start: [1], end: [1] },
  { caption: 'This Week', testID: 'thisWeek', start: [0], end: [0, 'week'] },
  { caption: 'Next 7 days', testID: 'nextSevenDays', start: [0], end: [6] },
  { caption: 'Next 30 Days', testID: 'nextThirtyDays', start: [0], end: [29] },
  CUSTOM,
];

/** Nothing for the custom range. */
export function applyPreset({ start, end }: RangePreset, now: Dayjs = dayjs()): DateRangeValue | null {
  if (!start || !end) return null;
  return {
    startDate: now.add(start[0], 'day').startOf(start[1] ?? 'day'),
    endDate: now.add(end[0], 'day').endOf(end[1] ?? 'day'),
  };
}

/** Both ends in the format; one date where they read the same. */
export function writeRange(range: DateRangeValue | null | undefined, format: string, missing = ''): string {
  const [start, end] = [range?.startDate, range?.endDate].map((date) => date?.format(format) ?? '');
  return start && start === end ? start : `${start || missing} - ${end || missing}`;
}
