import type { HealthDocument, HealthRecord, HealthRecordUpdate, WriteRefusal } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import { createResolvable, isPromise, type Resolvable } from '#/core/utils/promises';
import { cloneDeep } from '#/core/utils/records';
import type { DataStore } from '#/store/data-store';
import { APIError, getErrorMessage, getStatus } from '../api-error';
import { isUnreadable, TOO_LARGE_CODE, UNREADABLE_CODE, UNREADABLE_DOCUMENT_TEXT } from './document-format';
import { findChangedPaths, type HealthDocumentChange, type MergeOptions, mergeHealthDocument } from './document-merge';
import { VaultAccess } from './vault-access';
import { type DocumentAddress, documentKey, getBlob, getDocument, updateDocument } from './vault-routes';
import { type DocumentTransport, type Edit, WorkingCopy, wasRefused } from './working-copy';
import { WriteSchedule } from './write-schedule';
import type { ZemloxAPIEngine } from './zemlox-api-engine';

const STALE_TIME = 120_000;
/** After so long without an answer to a write, the person is told that nothing is stored yet. */
const LONGEST_SILENCE = 15_000;
/** Often said by a proxy, with a page of its own. */
const TOO_LARGE = 413;
/** A new sign-in helps. */
const SIGNED_OUT = 401;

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
  /** What the person had in view of the changed sections when they made the change, where that is no longer what shows. */
  seen?: HealthDocument;
}

function addressOf(record: HealthRecordReference) {
  const id = record.blob_id ? record.id || record.blob_id : record.documentID || record.id || record.blobID;
  return { vaultID: record.vaultID ?? '', documentID: id ?? '' };
}

const getMasterUser = (store: DataStore) => store.selectors.getMasterUser(store.getState());

/** Without its vault, which a visit's document leaves when the visit passes to another patient. */
const keyOf = (record: HealthRecordReference) => addressOf(record).documentID;

const isRefusedForGood = (failure: unknown) => wasRefused(failure) && getStatus(failure) !== SIGNED_OUT;

/** Why the same write would always be refused; nothing where a later one may succeed. */
function getRefusal(failure: unknown): WriteRefusal | null {
  const status = getStatus(failure);
  const message = getErrorMessage(failure);
  if (status === TOO_LARGE) return { message, error_codes: [TOO_LARGE_CODE] };
  if (isUnreadable(failure)) return { message, error_codes: [UNREADABLE_CODE] };
  return isRefusedForGood(failure) ? { message } : null;
}

interface OpenDocument {
  record: HealthRecordReference;
  copy: WorkingCopy;
  schedule: WriteSchedule;
  /** Ends the wait for a request that takes the document into another vault. */
  endMove?: Resolvable<void>;
}

/** Whether something is yet to be written, or may yet be undone. */
const isBusy = (copy: WorkingCopy) => copy.hasOpenEdits || copy.hasFreshWrites;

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
  private readonly access: VaultAccess;

  constructor(
    private readonly engine: ZemloxAPIEngine,
    private readonly store: DataStore,
  ) {
    this.userID = getMasterUser(store)?.id;
    this.host = this.getHost();
    this.access = new VaultAccess(engine, () => (this.isCurrentFor(store) ? store : undefined));
  }

  /** False once the store has passed to somebody else, whom a late answer must not reach. */
  isCurrentFor(store: DataStore): boolean {
    return store === this.store && getMasterUser(store)?.id === this.userID && this.getHost() === this.host;
  }

  isBusy(): boolean {
    return [...this.documents.values()].some(({ copy }) => isBusy(copy));
  }

  hasUnwrittenChanges(): boolean {
    return [...this.documents.values()].some(({ copy }) => copy.hasOpenEdits);
  }

  /** Resolves once all has been tried. What has failed stays and is tried again. */
  async writeUnwrittenChanges(): Promise<void> {
    const open = [...this.documents.values()].filter(({ copy }) => copy.hasOpenEdits);
    await Promise.all(open.map((document) => this.saveOpenEdits(document)));
  }

  /** For the end of the session: forgets every document but those with changes, and writes these at once. */
  leave(): Promise<void> {
    for (const [key, { copy }] of this.documents) {
      copy.keepOpenEdits();
      if (!isBusy(copy)) this.documents.delete(key);
    }
    return this.writeUnwrittenChanges();
  }

  needsLoading(record: HealthRecordReference, { force, staleTime = STALE_TIME }: ReadOptions): boolean {
    if (force || record.awaitingData === undefined || Date.now() - (record.ts ?? 0) > staleTime) return true;
    return isPromise(record.awaitingData) ? !this.loads.has(keyOf(record)) : record.awaitingData;
  }

  async readDocument(record: HealthRecordReference, options: ReadOptions): Promise<HealthDocument | undefined> {
    const { copy, schedule } = this.open(record);
    if (!record.awaitingData && !this.needsLoading(record, options))
      return copy.document ?? record.document ?? undefined;

    await this.follow(record, options, copy.load(), () => copy.document);
    if (copy.needsRepair) schedule.afterEdit();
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
    const document = this.open(record);
    const { copy, schedule } = document;
    const edit = this.toEdit(change, options);
    if (!options.localUpdateOnly) return this.followWrite(document, copy.save(edit, options.seen));

    if (record.document) copy.adopt(record.document);
    const edited = copy.editLocally(edit, options.seen);
    record.document = copy.document;
    schedule.afterEdit();
    return edited;
  }

  /** Lets no read or write of the document run beside the request: it might look in the former vault. */
  async move(record: HealthRecordReference, request: () => Promise<void>): Promise<void> {
    const document = this.open(record);
    let answered: Promise<void> | undefined;
    await document.copy.takeTurn(async () => {
      // It would be sent in the next person's name.
      if (!this.isCurrentFor(this.store)) throw new SessionEndedError();
      answered = request();
      document.endMove = createResolvable();
      await Promise.race([answered, document.endMove]);
      // What is written after a sign-out can't ask the store.
      document.record.vaultID = this.locate(record).vaultID;
    });
    await answered;
  }

  /** Drops what was changed here of a document that has become somebody else's, and gives it beside what the vault has. */
  forget(record: HealthRecordReference): { typed?: HealthDocument; written?: HealthDocument } {
    const document = this.documents.get(keyOf(record));
    document?.schedule.rest();
    this.documents.delete(keyOf(record));
    void this.storeEntry(record, { awaitingData: true, hasFailedWrite: false, writeRefusal: null });
    return { typed: document?.copy.document, written: document?.copy.stored };
  }

  /** For when it is known where the documents lie, though a request has had no answer. */
  endMoves(): void {
    for (const { endMove } of this.documents.values()) endMove?.resolve();
  }

  private async download(record: HealthRecordReference): Promise<string> {
    const { vaultID, documentID: blobID } = addressOf(record);
    const fileName = record.fileName ?? record.filename ?? '';
    const download = await this.access.use((vaultAccessToken) =>
      this.engine.callRoute(getBlob, { vaultID, blobID, fileName, vaultAccessToken }),
    );
    return download.document;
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

  private async saveOpenEdits(document: OpenDocument): Promise<void> {
    await this.followWrite(document, document.copy.saveOpenEdits()).catch(() => {});
  }

  /** Gives the store the outcome of a write, and has whatever is still open written later. */
  private async followWrite<Written>(document: OpenDocument, write: Promise<Written>): Promise<Written> {
    const { record, copy, schedule } = document;
    const silence = setTimeout(() => {
      if (copy.hasOpenEdits) void this.storeEntry(record, { hasFailedWrite: true });
    }, LONGEST_SILENCE);
    const answered = write.finally(() => clearTimeout(silence));
    const written = await answered.catch((failure: unknown) => {
      // A failed save takes its own change back, so there may be nothing left to try again.
      const hasFailedWrite = copy.hasOpenEdits;
      const writeRefusal = hasFailedWrite ? getRefusal(failure) : null;
      // A record that can't be read may be mended by others.
      if (writeRefusal && !isUnreadable(failure)) schedule.rest();
      else if (hasFailedWrite) schedule.afterFailure();
      const known = this.findEntry(record);
      if (hasFailedWrite !== Boolean(known?.hasFailedWrite) || writeRefusal?.message !== known?.writeRefusal?.message) {
        void this.storeEntry(record, { hasFailedWrite, writeRefusal });
      }
      throw failure;
    });

    schedule.rest();
    if (copy.hasOpenEdits) schedule.afterEdit();
    if (copy.hasFreshWrites) schedule.checkLater();
    else this.forgetAfterSession(document);
    if (written || this.findEntry(record)?.hasFailedWrite) {
      const { document, joinedTexts } = copy;
      await this.storeEntry(record, { document, joinedTexts, hasFailedWrite: false, writeRefusal: null });
    }
    return written;
  }

  /** Another device that had read before a write may have written after it. */
  private async check(document: OpenDocument): Promise<boolean> {
    const { record, copy } = document;
    if (this.documents.get(keyOf(record)) !== document) return true;
    const before = copy.document;
    const isRefused = await copy.load().then(
      () => false,
      // After the session nobody renews the access.
      (failure) => isRefusedForGood(failure) || (getStatus(failure) === SIGNED_OUT && !this.isCurrentFor(this.store)),
    );
    // The screen must show what the next edit will be taken to build on.
    if (copy.document !== before) void this.storeEntry(record, { document: copy.document });
    if (copy.needsRepair) await this.saveOpenEdits(document);
    const isLast = isRefused || !copy.hasFreshWrites;
    if (isLast) this.forgetAfterSession(document);
    return isLast;
  }

  /** Not before, since its author may sign in again: of two copies, each would show the other's past. */
  private forgetAfterSession({ record, copy }: OpenDocument): void {
    if (!copy.hasOpenEdits && !this.isCurrentFor(this.store)) this.documents.delete(keyOf(record));
  }

  /** In place: a component that loads whatever the store tells it of would start the next load with each mark. */
  private markEntry(record: HealthRecordReference, awaitingData: HealthRecord['awaitingData']): void {
    const entry = this.findEntry(record);
    if (entry) entry.awaitingData = awaitingData;
  }

  private findEntry(record: HealthRecordReference): HealthRecord | undefined {
    return this.isCurrentFor(this.store) ? this.store.getState().data.phi[addressOf(record).documentID] : undefined;
  }

  /** Where the document lies by now. */
  private locate(record: HealthRecordReference) {
    const { vaultID, documentID } = addressOf(record);
    return { vaultID: this.findEntry(record)?.vaultID ?? vaultID, documentID };
  }

  private async storeEntry(record: HealthRecordReference, fields: HealthRecordUpdate): Promise<void> {
    if (!this.isCurrentFor(this.store)) return;
    const { vaultID, documentID: id } = this.locate(record);
    const fileName = record.fileName ?? record.filename;
    await this.store.dispatch(this.store.actions.updatePHI({ id, vaultID, ...(fileName && { fileName }), ...fields }));
  }

  private open(record: HealthRecordReference): OpenDocument {
    // Now, since the user may have signed out by the time of the request.
    this.access.readToken();
    const key = keyOf(record);
    const known = this.documents.get(key);
    if (known) return known;

    // In place, so that whoever builds the next change on the entry sees this one, without a redraw per keystroke.
    const showInStore = (document: HealthDocument) => {
      const entry = this.findEntry(record);
      if (entry) entry.document = document;
    };
    const document: OpenDocument = {
      record,
      copy: new WorkingCopy(this.transportOf(record), showInStore),
      schedule: new WriteSchedule(
        () => void this.saveOpenEdits(document),
        () => this.check(document),
      ),
    };
    this.documents.set(key, document);
    return document;
  }

  private transportOf(record: HealthRecordReference): DocumentTransport {
    const call = async <Answer>(send: (args: DocumentAddress) => Promise<Answer>): Promise<Answer> => {
      // A change that outlived its session must not follow the app to another environment.
      if (this.getHost() !== this.host) throw new Error('The vault of this health record is not in use');
      return this.access.use((vaultAccessToken) => send({ ...this.locate(record), vaultAccessToken }));
    };
    return {
      read: async () => {
        const { document } = await call((args) => this.engine.callRoute(getDocument, args));
        // Taken for empty, it would show a patient without allergies.
        if (this.engine.unreadableDocuments.has(documentKey(this.locate(record)))) {
          throw new APIError(UNREADABLE_DOCUMENT_TEXT, { errorCodes: [UNREADABLE_CODE] });
        }
        return document;
      },
      write: (document) => call((args) => this.engine.callRoute(updateDocument, { ...args, document })),
      inTurn: (work) => this.engine.writeInTurn(keyOf(record), work),
    };
  }

  private getHost(): string {
    return this.engine.getConfigValue('services.zemlox.host', '');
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
