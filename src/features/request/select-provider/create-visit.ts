import type { VisitPayload } from '#/api/translators/visits';
import type { RouteRequest } from '#/component/navigation-services';
import { isVisitPendingSubmission, VISIT_STATES } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import type { DataStore } from '#/store/data-store';
import { type RequestServices, readInsurance } from '#/ui/people/patient-insurance';
import { checkEligibility } from '../entry-checks';

export interface VisitWish {
  /** The visit type's first available provider unless given. */
  providerID?: ID;
  scheduled: boolean;
  prefersFirstAvailable: boolean;
}

/** The intake document of the creation that got no answer, and that the server may have carried out all the same. */
const unanswered = new WeakMap<DataStore, string>();

async function cancelUnansweredCreation({ app, store }: RequestServices): Promise<void> {
  const documentID = unanswered.get(store);
  if (!documentID) return;
  const api = app.getAPI().ombrixAPI;
  const { visits } = await api.getScheduledVisitsForPatients();
  const orphan = visits.find((visit) => visit.health_doc_id === documentID && isVisitPendingSubmission(visit));
  if (orphan) {
    await api.cancelVisit({ visitID: orphan.id });
    void store.dispatch(store.actions.updateVisits([{ id: orphan.id, state: VISIT_STATES.CANCELED }]));
  }
  unanswered.delete(store);
}

async function findProvider({ app, store }: RequestServices, visitTypeID: ID | undefined, wish: VisitWish) {
  const { selectors } = store;
  const providerID = wish.providerID ?? selectors.getVisitTypeFirstAvailableProviderID(store.getState(), visitTypeID);
  if (providerID && !wish.providerID) {
    // The offer brings the provider along, and holds that provider's price.
    const offer = { visit_type_id: visitTypeID, provider_id: providerID };
    const { data } = await app.getAPI().ombrixAPI.getVisitTypeMemberships({ visitTypeAndProviderComboIDs: [offer] });
    await store.multiDispatchUpdate({ data });
  }
  return selectors.getStoredUser(store.getState(), providerID);
}

async function fileVisit(
  services: RequestServices,
  { patient, provider, visitTypeID }: { patient: UserRecord; provider: UserRecord; visitTypeID: ID | undefined },
  { scheduled, prefersFirstAvailable }: VisitWish,
): Promise<VisitPayload> {
  const { app, store } = services;
  const { ombrixAPI, zemloxAPI } = app.getAPI();
  const practiceID = store.selectors.getCurrentVisitPracticeID(store.getState());
  await cancelUnansweredCreation(services);
  const insurance = await readInsurance(services, patient.id, { force: true });
  const vault = { vaultID: patient.vault_vault_id ?? '', vaultAccessToken: patient.vault_access_token };
  const healthDocument = await zemloxAPI.addDocument({ ...vault, document: { questions: {} } });

  unanswered.set(store, healthDocument.document_id);
  const answer = await ombrixAPI.createVisit({
    ...vault,
    patient,
    provider,
    practiceID,
    visitTypeID,
    prefersFirstAvailable,
    healthDocument,
    insurance,
    attachments: [],
    aasmState: scheduled ? VISIT_STATES.UNSCHEDULED : VISIT_STATES.UNSUBMIT,
  });
  if (answer.visit) unanswered.delete(store);
  return answer;
}

/**
 * Creates the current user's visit of the current type and makes it the session's. Answers where to go next, or
 * nothing when another patient or another visit has taken the session meanwhile.
 */
export async function createVisitForProvider(
  services: RequestServices,
  wish: VisitWish,
): Promise<RouteRequest | undefined> {
  const { app, store } = services;
  const { selectors } = store;
  const patient = selectors.getCurrentUser(store.getState());
  const visitTypeID = selectors.getCurrentVisitTypeID(store.getState());
  const locale = app.getLocale() ?? DEFAULT_LOCALE;
  if (!patient) return undefined;

  const provider = await findProvider(services, visitTypeID, wish);
  if (!provider) throw new Error(langTerm(locale, 'no_providers_are_currently_available'));
  const insuranceForm = await checkEligibility(services, patient.id);
  if (insuranceForm) return insuranceForm;

  void store.dispatch(store.actions.resetSessionVisit());
  const answer = await fileVisit(services, { patient, provider, visitTypeID }, wish);
  if (!answer.visit) throw new Error(langTerm(locale, 'error_generic_error_message'));
  const isOvertaken = selectors.getCurrentVisit(store.getState()) !== undefined;
  if (isOvertaken || selectors.getCurrentUser(store.getState())?.id !== patient.id) return undefined;

  const visit = {
    visitID: answer.visit.id,
    patientID: patient.id,
    providerID: provider.id,
    visitTypeID,
    prefersFirstAvailable: wish.prefersFirstAvailable,
  };
  void store.multiDispatchUpdate({ data: { ...answer, session: { visit } } });
  return { flow: wish.scheduled ? 'scheduleVisit' : 'requestVisit', page: 'VisitDetailsPage' };
}
