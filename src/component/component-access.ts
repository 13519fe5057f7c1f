import type { HealthDocumentChange } from '#/api/vault/document-merge';
import type { HealthRecordReference } from '#/api/vault/health-records';
import type { HealthDocument } from '#/core/records/health-record';
import type { StoreOperation } from '#/store/data-store';

// What the operations of this folder use of the component they are handed.

export interface StoreAccess {
  getStore<Result>(operation: (store: StoreOperation) => Result): Result;
}

export interface DocumentOptions {
  /** The waiting counter to raise meanwhile: "data" unless given, none when false. */
  awaitingState?: string | false;
  force?: boolean;
}

export interface DocumentAccess {
  getHealthDocument(record: HealthRecordReference, options?: DocumentOptions): Promise<HealthDocument | undefined>;
  updateHealthDocument(
    record: HealthRecordReference,
    changes: HealthDocumentChange,
    options?: DocumentOptions & { skipMerge?: { insurance?: boolean } },
  ): Promise<unknown>;
}
