import { generateHealthRecordFromUser } from '#/core/domain/health-records';
import type { HealthRecord, HealthRecordUpdate } from '#/core/records/health-record';
import type { ID, RecordOrID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitOrID } from '#/core/records/visit';
import { listOf } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { elementsOf, type OneOrMany } from '../toolkit/collection';
import { memoize } from '../toolkit/create-selector';
import { createReducer } from '../toolkit/nodes';
import { getCurrentUser, getMasterUser, getUser } from './users';
import { getCurrentVisit, getVisit } from './visits';

type HealthRecords = Record<string, HealthRecord>;

function updatedRecord(id: string, stored: HealthRecord | undefined, update: HealthRecordUpdate): HealthRecord {
  const record: HealthRecord = {
    awaitingData: true,
    // A list that merely names a document says nothing of how fresh its content is.
    ts: 0,
    ...stored,
    id,
    documentID: id,
    // An update that doesn't name the vault must not make a loaded document unreachable.
    vaultID: update.vaultID ?? stored?.vaultID,
  };
  if (update.document) {
    record.ts = Date.now();
    record.document = update.document;
    record.awaitingData = false;
  }
  if (update.awaitingData) record.awaitingData = update.awaitingData;
  if (update.hasFailedWrite !== undefined) record.hasFailedWrite = update.hasFailedWrite;
  if (update.writeRefusal !== undefined) record.writeRefusal = update.writeRefusal;
  if (update.joinedTexts !== undefined) record.joinedTexts = update.joinedTexts;
  const fileName = update.fileName || update.filename;
  if (fileName) record.fileName = fileName;
  return record;
}

/** The vault's documents and files by id. Only the fields named above are kept, so no access token is. */
export const phi = createReducer<HealthRecords, OneOrMany<HealthRecordUpdate>>(
  (current, payload) => {
    let copy: HealthRecords | undefined;
    for (const update of elementsOf(payload)) {
      const id = update.id || update.documentID || update.blob_id;
      if (!id) continue;
      copy ??= { ...current };
      copy[id] = updatedRecord(id, copy[id], update);
    }
    return copy ?? current;
  },
  () => ({}),
);

const ifComplete = (record: HealthRecord | undefined) => (record?.vaultID ? record : undefined);

export const getPHIDocument = (state: StoreState, documentID: string | null | undefined): HealthRecord | undefined =>
  documentID ? state.data.phi[documentID] : undefined;

/** Unlike the other health record selectors, this one also gives an entry whose vault isn't known. */
export const getUserHealthRecord = (state: StoreState, user: RecordOrID) =>
  getPHIDocument(state, getUser(state, user)?.vault_health_doc_id);

const referToOwnDocument = memoize(generateHealthRecordFromUser);

/** What the user's own document is read and written by, also while nothing of it is stored. */
export const findUserHealthRecord = (state: StoreState, user: UserRecord | null | undefined) =>
  getUserHealthRecord(state, user) ?? referToOwnDocument(user, getMasterUser(state));

export const getCurrentUserHealthRecord = (state: StoreState) =>
  ifComplete(getUserHealthRecord(state, getCurrentUser(state)));

export const getVisitHealthRecord = (state: StoreState, visit: VisitOrID) =>
  ifComplete(getPHIDocument(state, getVisit(state, visit)?.health_doc_id));

export const getCurrentVisitHealthRecord = (state: StoreState) => getVisitHealthRecord(state, getCurrentVisit(state));

/** Whether something that the user has written still waits because its write failed. */
export const hasFailedHealthWrite = (state: StoreState): boolean =>
  Object.values(state.data.phi).some((record) => record.hasFailedWrite);

export const getUserInsurance = (state: StoreState, user: RecordOrID) =>
  getUserHealthRecord(state, user)?.document?.insurance;

export const getCurrentVisitPrescriptions = (state: StoreState) =>
  listOf(getCurrentVisitHealthRecord(state)?.document?.prescriptions);

export function getPrescriptionData(state: StoreState, prescriptionID: ID | null | undefined) {
  const id = Number.parseInt(String(prescriptionID), 10);
  return getCurrentVisitPrescriptions(state).find((prescription) => prescription?.id === id);
}
