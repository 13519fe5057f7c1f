import { isVisitActive } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { STORED_KEYS } from '#/core/stored-keys';
import { storage } from '#/phone/storage/storage';
import type { DataStore } from '#/store/data-store';

/** Notes that this device takes part in the visit's call, or with null in none. A sign-out forgets it. */
export async function noteJoinedCall({ dispatch, actions }: DataStore, visitID: ID | null): Promise<void> {
  const noted =
    visitID === null
      ? storage.removeItem(STORED_KEYS.joinedCall)
      : storage.setItem(STORED_KEYS.joinedCall, String(visitID));
  await Promise.all([dispatch(actions.setSessionVisitVideoJoinedVisitID(visitID)), noted.catch(() => {})]);
}

/** After a restart, goes on with the visit's call if this device took part in it. */
export async function recallJoinedCall({ dispatch, actions }: DataStore, visitID: ID): Promise<void> {
  const noted = await storage.getItem(STORED_KEYS.joinedCall).catch(() => null);
  if (noted === String(visitID)) await dispatch(actions.setSessionVisitVideoJoinedVisitID(visitID));
}

/** Whether a patient can go back to the visit's call: it runs, and they have not hung up. */
export const isCallOpen = (visit: VisitRecord) => isVisitActive(visit) && !visit.completed_at;
