import { isUnreadable } from '#/api/vault/document-format';
import { isSameID } from '#/core/domain/ids';
import { hasPatientAsPrimaryRole, isAttendeeUser, isPatientUser } from '#/core/domain/roles';
import { isVisitPendingSubmission, isVisitQueuedOrUnderWay, isVisitScheduled } from '#/core/domain/visit-states';
import { Latest } from '#/core/latest';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { isFilled } from '#/core/utils/records';
import type { StoreDataPayload, StoreOperation } from '#/store/data-store';
import type { DocumentAccess, DocumentOptions } from './component-access';
import { type InsuranceLoader, loadInsuranceData } from './load-insurance';

export interface VisitLoader extends InsuranceLoader, Pick<DocumentAccess, 'getHealthDocument'> {
  waitOn<Result>(name: string, work: () => Promise<Result>): Promise<Result>;
  ombrixAPI(
    route: 'getVisitTypes',
    args: { tradingPartnerID?: ID | null; userID?: ID },
  ): Promise<{ data?: StoreDataPayload } | undefined>;
}

export interface VisitLoadOptions {
  /** Asked once all has arrived: false leaves the session as it is. */
  isWanted?: () => boolean;
  /** Whether the person still has the page in view on which the load began. */
  isOnSamePage?: () => boolean;
}

/** Those of each store. Only the latest may write. */
const loads = new Latest();

/** Somebody who was only invited into the call. Neither the patient's insurance nor their answers are for them. */
function isGuest({ state, selectors }: StoreOperation, visit: VisitRecord): boolean {
  const user = selectors.getMasterUser(state);
  if (isAttendeeUser(user)) return true;
  if (hasPatientAsPrimaryRole(user)) {
    const family = selectors.getGuarantorAndDependents(state, user);
    return Boolean(visit.patient_id) && !family.some(({ id }) => isSameID(id, visit.patient_id));
  }
  const { practice_id } = visit;
  return Boolean(practice_id && user?.practice_ids) && !user?.practice_ids?.some((id) => isSameID(id, practice_id));
}

function readPeople(operation: StoreOperation, visit: VisitRecord) {
  const { state, selectors } = operation;
  const patient = selectors.getVisitPatient(state, visit);
  const currentUser = selectors.getCurrentUser(state);
  return {
    patient,
    currentUser,
    isGuest: isGuest(operation, visit),
    masterUserID: state.data.session.masterUserID,
    patientRecord: selectors.findUserHealthRecord(state, patient),
    visitRecord: selectors.getVisitHealthRecord(state, visit.id) ?? {
      vaultAccessToken: patient?.vault_access_token,
      vaultID: visit.vault_id,
      documentID: visit.health_doc_id,
    },
  };
}

/** A visit that is still being requested has no id yet, and keeps what was chosen for it. */
function clearFormerVisit({ state, actions, multiDispatch }: StoreOperation, visit: VisitRecord): void {
  const formerID = state.data.session.visit.visitID;
  if (formerID == null || isSameID(formerID, visit.id)) return;
  void multiDispatch([
    actions.resetSessionVisitScheduledAt(),
    actions.resetSessionVisitPharmacy(),
    actions.resetSessionVisitPrescription(),
    actions.resetSessionVisitChatSession(),
    actions.resetSessionVisitVideoPinnedUserID(),
  ]);
}

/** A record that can't be decoded keeps nobody from the visit. Its own pages tell of it. */
function orNothing<Loaded>(load: Promise<Loaded>): Promise<Loaded | undefined> {
  return load.catch((failure: unknown) => {
    if (isUnreadable(failure)) return undefined;
    throw failure;
  });
}

async function loadRecords(
  component: VisitLoader,
  { patient, patientRecord, visitRecord }: ReturnType<typeof readPeople>,
  options: DocumentOptions,
) {
  const insurance = await orNothing(
    loadInsuranceData(component, { healthRecord: patientRecord, user: patient }, options),
  );
  const document = await orNothing(component.getHealthDocument(visitRecord, options));

  const { awaitingState = 'data' } = options;
  const getVisitTypes = () =>
    component.ombrixAPI('getVisitTypes', { tradingPartnerID: insurance?.trading_partner_id, userID: patient?.id });
  const visitTypes = await (awaitingState === false ? getVisitTypes() : component.waitOn(awaitingState, getVisitTypes));
  return { document, visitTypes };
}

/**
 * Makes the visit the session's visit, with its answers and its patient's visit types. Nothing is written when a step
 * fails, when a newer load has begun meanwhile, or when the user has signed out. Answers whether it was written.
 */
export async function loadVisitIntoSession(
  component: VisitLoader,
  visit: VisitRecord | null | undefined,
  { isWanted, isOnSamePage, ...options }: DocumentOptions & VisitLoadOptions = {},
): Promise<boolean> {
  if (!visit) return false;
  const people = component.getStore((operation) => readPeople(operation, visit));
  const { currentUser, masterUserID } = people;
  const store = component.getStore((operation) => operation.store);
  const { visitID: formerVisitID } = store.getState().data.session.visit;
  const isLatest = loads.begin(store);
  // A quick visit has no answers, and until a guest is let in no patient.
  const hasRecords = !people.isGuest && visit.kind !== 'quick';
  const { document, visitTypes } = hasRecords ? await loadRecords(component, people, options) : {};

  const { session: before } = store.getState().data;
  if (!isLatest() || before.masterUserID !== masterUserID) return false;
  if (isWanted && !isWanted()) return false;
  // A visit that was requested or opened on the spot meanwhile came without a load.
  const { visitID } = before.visit;
  if (visitID != null && ![formerVisitID, visit.id].some((id) => isSameID(id, visitID))) return false;

  const isPatient = isPatientUser(currentUser);
  // Until a visit is submitted, a guarantor acts as the dependent it is for.
  const actsAsPatient = isPatient && (isVisitPendingSubmission(visit) || isVisitScheduled(visit));
  // Called away from that to anybody else's visit, they would pass for a guest there.
  const isCalledAway = isPatient && isVisitQueuedOrUnderWay(visit) && !isSameID(before.currentUserID, visit.patient_id);
  const actor = actsAsPatient ? visit.patient_id : isCalledAway && before.masterUserID;
  const currentUserID = actor || before.currentUserID;
  // On a page of their own, which they have opened meanwhile, they would find and change the dependent's records.
  if (!isSameID(currentUserID, before.currentUserID) && isOnSamePage?.() === false) return false;
  const session = {
    currentUserID,
    currentlySelectedPatientID: visit.patient_id ?? null,
    currentlySelectedVisitID: visit.id,
    // A type chosen for another request would win over the visit's own.
    currentVisitTypeID: visit.visit_type_id ?? null,
    // Null, because an update skips a missing value and would leave the former visit's in place.
    visit: {
      visitID: visit.id,
      obfuscatedID: visit.obfuscated_id ?? null,
      patientID: visit.patient_id ?? null,
      providerID: visit.preferred_physician_id ?? null,
      visitTypeID: visit.visit_type_id ?? null,
      questions: [document?.reason, document?.description].flat().filter(isFilled),
    },
  };
  await component.getStore((operation) => {
    clearFormerVisit(operation, visit);
    return operation.multiDispatchUpdate({ data: { ...visitTypes?.data, session } });
  });
  return true;
}
