import type { VisitPayload } from '#/api/translators/visits';
import type { RouteRequest } from '#/component/navigation-services';
import { isVisitCanceled, isVisitPendingSubmission, VISIT_STATES } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { type Tries, write } from '#/store/write';
import { type RequestServices, readInsurance } from '#/ui/people/patient-insurance';
import { checkEligibility } from '../entry-checks';

export interface VisitWish {
  /** The visit type's first available provider unless given. */
  providerID?: ID;
  scheduled: boolean;
  prefersFirstAvailable: boolean;
}

/** What a creation changes: whoever offers one asks `selectors.isBeingWritten`. */
export const VISIT_REQUEST = 'visit request';

type FiledVisit = VisitPayload & { visit: VisitRecord };

interface Creation {
  /** It tells which visit was made, should no answer come. */
  intakeDocument?: string;
}

async function cancelDraft({ app, store }: RequestServices, { id }: VisitRecord): Promise<void> {
  await app.getAPI().ombrixAPI.cancelVisit({ visitID: id });
  void store.dispatch(store.actions.updateVisits([{ id, state: VISIT_STATES.CANCELED }]));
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
): Promise<FiledVisit> {
  const { app, store } = services;
  const { ombrixAPI, zemloxAPI } = app.getAPI();
  const practiceID = store.selectors.getCurrentVisitPracticeID(store.getState());
  const insurance = await readInsurance(services, patient.id, { force: true });
  const vault = { vaultID: patient.vault_vault_id ?? '', vaultAccessToken: patient.vault_access_token };
  const assertFiled = ({ visit, ...answer }: VisitPayload): FiledVisit => {
    if (!visit) throw new Error(langTerm(app.getLocale() ?? DEFAULT_LOCALE, 'error_generic_error_message'));
    return { ...answer, visit };
  };
  const creation: Creation = {};

  const send = async (filed: FiledVisit | undefined) => {
    const isOwn = creation.intakeDocument && filed?.visit.health_doc_id === creation.intakeDocument;
    if (filed && isOwn) return filed;
    // An earlier try has made it, perhaps for another provider.
    if (filed) await cancelDraft(services, filed.visit);
    const healthDocument = await zemloxAPI.addDocument({ ...vault, document: { questions: {} } });
    creation.intakeDocument = healthDocument.document_id;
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
    return assertFiled(answer);
  };
  const find = async ({ wishes }: Tries<Creation>) => {
    const { visits } = await ombrixAPI.getScheduledVisitsForPatients();
    const drafts = visits.filter((visit) => visit.health_doc_id && isVisitPendingSubmission(visit));
    for (const { intakeDocument } of wishes.slice().reverse()) {
      const filed = drafts.find(({ health_doc_id }) => health_doc_id === intakeDocument);
      if (filed) return assertFiled(await ombrixAPI.getVisit({ visitID: filed.id }));
    }
    return undefined;
  };
  const writer = {
    getAPI: () => app.getAPI(),
    getStore: () => store,
    popToast: (key: string) => app.popToast(key),
  };
  return write(writer, { subject: VISIT_REQUEST, wish: creation, send, find });
}

/**
 * Creates the current user's visit of the current type and makes it the session's. Answers where to go next, or
 * nothing when the patient has turned to another person, visit type or visit meanwhile.
 */
export async function createVisitForProvider(
  services: RequestServices,
  wish: VisitWish,
): Promise<RouteRequest | undefined> {
  const { app, store } = services;
  const { selectors } = store;
  const patient = selectors.getCurrentUser(store.getState());
  const visitTypeID = selectors.getCurrentVisitTypeID(store.getState());
  const formerVisitID = selectors.getCurrentVisitID(store.getState());
  const locale = app.getLocale() ?? DEFAULT_LOCALE;
  if (!patient) return undefined;

  const provider = await findProvider(services, visitTypeID, wish);
  if (!provider) throw new Error(langTerm(locale, 'no_providers_are_currently_available'));
  const insuranceForm = await checkEligibility(services, patient.id);
  if (insuranceForm) return insuranceForm;

  // Called away during the checks, the patient needs the session's visit for that call.
  if (selectors.getCurrentVisitID(store.getState()) !== formerVisitID) return undefined;
  void store.dispatch(store.actions.resetSessionVisit());
  const chosenType = () => selectors.getCurrentVisitTypeID(store.getState());
  const typeAtStart = chosenType();
  const answer = await fileVisit(services, { patient, provider, visitTypeID }, wish);
  const visitNow = selectors.getCurrentVisit(store.getState());
  const isOvertaken = (visitNow && !isVisitCanceled(visitNow)) || chosenType() !== typeAtStart;
  if (isOvertaken || selectors.getCurrentUser(store.getState())?.id !== patient.id) return undefined;

  const visit = {
    visitID: answer.visit.id,
    patientID: patient.id,
    providerID: provider.id,
    visitTypeID,
    prefersFirstAvailable: wish.prefersFirstAvailable,
  };
  void store.multiDispatchUpdate({ data: { ...answer, session: { visit, currentlySelectedVisitID: visit.visitID } } });
  return { flow: wish.scheduled ? 'scheduleVisit' : 'requestVisit', page: 'VisitDetailsPage' };
}
