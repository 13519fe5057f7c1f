import type { HealthDocument } from '#/core/records/health-record';
import { APIError } from '../api-error';
import { UNREADABLE_DOCUMENT_TEXT } from './document-format';

const NEVER = Number.NEGATIVE_INFINITY;

export type Edit = (document: HealthDocument) => HealthDocument;

export interface DocumentTransport {
  read(): Promise<{ document: HealthDocument; isReadable: boolean }>;
  write(document: HealthDocument): Promise<unknown>;
}

/**
 * One document as this device knows it: what the vault last held, and the edits made since, in the order of their
 * calls. Loads and writes take turns, so no answer can overtake a newer one, and an edit stays until a write has
 * carried it or its own call has failed.
 */
export class WorkingCopy {
  /** The vault's content with every open edit on top. */
  document?: HealthDocument;
  private pendingLoad?: Promise<void>;
  private base?: HealthDocument;
  private baseTime = NEVER;
  private isReadable = true;
  private edits: Edit[] = [];
  private lastTurn: Promise<unknown> = Promise.resolve();

  /** @param onChange Runs whenever `document` has been replaced. */
  constructor(private readonly onChange: (document: HealthDocument) => void) {}

  /** Starts from a document of unknown age: good to show and to edit, but checked against the vault before a write. */
  adopt(document: HealthDocument): void {
    if (!this.base) this.rebase(document);
  }

  load(transport: DocumentTransport): Promise<void> {
    this.pendingLoad ??= this.takeTurn(() => this.read(transport)).finally(() => {
      this.pendingLoad = undefined;
    });
    return this.pendingLoad;
  }

  /** Keeps an edit for the next write. */
  async editLocally(edit: Edit, transport: DocumentTransport): Promise<HealthDocument> {
    this.add(edit);
    if (!this.document) await this.withdrawOnFailure(edit, this.load(transport));
    return this.document ?? {};
  }

  /** Writes an edit, and all before it, over the vault's content as it stood at most `maxAge` ago. */
  async save(edit: Edit, transport: DocumentTransport, maxAge: number): Promise<HealthDocument> {
    this.add(edit);
    await this.takeTurn(() => this.withdrawOnFailure(edit, this.write(edit, transport, maxAge)));
    return this.document ?? {};
  }

  private takeTurn(work: () => Promise<void>): Promise<void> {
    const turn = this.lastTurn.then(work);
    this.lastTurn = turn.catch(() => {});
    return turn;
  }

  private async read(transport: DocumentTransport): Promise<void> {
    const { document, isReadable } = await transport.read();
    this.isReadable = isReadable;
    this.baseTime = Date.now();
    this.rebase(document);
  }

  private async write(edit: Edit, transport: DocumentTransport, maxAge: number): Promise<void> {
    if (Date.now() - this.baseTime > maxAge) await this.read(transport);
    this.assertReadable();

    const carried = this.edits.slice(0, this.edits.indexOf(edit) + 1);
    const isLatest = carried.length === this.edits.length;
    const document = (isLatest && this.document) || applyEdits(this.base ?? {}, carried);
    try {
      await transport.write(document);
    } catch (failure) {
      // The write may have arrived all the same, so what the vault holds is no longer known.
      this.baseTime = NEVER;
      throw failure;
    }
    this.edits = this.edits.filter((open) => !carried.includes(open));
    this.baseTime = Date.now();
    this.rebase(document);
  }

  /** A change built on the empty stand-in of an unreadable document would replace what nobody has seen. */
  private assertReadable(): void {
    if (!this.isReadable) throw new APIError(UNREADABLE_DOCUMENT_TEXT);
  }

  private add(edit: Edit): void {
    this.assertReadable();
    // An edit that throws must not get into the list, where it would fail every later write.
    const edited = this.document && edit(this.document);
    this.edits.push(edit);
    if (edited) this.show(edited);
  }

  private async withdrawOnFailure(edit: Edit, work: Promise<void>): Promise<void> {
    try {
      await work;
    } catch (failure) {
      this.edits = this.edits.filter((open) => open !== edit);
      if (this.base) this.rebase(this.base);
      throw failure;
    }
  }

  private rebase(base: HealthDocument): void {
    this.base = base;
    this.show(applyEdits(base, this.edits));
  }

  private show(document: HealthDocument): void {
    this.document = document;
    this.onChange(document);
  }
}

function applyEdits(document: HealthDocument, edits: Edit[]): HealthDocument {
  return edits.reduce((edited, edit) => edit(edited), document);
}
