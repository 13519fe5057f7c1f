import { isRefusal } from '#/api/api-error';
import type { VisitPayload } from '#/api/translators/visits';
import { nameMatches, REQUEST_FLOWS } from '#/component/route-names';
import type { ToastRequest } from '#/component/toasts';
import { isSameID } from '#/core/domain/ids';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { SilentError } from '#/core/silent-error';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import type { DataStore } from '#/store/data-store';
import { type RequestServices, readInsurance } from '#/ui/people/patient-insurance';
import type { ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { answerToText } from './visit-info-fragment/answered-questions';

// A family may have one half-done request open on several phones, and each may give it to somebody else.

type TriedPatients = NonNullable<VisitRecord['tried_patients']>;

/** After something newer, in milliseconds, a change that had no answer arrives no more. */
const LONGEST_DELAY = 15_000;

const limit = (tried: TriedPatients): TriedPatients =>
  tried.map((one) => ({ ...one, until: Math.min(one.until, Date.now() + LONGEST_DELAY) }));

/** Gives the request to somebody in the family. Once the phone is to show them, pass the answer to `storeChangedRequest`. */
export async function changePatient(
  services: RequestServices,
  { id }: VisitRecord,
  patientID: ID,
): Promise<VisitPayload> {
  const { selectors, actions, getState, dispatch } = services.store;
  // Theirs, not that of the one whose visit it was.
  const insurance = await readInsurance(services, patientID);
  const getTried = () => selectors.getVisit(getState(), id)?.tried_patients ?? [];
  const note = (tried_patients: TriedPatients) => void dispatch(actions.updateVisits([{ id, tried_patients }]));
  const earlier = getTried();
  const own = { id: patientID, until: Infinity };
  note([...earlier, own]);
  try {
    const answer = await services.app.getAPI().ombrixAPI.updateVisitPatient({ visitID: id, patientID, insurance });
    const open = getTried().filter((tried) => tried !== own && !tried.isAnswered);
    note([...limit(open), { ...own, isAnswered: true }]);
    return answer;
  } catch (error) {
    if (isRefusal(error)) note(earlier);
    throw error;
  }
}

/** For when the server holds the patient who is shown: what else was tried has not arrived. */
function limitTries({ selectors, actions, getState, dispatch }: DataStore, { id }: VisitRecord): void {
  const tried = selectors.getVisit(getState(), id)?.tried_patients;
  if (tried?.some(({ until }) => until === Infinity))
    void dispatch(actions.updateVisits([{ id, tried_patients: limit(tried) }]));
}

const listAnswers = (document: HealthDocument | undefined) =>
  [document?.reason, document?.description].flat().map((answer) => answerToText(answer?.response));

/** Takes what was typed for the former patient off the request, and gives it. */
function dropTypedAnswers({ app, store }: RequestServices, visit: VisitRecord): string {
  const record = store.selectors.getVisitHealthRecord(store.getState(), visit);
  const { typed, written } = app.getAPI().zemloxAPI.forgetPHIDocument({ getStore: () => store }, record);
  const known = new Set(listAnswers(written));
  return listAnswers(typed)
    .filter((text) => !known.has(text))
    .join('; ');
}

/** Tells whose the request is by now, and lets the person read what they have typed for the former patient. */
function tellNews({ app, store }: RequestServices, visit: VisitRecord, formerID: ID, text: string): void {
  const locale = app.getLocale() ?? DEFAULT_LOCALE;
  const nameOf = (id: ID | null | undefined) => store.selectors.getStoredUser(store.getState(), id)?.full_name;
  const title = nameOf(formerID);
  const news = langTerm(locale, 'visit_request_was_passed_on', { patient: nameOf(visit.patient_id) });
  const toast: ToastRequest = { type: 'error', message: `${title}: ${news}`, isLoss: true };
  if (text) {
    const message = `${news} ${langTerm(locale, 'answers_not_taken_along')}\n\n${text}`;
    // The text stands nowhere else: the toast stays until the person has closed the dialog, not a change of page.
    const onClose = ({ isRemoved }: ModalResult) => {
      if (!isRemoved) app.popToast(toast);
    };
    const onPress = () => {
      app.showAlertModal({ title, message, onClose });
      return false;
    };
    toast.action = { caption: langTerm(locale, 'view_details'), onPress };
  }
  app.pushToast(toast);
}

/** Tells of it, and shows the request as it is by now. Until that succeeds, each check tries again. */
async function showAsItIs(
  services: RequestServices,
  { visit, ...answer }: VisitPayload & { visit: VisitRecord },
  formerID: ID,
): Promise<void> {
  const { app, store } = services;
  const text = dropTypedAnswers(services, visit);
  void store.multiDispatchUpdate({ data: { ...answer, visits: [{ ...visit, tried_patients: [] }] } });
  tellNews(services, visit, formerID, text);

  // Another visit may be at hand by now, perhaps one whose call is running.
  if (isSameID(store.selectors.getCurrentVisitID(store.getState()), visit.id)) await app.loadVisitIntoSession(visit);
  // It may be passed on again meanwhile, and the checks on the way must not wait for this one.
  showings.delete(store);
  const navigation = app.getNavigationService();
  if (!nameMatches(navigation.getCurrentFlow(), REQUEST_FLOWS)) return;
  if (isVisitPendingSubmission(visit)) await app.requestVisit(visit.patient_id ?? undefined);
  else await navigation.navigateTo({ flow: 'patientHome', reset: true });
}

/** Those under way: several checks may find out the same. */
const showings = new WeakMap<DataStore, Promise<void>>();

/**
 * Gives the request as the server holds it. Where another phone has given it to somebody else than this one shows, it
 * stays as it is: the person is told and sees it so, and this fails silently.
 */
export async function fetchOwnRequest(services: RequestServices, seen: VisitRecord): Promise<VisitRecord> {
  const { store } = services;
  const { selectors, getState } = store;
  const getShownID = () =>
    isSameID(selectors.getCurrentVisitID(getState()), seen.id)
      ? selectors.getCurrentVisitPatientID(getState())
      : seen.patient_id;
  const shownID = getShownID();
  const before = getState();
  const api = services.app.getAPI();
  const answer = await api.withinSession(api.ombrixAPI.getVisit({ visitID: seen.id, glance: true }));
  const { visit = seen } = answer;
  if (isSameID(visit.patient_id, shownID)) limitTries(store, visit);
  // A change of one's own may have been answered since, and the answer to this look be older.
  const isPassedOn = [before, getState()].every((state) => selectors.isVisitPassedOn(state, visit, shownID));
  if (!shownID || !isPassedOn) return visit;

  if (isSameID(getShownID(), shownID)) {
    const showing = showings.get(store) ?? showAsItIs(services, { ...answer, visit }, shownID);
    showings.set(store, showing);
    await showing.finally(() => showings.delete(store));
  }
  throw new SilentError('Passed on');
}

/** Call before a request is changed. Whoever has no family waits for nothing. */
export async function checkPatient(services: RequestServices, seen: VisitRecord): Promise<void> {
  const { selectors, getState } = services.store;
  if (isVisitPendingSubmission(seen) && selectors.hasFamily(getState())) await fetchOwnRequest(services, seen);
}
