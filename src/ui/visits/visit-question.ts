import type { Feedback } from '#/component/feedback';
import { nameVisit, type VisitNamer, writeVisitTime } from '#/component/visit-name';
import { isSameID } from '#/core/domain/ids';
import { isProviderUser } from '#/core/domain/roles';
import { getTitledName } from '#/core/domain/users';
import {
  isColleaguesVisit,
  isVisitCanceled,
  isVisitEndedState,
  isVisitOpenToAll,
  isVisitPendingSubmission,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { langTerm, type TextTermKey } from '#/locales/terms';

/** Any component. */
export interface VisitAsker extends VisitNamer, Pick<Feedback, 'showConfirmModal'> {}

type Phase = 'draft' | 'booked' | 'waiting' | 'underWay' | 'over';

export function getPhase(visit: VisitRecord): Phase {
  if (isVisitPendingSubmission(visit)) return 'draft';
  if (isVisitUpcoming(visit)) return 'booked';
  if (isVisitEndedState(visit.state)) return 'over';
  return visit.state?.startsWith('submit') ? 'waiting' : 'underWay';
}

const getInstant = ({ scheduled_at }: VisitRecord) => (scheduled_at ? Date.parse(scheduled_at) : undefined);

function getProviderName(asker: VisitAsker, visit: VisitRecord): string {
  const { selectors, getState } = asker.getStore();
  return getTitledName(selectors.getStoredUser(getState(), visit.preferred_physician_id));
}

/** The provider whose patient it is, where that is a colleague of the one who is asked. */
function getColleagueName(asker: VisitAsker, visit: VisitRecord): string {
  const { selectors, getState } = asker.getStore();
  const user = selectors.getCurrentUser(getState());
  return isProviderUser(user) && isColleaguesVisit(visit, user?.id) ? getProviderName(asker, visit) : '';
}

/** Tells a provider which colleague has the patient. Nothing while anybody may take them. */
export function describeHolder(asker: VisitAsker, visit: VisitRecord): string | undefined {
  const isForAnybody = getPhase(visit) === 'waiting' && isVisitOpenToAll(visit);
  const provider = !isForAnybody && getColleagueName(asker, visit);
  return provider ? langTerm(asker.getCurrentLocale(), 'colleague_has_patient', { provider }) : undefined;
}

/**
 * The text of a question about a visit. Rows move under the finger and patients are handed over, so it begins with whom,
 * when and whose patient it is about.
 */
export function askAbout(asker: VisitAsker, visit: VisitRecord, question: string): string {
  const colleague = getColleagueName(asker, visit);
  const about = nameVisit(asker, visit) + (colleague && ` (${colleague})`);
  return [about, question].filter(Boolean).join('\n\n');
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
  const holder = isReassigned && now === 'waiting' && describeHolder(asker, visit);
  if (holder) return holder;
  const provider = getProviderName(asker, visit);
  const place = [writeVisitTime(asker, visit), provider && `(${provider})`].filter(Boolean).join(' ');
  return langTerm(locale, 'visit_was_moved', { place });
}

/** What has become of a visit, told on its own: it names the visit as the person saw it. */
export function tellChange(asker: VisitAsker, seen: VisitRecord, change: string): string {
  return `${nameVisit(asker, seen)}: ${change}`;
}

/** Resolves once the person has answered; closed unanswered, it counts as a no. */
export function isAgreed(asker: VisitAsker, title: string, message: string): Promise<boolean> {
  return new Promise((resolve) => {
    asker.showConfirmModal({ title, message, onClose: ({ result }) => resolve(result === 1) });
  });
}
