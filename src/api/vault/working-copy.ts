import type { HealthDocument } from '#/core/records/health-record';
import { getStatus, isRefusal } from '../api-error';
import { type DocumentVersion, DocumentVersions, isBuiltOn, readVersion, toStored } from './document-versions';
import { isSame, keepBoth } from './keep-both';

/** An answer that took longer may have waited while the phone slept, and tell of a document long gone. */
const LONGEST_READ = 10_000;
/** A slower device that had read before a write may write after it. This one looks again, the last time after so long. */
const WATCHED_FOR = 14_000;

export type Edit = (document: HealthDocument) => HealthDocument;

export interface DocumentTransport {
  read(): Promise<HealthDocument>;
  write(document: HealthDocument): Promise<unknown>;
  /** Runs a read and the write that is built on it, with no other write of this device in between. */
  inTurn(work: () => Promise<void>): Promise<void>;
}

/** A change whose caller waits, and learns of a failure. */
interface AwaitedChange {
  apply: Edit;
  /** What the person had in view of it, where that isn't what stands there. */
  seen?: HealthDocument;
}

/**
 * One document as this device knows it: what the vault holds, and what the person has in view, which is the same with
 * all that they have changed since. What others write joins the view once, as it is read, by what both were made from.
 * Loads and writes take turns, so no answer can overtake a newer one.
 */
export class WorkingCopy {
  /** What the person has in view. */
  document?: HealthDocument;
  /** How many texts were joined with what somebody else had made of them. */
  joinedTexts = 0;
  private readonly versions = new DocumentVersions();
  /** What the vault held when it was read or written last. */
  stored?: HealthDocument;
  /** The same, with what had been written over unread. */
  private base?: DocumentVersion;
  /** Writes without an answer, which may have arrived all the same. */
  private attempts: DocumentVersion[] = [];
  /** Not in view until they are written, since a failure takes them back. */
  private awaited: AwaitedChange[] = [];
  /** Those whose callers are gone, made before the document was there. */
  private kept: AwaitedChange[] = [];
  /** The patient's insurance as it was entered here. It may have arrived though its answer was lost. */
  private readonly ownPolicies: unknown[] = [];
  private lastWrite = 0;
  private lastRead = 0;
  private pendingLoad?: Promise<void>;
  private lastTurn: Promise<unknown> = Promise.resolve();

  /** @param onChange Runs whenever `document` has been replaced. */
  constructor(
    private readonly transport: DocumentTransport,
    private readonly onChange: (document: HealthDocument) => void,
  ) {}

  /** Whether the vault lacks something of this device. */
  get hasOpenEdits(): boolean {
    return this.awaited.length > 0 || this.isUnwritten;
  }

  /** Whether another device may still write over the latest write unread. */
  get hasFreshWrites(): boolean {
    return this.lastWrite > 0 && this.lastRead < this.lastWrite + WATCHED_FOR;
  }

  /** Whether somebody has written over something unread, which is to be put back. */
  get needsRepair(): boolean {
    return this.base?.document !== this.stored;
  }

  private get isUnwritten(): boolean {
    return this.document !== this.stored || this.kept.length > 0;
  }

  /** Starts from a document of unknown age: good to show and to edit, since each write reads the vault's own first. */
  adopt(document: HealthDocument): void {
    if (!this.base) this.receive(document);
  }

  load(): Promise<void> {
    this.pendingLoad ??= this.takeTurn(async () => {
      this.receive(await this.read());
    }).finally(() => {
      this.pendingLoad = undefined;
    });
    return this.pendingLoad;
  }

  /** Keeps an edit for the next write. */
  async editLocally(apply: Edit, seen?: HealthDocument): Promise<HealthDocument> {
    const change = { apply, seen };
    if (this.document) this.edit(change);
    else
      await this.await(change, async () => {
        await this.load();
        if (this.awaited.includes(change)) this.edit(change);
      });
    return this.document ?? {};
  }

  /**
   * Writes a change, with all that was edited before it, on top of what the vault holds by then. What others have written
   * since the person had `seen` it stays.
   */
  async save(apply: Edit, seen = this.document): Promise<HealthDocument> {
    const change = { apply, seen };
    await this.await(change, () => this.takeTurn(() => this.transport.inTurn(() => this.write(change))));
    return this.document ?? {};
  }

  /** Writes whatever is open when its turn comes, and gives nothing if nothing is. After a failure that stays open. */
  saveOpenEdits(): Promise<HealthDocument | undefined> {
    return this.takeTurn(async () => {
      if (!this.isUnwritten) return undefined;
      await this.transport.inTurn(() => this.write());
      return this.document;
    });
  }

  /** For when nobody is left to learn of a failure: from now on none takes a change back. */
  keepOpenEdits(): void {
    this.kept.push(...this.awaited);
    this.awaited = [];
    if (this.document) this.applyKept();
  }

  /** Runs the work between two loads or writes. */
  takeTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.lastTurn.then(work);
    this.lastTurn = turn.catch(() => {});
    return turn;
  }

  private async await(change: AwaitedChange, work: () => Promise<void>): Promise<void> {
    this.awaited.push(change);
    try {
      await work();
    } finally {
      this.awaited = this.awaited.filter((other) => other !== change);
    }
  }

  private async read(isSecondTry = false): Promise<HealthDocument> {
    const start = Date.now();
    const document = await this.transport.read();
    // A vault that is as slow as that answers no faster the next time.
    if (!isSecondTry && Date.now() > start + LONGEST_READ) return this.read(true);
    this.lastRead = start;
    return document;
  }

  private async write(change?: AwaitedChange): Promise<void> {
    // The vault compares nothing: written over unread, what others have changed since would be gone.
    const base = this.receive(await this.read());
    const { document: seen = {} } = this;
    const isAwaited = change && this.awaited.includes(change);
    if (!isAwaited && !this.isUnwritten) return;

    const version = this.versions.stamp(isAwaited ? this.applyTo(seen, change) : seen, base);
    try {
      await this.transport.write(toStored(version));
    } catch (failure) {
      if (wasRefused(failure)) throw failure;
      // Without the caller's change, which is taken back. If it has arrived it comes as somebody else's would.
      const attempt = { ...version, document: seen };
      this.versions.remember(attempt);
      this.attempts.push(attempt);
      this.lastWrite = Date.now();
      throw failure;
    }
    this.lastWrite = Date.now();
    this.attempts = [];
    this.accept(version, version.document, seen);
  }

  /** Takes in what the vault holds. */
  private receive(read: HealthDocument): DocumentVersion {
    const newest = readVersion(read);
    if (this.stored && isSame(newest.document, this.stored)) newest.document = this.stored;
    const arrived = this.attempts.filter((attempt) => isBuiltOn(newest, attempt));
    this.attempts = this.attempts.filter((attempt) => !arrived.includes(attempt));
    const former = this.base && arrived.reduce((base, attempt) => this.versions.join(base, attempt), this.base);
    const base = former ? this.versions.join(former, newest) : newest;
    this.versions.remember(newest);
    this.accept(base, newest.document, former?.document);
    return base;
  }

  /** @param seen What the view was made from. */
  private accept(base: DocumentVersion, stored: HealthDocument, seen: HealthDocument | undefined): void {
    this.versions.remember(base);
    this.base = base;
    this.stored = stored;
    const onJoin = () => {
      this.joinedTexts += 1;
    };
    this.show(this.document && seen ? keepBoth(seen, base.document, this.document, { onJoin }) : base.document);
    this.applyKept();
  }

  private applyKept(): void {
    const changes = this.kept;
    this.kept = [];
    for (const change of changes) this.edit(change);
  }

  private edit(change: AwaitedChange): void {
    this.show(this.applyTo(this.document ?? {}, change));
  }

  private show(document: HealthDocument): void {
    if (document === this.document) return;
    this.document = document;
    this.onChange(document);
  }

  private applyTo(document: HealthDocument, { apply, seen }: AwaitedChange): HealthDocument {
    const made = apply(document);
    const { insurance } = document;
    // Whatever the form was filled from, the person knows the policy that they have entered last.
    const isOwn = this.ownPolicies.some((own) => isSame(own, insurance));
    const joined = seen ? keepBoth(isOwn ? { ...seen, insurance } : seen, document, made) : made;
    // With what somebody else has changed in it, they don't know it yet.
    if (!isSame(made.insurance, insurance) && isSame(made.insurance, joined.insurance))
      this.ownPolicies.push(made.insurance);
    return joined;
  }
}

/** Whether the vault said no, as against an answer that was lost or replaced on its way. */
export function wasRefused(failure: unknown): boolean {
  return getStatus(failure) >= 400 && isRefusal(failure);
}
