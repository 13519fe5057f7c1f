import { writeDate } from '#/core/dates/written-dates';
import type { VisitDraft } from '#/core/records/visit';
import type { Locale } from '#/locales/terms';
import type { DataStore } from '#/store/data-store';

/** Any component. */
export interface VisitNamer {
  getCurrentLocale(): Locale;
  getStore(): DataStore;
}

export function writeVisitTime(namer: VisitNamer, { scheduled_at, submitted_at }: VisitDraft): string | undefined {
  const time = scheduled_at || submitted_at;
  return time ? writeDate(namer.getCurrentLocale(), time, 'appointment') : undefined;
}

/** Patient, day and hour, as far as they are known. */
export function nameVisit(namer: VisitNamer, visit: VisitDraft): string {
  const { selectors, getState } = namer.getStore();
  const patient = selectors.getStoredUser(getState(), visit.patient_id) ?? selectors.getVisitPatient(getState(), visit);
  const name = patient?.full_name || visit.patient_data?.full_name;
  return [name, writeVisitTime(namer, visit)].filter(Boolean).join(', ');
}
