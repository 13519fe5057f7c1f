import { type Feedback, isLeftBehind } from '#/component/feedback';
import { writeDate } from '#/core/dates/written-dates';
import { isSameID } from '#/core/domain/ids';
import { getTitledName } from '#/core/domain/users';
import {
  isVisitCanceled,
  isVisitEndedState,
  isVisitPendingSubmission,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { SilentError } from '#/core/silent-error';
import { langTerm, type TextTermKey } from '#/locales/terms';
import type { DataStore } from '#/store/data-store';
import { noteFailedWrite } from '#/store/failed-writes';

/** Any component. */
export interface VisitAsker extends Pick<Feedback, 'getCurrentLocale' | 'showConfirmModal'> {
  getStore(): DataStore;
}

type Phase = 'draft' | 'booked' | 'waiting' | 'underWay' | 'over';

export function getPhase(visit: VisitRecord): Phase {
  if (isVisitPendingSubmission(visit)) return 'draft';
  if (isVisitUpcoming(visit)) return 'booked';
  if (isVisitEndedState(visit.state)) return 'over';
  return visit.state?.startsWith('submit') ? 'waiting' : 'underWay';
}

const getInstant = ({ scheduled_at }: VisitRecord) => (scheduled_at ? Date.parse(scheduled_at) : undefined);

function writeTime(asker: VisitAsker, visit: VisitRecord): string | undefined {
  const time = visit.scheduled_at || visit.submitted_at;
  return time ? writeDate(asker.getCurrentLocale(), time, 'appointment') : undefined;
}

function getProviderName(asker: VisitAsker, visit: VisitRecord): string {
  const { selectors, getState } = asker.getStore();
  return getTitledName(selectors.getStoredUser(getState(), visit.preferred_physician_id));
}

/** Patient, day and hour, as far as they are known. */
export function nameVisit(asker: VisitAsker, visit: VisitRecord): string {
  const { selectors, getState } = asker.getStore();
  const patient = selectors.getStoredUser(getState(), visit.patient_id) ?? selectors.getVisitPatient(getState(), visit);
  return [patient?.full_name || visit.patient_data?.full_name, writeTime(asker, visit)].filter(Boolean).join(', ');
}

/** For a change that has failed. On the next patient's page, the bare reason would pass for theirs. */
export function nameIfLeft(component: Feedback & VisitAsker, error: unknown, visitID: ID): unknown {
  const { selectors, getState } = component.getStore();
  const visit = selectors.getVisit(getState(), visitID);
  if (!visit || error instanceof SilentError || !isLeftBehind(component)) return error;
  const named = Object.assign(new Error(nameVisit(component, visit)), { originalError: error });
  noteFailedWrite(named);
  return named;
}

/** The text of a question about a visit. Rows move under the finger, so it begins with whom and when it is about. */
export function askAbout(asker: VisitAsker, visit: VisitRecord, question: string): string {
  return [nameVisit(asker, visit), question].filter(Boolean).join('\n\n');
}

/** What has become of a visit since a person saw it; nothing while patient, provider, time and phase are the same. */
export function describeChange(asker: VisitAsker, seen: VisitRecord, visit: VisitRecord): string | undefined {
  const locale = asker.getCurrentLocale();
  const [before, now] = [getPhase(seen), getPhase(visit)];
  const tell = (term: TextTermKey) => langTerm(locale, term);
  if (now === 'over' && before === now) return undefined;
  if (now === 'over') return tell(isVisitCanceled(visit) ? 'appointment_was_canceled' : 'visit_has_ended');
  if (now !== before && before === 'draft') return tell('visit_request_was_sent');
  if (now !== before && now === 'draft') return tell('appointment_needs_new_time');
  if (now !== before && now === 'waiting') return tell('patient_waits_by_now');
  if (now !== before && now === 'underWay')
    return langTerm(locale, 'visit_was_begun', { provider: getProviderName(asker, visit) });

  const time = getInstant(visit);
  const isMoved = time !== undefined && time !== getInstant(seen);
  // The provider of a draft is the patient's own choice.
  const isReassigned =
    now !== 'draft' &&
    seen.preferred_physician_id != null &&
    !isSameID(seen.preferred_physician_id, visit.preferred_physician_id);
  if (!isMoved && !isReassigned) return undefined;
  const provider = getProviderName(asker, visit);
  const place = [writeTime(asker, visit), provider && `(${provider})`].filter(Boolean).join(' ');
  return langTerm(locale, 'visit_was_moved', { place });
}

/** Resolves once the person has answered; closed unanswered, it counts as a no. */
export function isAgreed(asker: VisitAsker, title: string, message: string): Promise<boolean> {
  return new Promise((resolve) => {
    asker.showConfirmModal({ title, message, onClose: ({ result }) => resolve(result === 1) });
  });
}
