import type { HealthDocument } from '#/core/records/health-record';
import { encodeBase64 } from '#/core/utils/base64';
import { get } from '#/core/utils/records';
import type { DataStore } from '#/store/data-store';
import { type APIError, firstFilled, getBody } from '../api-error';
import { type AnyCall, APIEngine } from '../engine';
import { JSON_HEADERS, type RequestHeaders } from '../headers';
import { toSecureLocation } from '../route-url';
import type { HealthDocumentChange } from './document-merge';
import { type HealthRecordReference, HealthRecords, type ReadOptions, type WriteOptions } from './health-records';

/** The component on whose behalf a record is read or written. */
export interface StoreHolder {
  getStore(): DataStore;
}

export type FileRecordReference = HealthRecordReference & { blob_id: string };

export type LoadedRecord = Omit<HealthRecordReference, 'document'> & { document?: HealthDocument | string };

/** The vault: health records, chat transcripts and uploaded files. */
export class ZemloxAPIEngine extends APIEngine {
  /** The documents whose last read could not be decoded. Nothing is written over them. */
  readonly unreadableDocuments = new Set<string>();
  protected readonly invalidResponseText = 'Zemlox API Error: Server returned an invalid response';
  /** Those of the current user, and of former ones whose changes still wait to be written. */
  private records: HealthRecords[] = [];
  /** The latest write of each document. */
  private readonly writes = new Map<string, Promise<void>>();

  /** Also forgets every document, as a sign-out must, but for the changes that have yet to be written. */
  override resetState(): void {
    super.resetState();
    const leaving = this.records.map((records) => records.leave());
    this.dropIdleRecords();
    void Promise.all(leaving).then(() => this.dropIdleRecords());
  }

  override getDefaultHeaders(): RequestHeaders {
    return { ...JSON_HEADERS, ...super.getDefaultHeaders() };
  }

  getHostConfiguration() {
    const ZEMLOX_HOST = this.getConfigValue('services.zemlox.host', '');
    const ZEMLOX_VERSION = this.getConfigValue<string | number>('services.zemlox.apiVersion', '1');
    const ZEMLOX_LOCATION = toSecureLocation(
      ZEMLOX_HOST,
      'HTTPS protocol required for production builds (Zemlox API): ',
    );
    const ZEMLOX_ENDPOINT = `${ZEMLOX_LOCATION}/v${ZEMLOX_VERSION}`;
    return { ZEMLOX_HOST, ZEMLOX_VERSION, ZEMLOX_LOCATION, ZEMLOX_ENDPOINT, API_PROTOCOL: 'https' };
  }

  phiDocumentNeedsLoading(
    component: StoreHolder,
    record?: HealthRecordReference | null,
    options: ReadOptions = {},
  ): boolean {
    return record ? this.recordsOf(component).needsLoading(record, options) : false;
  }

  /** The record's document, loaded when it is stale; for a file, its local path. With `raw`, the record that holds it. */
  getPHIDocument(
    component: StoreHolder,
    record: HealthRecordReference,
    options: ReadOptions & { raw: true },
  ): Promise<LoadedRecord>;
  getPHIDocument(component: StoreHolder, record: FileRecordReference, options?: ReadOptions): Promise<string>;
  getPHIDocument(
    component: StoreHolder,
    record?: HealthRecordReference | null,
    options?: ReadOptions,
  ): Promise<HealthDocument | undefined>;
  async getPHIDocument(
    component: StoreHolder,
    record?: HealthRecordReference | null,
    options: ReadOptions & { raw?: boolean } = {},
  ): Promise<unknown> {
    if (!record) return undefined;
    const records = this.recordsOf(component);
    const read = record.blob_id ? records.readFile(record, options) : records.readDocument(record, options);
    const document = await this.getAPI().withinSession<string | HealthDocument | undefined>(read);
    return options.raw ? { ...record, document, awaitingData: false } : document;
  }

  /** Merges the changes into the newest document, writes it after the saves made before, and gives the result. */
  updatePHIDocument(
    component: StoreHolder,
    record: HealthRecordReference,
    changes: HealthDocumentChange = {},
    options: WriteOptions = {},
  ): Promise<HealthDocument> {
    return this.getAPI().withinSession(this.recordsOf(component).write(record, changes, options));
  }

  /** Runs a request that takes the document into another vault, and that tells the store which. */
  movePHIDocument(
    component: StoreHolder,
    record: HealthRecordReference | null | undefined,
    request: () => Promise<void>,
  ): Promise<void> {
    return record ? this.recordsOf(component).move(record, request) : request();
  }

  /** For a document that has become somebody else's: what was typed here is given back, and never written. */
  forgetPHIDocument(component: StoreHolder, record: HealthRecordReference | null | undefined) {
    return record ? this.recordsOf(component).forget(record) : {};
  }

  /** Nothing waits any longer for a request that takes a document into another vault. */
  endPHIMoves(): void {
    for (const records of this.records) records.endMoves();
  }

  /** Whether closing the app now would lose something. */
  hasUnwrittenChanges(): boolean {
    return this.records.some((records) => records.hasUnwrittenChanges());
  }

  /** Writes what would otherwise wait for the typing to pause or for the next try. Never fails. */
  async writeUnwrittenChanges(): Promise<void> {
    await Promise.all(this.records.map((records) => records.writeUnwrittenChanges()));
  }

  /** One write of a document at a time: a former user's may wait for the same network as the current user's. */
  writeInTurn(key: string, write: () => Promise<void>): Promise<void> {
    const turn = (this.writes.get(key) ?? Promise.resolve()).then(write);
    this.writes.set(
      key,
      turn.catch(() => {}),
    );
    return turn;
  }

  protected getBaseURL(): string {
    return this.getHostConfiguration().ZEMLOX_ENDPOINT;
  }

  protected override getCallHeaders({ args }: AnyCall): RequestHeaders {
    const token = get(args, 'vaultAccessToken', '');
    return { ...this.getDefaultHeaders(), ...(token ? { Authorization: `Basic ${encodeBase64(token)}` } : {}) };
  }

  protected override checkBody(body: unknown, route: AnyCall): void {
    if (get(body, 'result') === 'error') route.throwError(route.response, get(body, 'message'));
  }

  protected override pickErrors(body: unknown): unknown {
    return firstFilled(body, ['errors', 'error', 'message']);
  }

  protected override onSuccess(route: AnyCall, result: unknown): void {
    this.report(route, 'success', result);
  }

  protected override onError(route: AnyCall, error: APIError): void {
    this.report(route, 'error', getBody(error));
  }

  private report({ args, method, name }: AnyCall, value: string, outcome: unknown): void {
    const id = firstFilled(args, ['documentID', 'blobID']) ?? firstFilled(outcome, ['document_id', 'blob_id']);
    const extraData = [get<string>(args, 'vaultID'), typeof id === 'string' ? id : undefined];
    const event = { action: 'API', actionTarget: 'Zemlox', targetType: method, targetName: name, value, extraData };
    this.getAPI().getApp()?.triggerAnalyticsEvent(event);
  }

  private recordsOf(component: StoreHolder): HealthRecords {
    const store = component.getStore();
    const known = this.records.find((records) => records.isCurrentFor(store));
    if (known) return known;

    this.dropIdleRecords();
    const records = new HealthRecords(this, store);
    this.records.push(records);
    return records;
  }

  private dropIdleRecords(): void {
    this.records = this.records.filter((records) => records.isBusy());
  }
}
