import { isRefusal } from '#/api/api-error';
import type { VisitPayload } from '#/api/translators/visits';
import { nameMatches, REQUEST_FLOWS } from '#/component/route-names';
import { isSameID } from '#/core/domain/ids';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { SilentError } from '#/core/silent-error';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { type RequestServices, readInsurance } from '#/ui/people/patient-insurance';
import { answerToText } from './visit-info-fragment/answered-questions';

// A family may have one half-done request open on several phones, and each may give it to somebody else.

/** Gives the request to somebody in the family. Once the phone is to show them, pass the answer to `storeChangedRequest`. */
export async function changePatient(
  { app, store }: RequestServices,
  { id }: VisitRecord,
  patientID: ID,
): Promise<VisitPayload> {
  const { selectors, actions, getState, dispatch } = store;
  // Theirs, not that of the one whose visit it was.
  const insurance = await readInsurance({ app, store }, patientID);
  const tried = selectors.getVisit(getState(), id)?.tried_patient_ids ?? [];
  const note = (tried_patient_ids: ID[]) => void dispatch(actions.updateVisits([{ id, tried_patient_ids }]));
  note([...tried, patientID]);
  try {
    const answer = await app.getAPI().ombrixAPI.updateVisitPatient({ visitID: id, patientID, insurance });
    note([patientID]);
    return answer;
  } catch (error) {
    if (isRefusal(error)) note(tried);
    throw error;
  }
}

const listAnswers = (document: HealthDocument | undefined) =>
  [document?.reason, document?.description].flat().map((answer) => answerToText(answer?.response));

/** Shows the request as it is by now, and tells why. What was typed for the former patient is told, too: it goes nowhere. */
async function showPassedOn(
  { app, store }: RequestServices,
  { visit, ...answer }: VisitPayload & { visit: VisitRecord },
  formerID: ID,
): Promise<void> {
  const { selectors, getState } = store;
  const locale = app.getLocale() ?? DEFAULT_LOCALE;
  const { typed, written } = app
    .getAPI()
    .zemloxAPI.forgetPHIDocument({ getStore: () => store }, selectors.getVisitHealthRecord(getState(), visit));
  const { patient_id: patientID, preferred_physician_id: providerID, visit_type_id: visitTypeID } = visit;
  const session = { visit: { patientID, providerID, visitTypeID, questions: null } };
  await store.multiDispatchUpdate({ data: { ...answer, visits: [{ ...visit, tried_patient_ids: [] }], session } });

  const nameOf = (id: ID | null | undefined) => selectors.getStoredUser(getState(), id)?.full_name;
  const known = new Set(listAnswers(written));
  const text = listAnswers(typed)
    .filter((entry) => !known.has(entry))
    .join('; ');
  const news = langTerm(locale, 'visit_request_was_passed_on', { patient: nameOf(patientID) });
  const loss = text && langTerm(locale, 'answers_not_taken_along', { text });
  app.pushToast({
    type: 'error',
    message: `${nameOf(formerID)}: ${[news, loss].filter(Boolean).join(' ')}`,
    isLoss: true,
  });

  const navigation = app.getNavigationService();
  if (!nameMatches(navigation.getCurrentFlow(), REQUEST_FLOWS)) return;
  if (isVisitPendingSubmission(visit)) await app.requestVisit(patientID ?? undefined);
  else await navigation.navigateTo({ flow: 'patientHome', reset: true });
}

/**
 * Gives the request as the server holds it. Where another phone has given it to somebody else than this one shows, it
 * stays as it is: the person is told and sees it so, and this fails silently.
 */
export async function fetchOwnRequest(services: RequestServices, seen: VisitRecord): Promise<VisitRecord> {
  const { selectors, getState } = services.store;
  const getShownID = () =>
    isSameID(selectors.getCurrentVisitID(getState()), seen.id)
      ? selectors.getCurrentVisitPatientID(getState())
      : undefined;
  const shownID = getShownID();
  const api = services.app.getAPI();
  const answer = await api.withinSession(api.ombrixAPI.getVisit({ visitID: seen.id, glance: true }));
  const { visit = seen } = answer;
  if (!shownID || !selectors.isVisitPassedOn(getState(), visit, shownID)) return visit;
  // Another check may have found it out meanwhile.
  if (isSameID(getShownID(), shownID)) await showPassedOn(services, { ...answer, visit }, shownID);
  throw new SilentError('Passed on');
}

/** Call before a request is changed. Whoever has no family waits for nothing. */
export async function checkPatient(services: RequestServices, seen: VisitRecord): Promise<void> {
  const { selectors, getState } = services.store;
  if (isVisitPendingSubmission(seen) && selectors.hasFamily(getState())) await fetchOwnRequest(services, seen);
}
