import { isRefusal } from '#/api/api-error';
import type { VisitRecord } from '#/core/records/visit';
import { reload } from '#/store/reload';
import type { Services } from './visit-event';

/** Loads what a patient's family has before it: visits that are booked or half requested, and those that wait or run. */
export async function reloadFamilyVisits(app: Services): Promise<VisitRecord[]> {
  const { ombrixAPI } = app.getAPI();
  const [planned, open] = await Promise.all([
    reload(app, () => ombrixAPI.getScheduledVisitsForPatients()),
    // A platform may keep the waiting list to its staff.
    reload(app, () => ombrixAPI.getVisits({ page: -1 })).catch((error: unknown) => {
      if (!isRefusal(error)) throw error;
      return { visits: [] };
    }),
  ]);
  return [...planned.visits, ...open.visits];
}
