import {
  isHistoricalVisit,
  isVisitImpending,
  isVisitPatientWaiting,
  isVisitScheduled,
} from '#/core/domain/visit-states';
import type { IconName } from '#/core/icons/icon-map';
import type { VisitRecord } from '#/core/records/visit';
import type { TextTermKey } from '#/locales/terms';

export type VisitRowCallback = 'onDecline' | 'onStart' | 'onDownload' | 'onReSchedule' | 'onEdit' | 'onConfirm';

export interface VisitRowAction {
  callback: VisitRowCallback;
  icon: IconName;
  term: TextTermKey;
  color: 'ERROR_COLOR' | 'MAIN_COLOR' | 'SUCCESS_COLOR' | 'GREY_COLOR';
  /** The row's index follows it. */
  testID: string;
}

function action(
  callback: VisitRowCallback,
  icon: IconName,
  term: TextTermKey,
  color: VisitRowAction['color'],
  testID: string,
): VisitRowAction {
  return { callback, icon, term, color, testID };
}

const DECLINE = action('onDecline', 'deny', 'cancel', 'ERROR_COLOR', 'visitRowDecline');
const RESCHEDULE = action('onReSchedule', 'calendar-with-numbers', 'reschedule', 'MAIN_COLOR', 'visitRowReschedule');
const START = action('onStart', 'video-camera', 'start', 'SUCCESS_COLOR', 'visitRowStart');
const DOWNLOAD = action('onDownload', 'download-file', 'download', 'MAIN_COLOR', 'visitRowDownload');
const EDIT = action('onEdit', 'edit', 'edit', 'MAIN_COLOR', 'upcomingVisitRowEdit');
const CONFIRM = action('onConfirm', 'check', 'confirm', 'MAIN_COLOR', 'upcomingVisitRowEdit');

/** What the visit's state allows in a list of the staff, in the order shown. */
export function listVisitActions(visit: VisitRecord): VisitRowAction[] {
  if (isVisitScheduled(visit)) return [DECLINE, RESCHEDULE];
  if (isVisitImpending(visit)) return [DECLINE, { ...START, color: 'GREY_COLOR' }];
  // Confirmed it stays when its start breaks off halfway.
  if (isVisitPatientWaiting(visit) || visit.state === 'confirmed') return [DECLINE, START];
  return isHistoricalVisit(visit) ? [DECLINE, DOWNLOAD] : [DECLINE];
}

/** What the visit's state allows in the patient's list of upcoming visits. */
export function listUpcomingVisitActions(visit: VisitRecord): VisitRowAction[] {
  const decline = { ...DECLINE, testID: 'upcomingVisitRowDeny' };
  if (isVisitPatientWaiting(visit)) return [decline, START];
  return [decline, visit.needs_patient_confirmation ? CONFIRM : EDIT];
}
