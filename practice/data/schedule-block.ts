/** Dates (YYYY-MM-DD) and times (HH:mm:ss) are those on the provider's own clock. */
export interface ScheduleBlock {
  id: number;
  user_id: number;
  date: string;
  begin_time: string;
  end_time: string;
  /** Every week from `date` on, but for the `exceptions`. */
  repeat: boolean;
  exceptions: string[];
  available: boolean;
  schedulable: boolean;
}
