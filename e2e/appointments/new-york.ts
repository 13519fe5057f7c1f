import type { PhoneOptions } from '../harness/journey';

export const NEW_YORK = 'America/New_York';
export const NEXT_YEAR = new Date().getFullYear() + 1;

/** A phone in New York whose clock shows that instant, so that a journey knows its calendar. The platform books ahead. */
export function inNewYork(now: string): PhoneOptions {
  return { timezoneId: NEW_YORK, prepare: (page) => page.clock.setSystemTime(new Date(now)) };
}
