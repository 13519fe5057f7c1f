import type { ID } from './id';

export interface ScheduleBlock {
  id?: ID;
  user_id?: ID;
  /** YYYY-MM-DD. A repeating block keeps this date's weekday. */
  date?: string;
  /** HH:mm:ss. */
  begin_time?: string;
  end_time?: string;
  offset?: number | string | null;
  /** Dates on which a repeating block doesn't occur. */
  exceptions?: string[];
  /** The provider is on call. */
  available?: boolean;
  schedulable?: boolean;
  /** Every week. */
  repeat?: boolean;
}

export interface Schedulability {
  schedule_blocks?: ScheduleBlock[];
  unschedulable_blocks?: ScheduleBlock[];
}

/** The open appointments of a practice's external schedule. */
export interface IntegrationSchedulability {
  /** `date` is MM/DD/YYYY and `starttime` HH:mm, both at `offset`. */
  appointments?: { date: string; starttime: string; appointmentid: ID }[];
  /** From UTC: hours between -16 and 16, else minutes. */
  offset?: number | string;
}
