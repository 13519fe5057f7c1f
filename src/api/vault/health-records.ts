import type { HealthDocument, HealthRecord, HealthRecordUpdate } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import { isPromise } from '#/core/utils/promises';
import { cloneDeep } from '#/core/utils/records';
import type { DataStore } from '#/store/data-store';
import { findChangedPaths, type HealthDocumentChange, type MergeOptions, mergeHealthDocument } from './document-merge';
import { documentKey, getBlob, getDocument, updateDocument } from './vault-routes';
import { type DocumentTransport, type Edit, WorkingCopy } from './working-copy';
import { WriteSchedule } from './write-schedule';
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
  /** Shows the change at once. It is written with the next write, or by itself when no other follows for 5 seconds. */
  localUpdateOnly?: boolean;
}

function addressOf(record: HealthRecordReference) {
  const id = record.blob_id ? record.id || record.blob_id : record.documentID || record.id || record.blobID;
  return { vaultID: record.vaultID ?? '', documentID: id ?? '' };
}

const getMasterUser = (store: DataStore) => store.selectors.getMasterUser(store.getState());

const keyOf = (record: HealthRecordReference) => documentKey(addressOf(record));

interface OpenDocument {
  copy: WorkingCopy;
  schedule: WriteSchedule;
  saveOpenEdits(): Promise<void>;
}

/**
 * The vault's documents and files as one signed-in user works on them, kept in step with the store's `phi`. What the
 * user has changed outlives the session, until the vault has it.
 */
export class HealthRecords {
  private readonly documents = new Map<string, OpenDocument>();
  private readonly loads = new Map<string, Promise<unknown>>();
  private readonly downloads = new Map<string, Promise<string>>();
  private readonly userID?: ID;
  private readonly host: string;
  /** The latest that the user had, for writes that go out after the sign-out. */
  private accessToken?: string | null;

  constructor(
    private readonly engine: ZemloxAPIEngine,
    private readonly store: DataStore,
  ) {
    this.userID = getMasterUser(store)?.id;
    this.host = this.getHost();
  }

  /** False once the store has passed to somebody else, whom a late answer must not reach. */
  isCurrentFor(store: DataStore): boolean {
    return store === this.store && getMasterUser(store)?.id === this.userID && this.getHost() === this.host;
  }

  hasUnwrittenChanges(): boolean {
    return [...this.documents.values()].some(({ copy }) => copy.hasOpenEdits);
  }

  /** Resolves once all has been tried. What has failed stays and is tried again. */
  async writeUnwrittenChanges(): Promise<void> {
    const open = [...this.documents.values()].filter(({ copy }) => copy.hasOpenEdits);
    await Promise.all(open.map((document) => document.saveOpenEdits()));
  }

  /** For the end of the session: forgets every document but those with changes, and writes these at once. */
  leave(): Promise<void> {
    for (const [key, { copy }] of this.documents) {
      if (copy.hasOpenEdits) copy.keepOpenEdits();
      else this.documents.delete(key);
    }
    return this.writeUnwrittenChanges();
  }

  needsLoading(record: HealthRecordReference, { force, staleTime = STALE_TIME }: ReadOptions): boolean {
    if (force || record.awaitingData === undefined || Date.now() - (record.ts ?? 0) > staleTime) return true;
    return isPromise(record.awaitingData) ? !this.loads.has(keyOf(record)) : record.awaitingData;
  }

  async readDocument(record: HealthRecordReference, options: ReadOptions): Promise<HealthDocument | undefined> {
    const { copy } = this.open(record);
    if (!record.awaitingData && !this.needsLoading(record, options))
      return copy.document ?? record.document ?? undefined;

    await this.follow(record, options, copy.load(), () => copy.document);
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

  async write(record: HealthRecordReference, change: HealthDocumentChange, options: WriteOptions) {
    const { copy, schedule } = this.open(record);
    const edit = this.toEdit(change, options);
    if (!options.localUpdateOnly) return this.followWrite(record, copy.save(edit));

    if (record.document) copy.adopt(record.document);
    const edited = copy.editLocally(edit);
    record.document = copy.document;
    schedule.afterEdit();
    return edited;
  }

  private async download(record: HealthRecordReference): Promise<string> {
    const { vaultID, documentID: blobID } = addressOf(record);
    const fileName = record.fileName ?? record.filename ?? '';
    const args = { vaultID, blobID, fileName, vaultAccessToken: this.refreshAccessToken() };
    return (await this.engine.callRoute(getBlob, args)).document;
  }

  /** Gives the store the outcome of a load. Readers that join it leave that to the first. */
  private async follow<Loaded>(
    record: HealthRecordReference,
    { skipStoreUpdate }: ReadOptions,
    load: Promise<Loaded>,
    getContent: (loaded: Loaded) => HealthDocument | undefined,
  ): Promise<unknown> {
    const key = keyOf(record);
    if (skipStoreUpdate || this.loads.get(key) === load) return load;

    this.loads.set(key, load);
    this.markEntry(record, load);
    const outcome = load.finally(() => this.loads.delete(key));
    return outcome.then(
      (loaded) => this.storeEntry(record, { document: getContent(loaded) }),
      (failure: unknown) => {
        this.markEntry(record, true);
        throw failure;
      },
    );
  }

  /** Gives the store the outcome of a write, and has whatever is still open written later. */
  private async followWrite<Written>(record: HealthRecordReference, write: Promise<Written>): Promise<Written> {
    const { copy, schedule } = this.open(record);
    const written = await write.catch((failure: unknown) => {
      // A failed save takes its own change back, so there may be nothing left to try again.
      const hasFailedWrite = copy.hasOpenEdits;
      if (hasFailedWrite) schedule.afterFailure();
      if (hasFailedWrite !== Boolean(this.findEntry(record)?.hasFailedWrite)) {
        void this.storeEntry(record, { hasFailedWrite });
      }
      throw failure;
    });

    schedule.afterSuccess();
    if (copy.hasOpenEdits) schedule.afterEdit();
    else if (!this.isCurrentFor(this.store)) this.documents.delete(keyOf(record));
    if (written) await this.storeEntry(record, { document: copy.document, hasFailedWrite: false });
    return written;
  }

  /** In place: a component that loads whatever the store tells it of would start the next load with each mark. */
  private markEntry(record: HealthRecordReference, awaitingData: HealthRecord['awaitingData']): void {
    const entry = this.findEntry(record);
    if (entry) entry.awaitingData = awaitingData;
  }

  private findEntry(record: HealthRecordReference): HealthRecord | undefined {
    return this.isCurrentFor(this.store) ? this.store.getState().data.phi[addressOf(record).documentID] : undefined;
  }

  private async storeEntry(record: HealthRecordReference, fields: HealthRecordUpdate): Promise<void> {
    if (!this.isCurrentFor(this.store)) return;
    const { vaultID, documentID: id } = addressOf(record);
    const fileName = record.fileName ?? record.filename;
    await this.store.dispatch(this.store.actions.updatePHI({ id, vaultID, ...(fileName && { fileName }), ...fields }));
  }

  private open(record: HealthRecordReference): OpenDocument {
    // Now, since the user may have signed out by the time of the request.
    this.refreshAccessToken();
    const key = keyOf(record);
    const known = this.documents.get(key);
    if (known) return known;

    // In place, so that whoever builds the next change on the entry sees this one, without a redraw per keystroke.
    const showInStore = (document: HealthDocument) => {
      const entry = this.findEntry(record);
      if (entry) entry.document = document;
    };
    const copy = new WorkingCopy(this.transportOf(record), showInStore);
    const saveOpenEdits = async () => {
      await this.followWrite(record, copy.saveOpenEdits()).catch(() => {});
    };
    const document = { copy, saveOpenEdits, schedule: new WriteSchedule(saveOpenEdits) };
    this.documents.set(key, document);
    return document;
  }

  private transportOf(record: HealthRecordReference): DocumentTransport {
    const address = addressOf(record);
    const args = () => {
      // A change that outlived its session must not follow the app to another environment.
      if (this.getHost() !== this.host) throw new Error('The vault of this health record is not in use');
      return { ...address, vaultAccessToken: this.refreshAccessToken() };
    };
    return {
      read: async () => {
        const { document } = await this.engine.callRoute(getDocument, args());
        return { document, isReadable: !this.engine.unreadableDocuments.has(documentKey(address)) };
      },
      write: async (document) => this.engine.callRoute(updateDocument, { ...args(), document }),
      inTurn: (work) => this.engine.writeInTurn(documentKey(address), work),
    };
  }

  private getHost(): string {
    return this.engine.getConfigValue('services.zemlox.host', '');
  }

  private refreshAccessToken() {
    if (this.isCurrentFor(this.store)) this.accessToken = getMasterUser(this.store)?.vault_access_token;
    return this.accessToken;
  }

  private toEdit(changes: HealthDocumentChange, options: MergeOptions): Edit {
    const stamp = { time: Date.now(), userID: this.userID };
    if (typeof changes === 'function') {
      return (document) => mergeHealthDocument(document, changes(document), options, stamp);
    }

    // An edit is applied again after each load, by when the caller may have put its objects to other use.
    const snapshot = cloneDeep(changes);
    let changedPaths: string[] | undefined;
    return (document) => {
      changedPaths ??= findChangedPaths(document, changes);
      return mergeHealthDocument(document, cloneDeep(snapshot), options, stamp, changedPaths);
    };
  }
}
