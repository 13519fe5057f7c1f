import { isProviderUser } from '#/core/domain/roles';
import { isVisitScheduled } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import { getCurrentlySelectedPatientID, getCurrentlySelectedVisitID } from '../models/session';
import { getCurrentUser } from '../models/users';
import { getVisit } from '../models/visits';
import type { StoreState } from '../template';

export type SidebarMode = 'active-visit' | 'scheduled' | 'visit' | 'patient' | 'unknown';

const PAGE_OF_AREA = new Map([
  ['waiting-room', 'WaitingRoomPage'],
  ['patients', 'PatientsPage'],
  ['visit-history', 'VisitHistoryPage'],
  ['appointments', 'SchedulerPage'],
  ['my-account', 'MyAccountPage'],
]);

export function getCurrentSidebarMode(state: StoreState, visitID?: ID | null): SidebarMode {
  const id = visitID || getCurrentlySelectedVisitID(state);
  if (!id) return getCurrentlySelectedPatientID(state) ? 'patient' : 'unknown';
  if (state.ui.currentRoute?.page === 'VideoChatPage') return 'active-visit';
  return isVisitScheduled(getVisit(state, id)) ? 'scheduled' : 'visit';
}

/** The page beside which the side bar stands. A provider's areas are all one route, so the area names it. */
export function getCurrentSidebarSubMode(state: StoreState): string | undefined {
  const { intentParams, currentRoute } = state.ui;
  return isProviderUser(getCurrentUser(state)) ? PAGE_OF_AREA.get(intentParams.areaMode ?? '') : currentRoute?.page;
}
