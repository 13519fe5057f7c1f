import { type HealthDocumentChange, mergeHealthDocument } from '#/api/vault/document-merge';
import type { HealthRecordReference } from '#/api/vault/health-records';
import type { StoreHolder } from '#/api/vault/zemlox-api-engine';
import type { HealthDocument } from '#/core/records/health-record';

/** Stands for the vault in the demos: its documents are those that they put into their own store. */
export const sampleVault = {
  phiDocumentNeedsLoading: () => false,
  getPHIDocument: async (_component: StoreHolder, { document }: HealthRecordReference) => document,
  async updatePHIDocument(
    component: StoreHolder,
    record: HealthRecordReference,
    change: HealthDocumentChange = {},
  ): Promise<HealthDocument> {
    const newest = record.document ?? {};
    const changes = typeof change === 'function' ? change(newest) : change;
    const document = mergeHealthDocument(newest, changes, {}, { time: Date.now() });
    const { dispatch, actions } = component.getStore();
    await dispatch(actions.updatePHI({ id: record.id, vaultID: record.vaultID, document }));
    return document;
  },
  writeUnwrittenChanges: async () => {},
};
