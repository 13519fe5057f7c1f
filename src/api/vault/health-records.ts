import type { HealthDocument, HealthRecordUpdate } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import { isPromise } from '#/core/utils/promises';
import { cloneDeep } from '#/core/utils/records';
import type { DataStore } from '#/store/data-store';
import { findChangedPaths, type HealthDocumentChanges, type MergeOptions, mergeHealthDocument } from './document-merge';
import { documentKey, getBlob, getDocument, updateDocument } from './vault-routes';
import { type DocumentTransport, type Edit, WorkingCopy } from './working-copy';
import type { ZemloxAPIEngine } from './zemlox-api-engine';

const STALE_TIME = 120_000;

/** An entry of the store's `phi`, or just the ids of a document or file. */
export interface HealthRecordReference extends HealthRecordUpdate {
  blobID?: string | null;
  ts?: number;
}

export interface ReadOptions {
  force?: boolean;
  /** In milliseconds. */
  staleTime?: number;
  skipStoreUpdate?: boolean;
}

export interface WriteOptions extends MergeOptions {
  /** Sends nothing: the change shows at once and goes out with the next write. */
  localUpdateOnly?: boolean;
}

function addressOf(record: HealthRecordReference) {
  const id = record.blob_id ? record.id || record.blob_id : record.documentID || record.id || record.blobID;
  return { vaultID: record.vaultID ?? '', documentID: id ?? '' };
}

const getMasterUser = (store: DataStore) => store.selectors.getMasterUser(store.getState());

const keyOf = (record: HealthRecordReference) => documentKey(addressOf(record));

/** The vault's documents and files as one signed-in user works on them, kept in step with the store's `phi`. */
export class HealthRecords {
  private readonly copies = new Map<string, WorkingCopy>();
  private readonly loads = new Map<string, Promise<unknown>>();
  private readonly downloads = new Map<string, Promise<string>>();
  private readonly userID?: ID;

  constructor(
    private readonly engine: ZemloxAPIEngine,
    private readonly store: DataStore,
  ) {
    this.userID = getMasterUser(store)?.id;
  }

  /** False once the store has passed to somebody else, whom a late answer must not reach. */
  isCurrentFor(store: DataStore): boolean {
    return store === this.store && getMasterUser(store)?.id === this.userID;
  }

  needsLoading(record: HealthRecordReference, { force, staleTime = STALE_TIME }: ReadOptions): boolean {
    if (force || record.awaitingData === undefined || Date.now() - (record.ts ?? 0) > staleTime) return true;
    return isPromise(record.awaitingData) ? !this.loads.has(keyOf(record)) : record.awaitingData;
  }

  async readDocument(record: HealthRecordReference, options: ReadOptions): Promise<HealthDocument | undefined> {
    const copy = this.copyOf(record);
    if (!record.awaitingData && !this.needsLoading(record, options))
      return copy.document ?? record.document ?? undefined;

    await this.follow(record, options, copy.load(this.transportOf(record)), () => copy.document);
    return copy.document;
  }

  /** Gives the local path of the file. */
  async readFile(record: HealthRecordReference, options: ReadOptions): Promise<string> {
    const known: unknown = record.document;
    if (typeof known === 'string' && !this.needsLoading(record, options)) return known;

    const key = keyOf(record);
    const download = this.downloads.get(key) ?? this.download(record).finally(() => this.downloads.delete(key));
    this.downloads.set(key, download);
    // The store keeps a file's path where it keeps a document's content.
    await this.follow(record, options, download, (path) => path as HealthDocument);
    return download;
  }

  async write(record: HealthRecordReference, changes: HealthDocumentChanges, options: WriteOptions) {
    const copy = this.copyOf(record);
    const transport = this.transportOf(record);
    const edit = this.toEdit(changes, options);

    if (options.localUpdateOnly) {
      if (record.document) copy.adopt(record.document);
      const edited = copy.editLocally(edit, transport);
      record.document = copy.document;
      return edited;
    }

    // Bare ids say nothing of how fresh a copy is, so their write reads first.
    const maxAge = record.ts === undefined ? -1 : STALE_TIME;
    const document = await copy.save(edit, transport, maxAge);
    await this.storeEntry(record, { document: copy.document });
    return document;
  }

  private async download(record: HealthRecordReference): Promise<string> {
    const { vaultID, documentID: blobID } = addressOf(record);
    const fileName = record.fileName ?? record.filename ?? '';
    const args = { vaultID, blobID, fileName, vaultAccessToken: this.getAccessToken() };
    return (await this.engine.callRoute(getBlob, args)).document;
  }

  /** Marks the store's entry as loading, then gives it the outcome. Readers that join a load leave that to the first. */
  private async follow<Loaded>(
    record: HealthRecordReference,
    { skipStoreUpdate }: ReadOptions,
    load: Promise<Loaded>,
    getContent: (loaded: Loaded) => HealthDocument | undefined,
  ): Promise<unknown> {
    const key = keyOf(record);
    if (skipStoreUpdate || this.loads.get(key) === load) return load;

    this.loads.set(key, load);
    void this.storeEntry(record, { awaitingData: load });
    const outcome = load.finally(() => this.loads.delete(key));
    return outcome.then(
      (loaded) => this.storeEntry(record, { document: getContent(loaded) }),
      (failure: unknown) => {
        void this.storeEntry(record, { awaitingData: true });
        throw failure;
      },
    );
  }

  private async storeEntry(record: HealthRecordReference, fields: HealthRecordUpdate): Promise<void> {
    if (!this.isCurrentFor(this.store)) return;
    const { vaultID, documentID: id } = addressOf(record);
    const fileName = record.fileName ?? record.filename;
    await this.store.dispatch(this.store.actions.updatePHI({ id, vaultID, ...(fileName && { fileName }), ...fields }));
  }

  private copyOf(record: HealthRecordReference): WorkingCopy {
    const { documentID } = addressOf(record);
    // In place, so that whoever builds the next change on the entry sees this one, without a redraw per keystroke.
    const showInStore = (document: HealthDocument) => {
      const entry = this.isCurrentFor(this.store) && this.store.getState().data.phi[documentID];
      if (entry) entry.document = document;
    };
    const copy = this.copies.get(keyOf(record)) ?? new WorkingCopy(showInStore);
    this.copies.set(keyOf(record), copy);
    return copy;
  }

  private transportOf(record: HealthRecordReference): DocumentTransport {
    const address = addressOf(record);
    const tokenAtCall = this.getAccessToken();
    // A save that waits its turn takes a token renewed meanwhile, and still goes out after a sign-out.
    const args = () => ({ ...address, vaultAccessToken: this.getAccessToken() ?? tokenAtCall });
    return {
      read: async () => {
        const { document } = await this.engine.callRoute(getDocument, args());
        return { document, isReadable: !this.engine.unreadableDocuments.has(documentKey(address)) };
      },
      write: (document) => this.engine.callRoute(updateDocument, { ...args(), document }),
    };
  }

  private getAccessToken() {
    return this.isCurrentFor(this.store) ? getMasterUser(this.store)?.vault_access_token : undefined;
  }

  private toEdit(changes: HealthDocumentChanges, options: MergeOptions): Edit {
    // An edit is applied again after each load, by when the caller may have put its objects to other use.
    const snapshot = cloneDeep(changes);
    const stamp = { time: Date.now(), userID: this.userID };
    let changedPaths: string[] | undefined;
    return (document) => {
      changedPaths ??= findChangedPaths(document, changes);
      return mergeHealthDocument(document, snapshot, options, stamp, changedPaths);
    };
  }
}
