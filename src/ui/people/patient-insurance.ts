import type { Eligibility } from '#/api/routes/insurance-routes';
import { hasSameCoverage } from '#/core/domain/insurance';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import type { EntryArgs } from '#/navigation/route-entry';

type MaybeID = ID | null | undefined;

/** What a route's entry functions and a page both have. */
export type RequestServices = Pick<EntryArgs, 'app' | 'store'>;

export function findPatientRecord({ store }: RequestServices, patientID: ID | null | undefined) {
  const { selectors } = store;
  const state = store.getState();
  return selectors.findUserHealthRecord(state, selectors.getStoredUser(state, patientID));
}

/** The `insurance` section of the patient's own health document. */
export async function readInsurance(
  services: RequestServices,
  patientID: ID | null | undefined,
  { force = false } = {},
): Promise<InsuranceData> {
  const record = findPatientRecord(services, patientID);
  const document = record && (await services.app.getHealthDocument(record, { awaitingState: false, force }));
  return document?.insurance ?? {};
}

/** Marks the patient by an insurer's answer; without one, as nobody has confirmed anything. */
export async function markInsurance({ store }: RequestServices, id: MaybeID, answer?: Eligibility): Promise<void> {
  if (!id) return;
  const insurance_validation_result = { validated: Boolean(answer?.validated), invalid: Boolean(answer?.invalid) };
  const insurance_last_validated_at = new Date().toISOString();
  await store.dispatch(store.actions.updateUsers([{ id, insurance_last_validated_at, insurance_validation_result }]));
}

/** Asks the insurer about the patient's policy, as it is saved, and marks the patient by the answer. */
export async function verifyInsurance(
  services: RequestServices,
  { userID, ...question }: { insurance: InsuranceData; userID: MaybeID; practiceID: MaybeID },
): Promise<Eligibility> {
  const { app, store } = services;
  const answer = await app.getAPI().ombrixAPI.eligibilityLookup({ ...question, userID });
  const record = findPatientRecord(services, userID);
  if (record && answer.validated && store.selectors.getUserInsurance(store.getState(), userID)?.unverified_since) {
    // Another policy may have been saved since.
    const confirm = ({ insurance }: HealthDocument) =>
      hasSameCoverage(insurance, question.insurance) ? { insurance: { unverified_since: null } } : {};
    await app.updateHealthDocument(record, confirm, { awaitingState: false });
  }
  await markInsurance(services, userID, answer);
  return answer;
}
