import type { HealthDocument } from '#/core/records/health-record';
import { APIError } from '../api-error';
import { UNREADABLE_DOCUMENT_TEXT } from './document-format';

export type Edit = (document: HealthDocument) => HealthDocument;

export interface DocumentTransport {
  read(): Promise<{ document: HealthDocument; isReadable: boolean }>;
  write(document: HealthDocument): Promise<unknown>;
  /** Runs a read and the write that is built on it, with no other write of this device in between. */
  inTurn(work: () => Promise<void>): Promise<void>;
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
  private isReadable = true;
  private edits: Edit[] = [];
  /** The edits whose callers wait, and learn of a failure. */
  private readonly awaited = new Set<Edit>();
  private lastTurn: Promise<unknown> = Promise.resolve();

  /** @param onChange Runs whenever `document` has been replaced. */
  constructor(
    private readonly transport: DocumentTransport,
    private readonly onChange: (document: HealthDocument) => void,
  ) {}

  get hasOpenEdits(): boolean {
    return this.edits.length > 0;
  }

  /** Starts from a document of unknown age: good to show and to edit, since each write reads the vault's own first. */
  adopt(document: HealthDocument): void {
    if (!this.base) this.rebase(document);
  }

  load(): Promise<void> {
    this.pendingLoad ??= this.takeTurn(() => this.read()).finally(() => {
      this.pendingLoad = undefined;
    });
    return this.pendingLoad;
  }

  /** Keeps an edit for the next write. */
  async editLocally(edit: Edit): Promise<HealthDocument> {
    this.add(edit);
    if (!this.document) {
      this.awaited.add(edit);
      await this.withdrawOnFailure(edit, this.load());
    }
    return this.document ?? {};
  }

  /** Writes an edit, and all before it, on top of what the vault holds by then. */
  async save(edit: Edit): Promise<HealthDocument> {
    this.add(edit);
    this.awaited.add(edit);
    await this.takeTurn(() => this.withdrawOnFailure(edit, this.write(edit)));
    return this.document ?? {};
  }

  /** Writes whatever is open when its turn comes, and gives nothing if nothing is. After a failure that stays open. */
  saveOpenEdits(): Promise<HealthDocument | undefined> {
    return this.takeTurn(async () => {
      const latest = this.edits.at(-1);
      if (!latest) return undefined;
      await this.write(latest);
      return this.document;
    });
  }

  /** For when nobody is left to learn of a failure: from now on none takes an edit back. */
  keepOpenEdits(): void {
    this.awaited.clear();
  }

  private takeTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.lastTurn.then(work);
    this.lastTurn = turn.catch(() => {});
    return turn;
  }

  private async read(): Promise<void> {
    const { document, isReadable } = await this.transport.read();
    this.isReadable = isReadable;
    this.rebase(document);
  }

  private async write(edit: Edit): Promise<void> {
    const carried = new Set(this.edits.slice(0, this.edits.indexOf(edit) + 1));
    // An earlier write of all that was open has taken it along.
    if (carried.size > 0) await this.transport.inTurn(() => this.writeEdits(carried));
  }

  private async writeEdits(carried: ReadonlySet<Edit>): Promise<void> {
    // The vault knows no versions: written over unread, what others have changed since would be gone.
    await this.read();
    this.assertReadable();
    const document = applyEdits(
      this.base ?? {},
      this.edits.filter((open) => carried.has(open)),
    );
    await this.transport.write(document);
    this.edits = this.edits.filter((open) => !carried.has(open));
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
      this.awaited.delete(edit);
    } catch (failure) {
      if (this.awaited.delete(edit)) {
        this.edits = this.edits.filter((open) => open !== edit);
        if (this.base) this.rebase(this.base);
      }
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
