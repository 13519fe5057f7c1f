import type { IntentParams, RedirectRecord, RouteRecord } from '#/core/records/ui';
import { createReducer, nullable, plain } from '../toolkit/nodes';

// Read here and not from the phone's facility, so that the store also loads in plain Node.
const isDebugBuild = typeof __DEV__ !== 'undefined' && __DEV__;

export const ui = {
  sideBarIsOpen: plain(() => false),
  /** The time of the last forced redraw of everything. */
  forceFullUpdateCounter: plain(() => 0),
  debugEnabled: plain(() => isDebugBuild),
  /** Replaced whole, never merged. */
  intentParams: createReducer<IntentParams, IntentParams | null | undefined>(
    (_current, params) => ({ ...params }),
    () => ({}),
  ),
  currentRoute: nullable<RouteRecord>(),
  redirectBack: nullable<RedirectRecord>(),
  /** While true, an empty list of the patient's visits means "unknown", not "none". */
  upcomingVisitsFailed: plain(() => false),
};
