import { generateHealthRecordFromUser } from '#/core/domain/health-records';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import type { EntryArgs } from '#/navigation/route-entry';

/** What a route's entry functions and a page both have. */
export type RequestServices = Pick<EntryArgs, 'app' | 'store'>;

export function findPatientRecord({ store }: RequestServices, patientID: ID | null | undefined) {
  const { selectors } = store;
  const state = store.getState();
  const patient = selectors.getStoredUser(state, patientID);
  const stored = patient && selectors.getUserHealthRecord(state, patient);
  return stored ?? generateHealthRecordFromUser(patient, selectors.getMasterUser(state));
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
