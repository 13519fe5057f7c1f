import type { HealthDocumentChange } from '#/api/vault/document-merge';
import type { HealthRecordReference, ReadOptions, WriteOptions } from '#/api/vault/health-records';
import type { FileRecordReference } from '#/api/vault/zemlox-api-engine';
import type { HealthDocument } from '#/core/records/health-record';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import { get } from '#/core/utils/records';
import { Forms } from './forms';
import { loadVisitIntoSession, type VisitLoadOptions } from './load-visit';

export interface AwaitingOption {
  /** The waiting counter to raise, `data` unless given; false raises none. */
  awaitingState?: string | false;
}

type MaybeRecord = HealthRecordReference | null | undefined;

const ID_KEYS = ['id', 'documentID', 'blobID', 'blob_id'];

function isComplete(record: MaybeRecord): record is HealthRecordReference {
  return Boolean(record?.vaultID) && ID_KEYS.some((key) => get(record, key));
}

/** Reads and writes the encrypted health documents in the vault. */
export class HealthDocuments extends Forms {
  /** The record's document, loaded when it is stale; for a file, its local path. Nothing for an incomplete record. */
  getHealthDocument(record: FileRecordReference, options?: ReadOptions & AwaitingOption): Promise<string | undefined>;
  getHealthDocument(record: MaybeRecord, options?: ReadOptions & AwaitingOption): Promise<HealthDocument | undefined>;
  async getHealthDocument(record: MaybeRecord, options: ReadOptions & AwaitingOption = {}): Promise<unknown> {
    if (!isComplete(record)) return undefined;
    const vault = this.getAPI().zemloxAPI;
    // Always the engine's answer: it waits for a running load, where the record itself would read as empty.
    const read = () => vault.getPHIDocument(this, record, options);
    const isAtHand = !get(record, 'awaitingData') && !vault.phiDocumentNeedsLoading(this, record, options);
    return isAtHand ? read() : withWaiting(this, options, read);
  }

  /** Merges the changes into the newest document, writes it and gives the result. */
  async updateHealthDocument(
    record: MaybeRecord,
    changes: HealthDocumentChange = {},
    options: WriteOptions & AwaitingOption = {},
  ): Promise<HealthDocument | undefined> {
    if (!isComplete(record)) return undefined;
    return withWaiting(this, options, () => this.getAPI().zemloxAPI.updatePHIDocument(this, record, changes, options));
  }

  /**
   * Makes the visit the session's visit, with its answers, its patient's insurance and visit types. False when the
   * person has turned to something else meanwhile.
   */
  loadVisitIntoSession(
    visit: VisitRecord | null | undefined,
    options: AwaitingOption & VisitLoadOptions = {},
  ): Promise<boolean> {
    const { awaitingState = 'data' } = options;
    const navigation = this.getApp().getNavigationService();
    const formerID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
    if (visit && visit.id !== formerID) navigation.forgetVisitPages();
    const stay = navigation.getCurrentRoute()?.stay;
    const isOnSamePage = () => navigation.getCurrentRoute()?.stay === stay;
    const load = () => loadVisitIntoSession(this, visit, { ...options, isOnSamePage });
    return awaitingState === false ? load() : this.waitOn(awaitingState, load);
  }
}

/** Work that was to go unnoticed is tried once more, visibly, when it fails. */
function withWaiting<Result>(component: Forms, { awaitingState }: AwaitingOption, work: () => Promise<Result>) {
  if (awaitingState !== false) return component.waitOn(awaitingState ?? 'data', work);
  return work().catch((error: unknown) => {
    // A second try would run in the next person's session.
    if (error instanceof SessionEndedError) throw error;
    return component.waitOn('data', work);
  });
}
