import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { offsetInMinutes } from '#/core/dates/time-zones';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { listOf } from '#/core/utils/lists';
import { toNumber } from '#/core/utils/values';
import { getPreferenceValue } from '../models/preferences';
import { getCurrentVisitProvider } from '../models/session-visit';
import { getStoredUser } from '../models/users';
import { getCurrentVisit, getScheduledVisits } from '../models/visits';
import type { StoreState } from '../template';
import { createSelector, memoize } from '../toolkit/create-selector';

const DEFAULT_DURATION_MINUTES = 15;

export interface VisitWithDetails extends VisitRecord {
  start: Dayjs;
  end: Dayjs;
  patient: UserRecord | undefined;
  provider: UserRecord | undefined;
  /** The start lies in the past. */
  completed: boolean;
}

/** For how many minutes the visit is booked: its provider may have a length of their own, else its practice has one. */
export function getEstimatedDuration(state: StoreState, visit: Partial<VisitRecord> | undefined): number {
  const owners = [visit?.practice_id, visit?.preferred_physician_id, visit?.id, visit?.visit_type_id] as const;
  const preference = getPreferenceValue(state, 'estimated_duration_in_minutes', undefined, ...owners);
  const minutes = toNumber(preference, DEFAULT_DURATION_MINUTES);
  return minutes > 0 ? minutes : DEFAULT_DURATION_MINUTES;
}

const startOf = memoize((visit: VisitRecord) => dayjs(visit.scheduled_at));

const withDetails = memoize(
  (
    visit: VisitRecord,
    patient: UserRecord | undefined,
    provider: UserRecord | undefined,
    minutes: number,
    completed: boolean,
  ): VisitWithDetails => {
    const start = startOf(visit);
    return { ...visit, start, end: start.add(minutes, 'minute'), patient, provider, completed };
  },
);

/** The same list for as long as it holds the same items. */
const sameList = memoize((...visits: VisitWithDetails[]) => visits);

export const getScheduledVisitsWithDetails = createSelector([(state: StoreState) => state], (state) => {
  const now = Date.now();
  const visits = getScheduledVisits(state).map((visit) => {
    return withDetails(
      visit,
      getStoredUser(state, visit.patient_id),
      getStoredUser(state, visit.preferred_physician_id),
      getEstimatedDuration(state, visit),
      startOf(visit).valueOf() < now,
    );
  });
  return sameList(...visits);
});

/** Whether the patient picks the time of a visit that staff have proposed. */
export const getCurrentVisitScheduledTimeCanSelect = (state: StoreState): boolean =>
  Boolean(
    getCurrentVisitProvider(state)?.is_scheduling_available && getCurrentVisit(state)?.needs_patient_confirmation,
  );

/** The external schedule's appointment at the chosen time: null when there is none, nothing without such a schedule. */
export function getCurrentVisitAthenaAppointmentID(state: StoreState): ID | null | undefined {
  const schedule = getCurrentVisitProvider(state)?.integration_schedulability;
  const appointments = listOf(schedule?.appointments);
  if (appointments.length === 0) return undefined;

  const chosen = dayjs(state.data.session.visit.scheduledAt);
  if (!chosen.isValid()) return null;
  // Shifted in UTC, because a shift from local time is an hour off around the device's own clock changes.
  const shifted = chosen.utc().add(offsetInMinutes(schedule?.offset), 'minute');
  const date = shifted.format('MM/DD/YYYY');
  const time = shifted.format('HH:mm');
  return appointments.find((entry) => entry?.date === date && entry.starttime === time)?.appointmentid ?? null;
}
