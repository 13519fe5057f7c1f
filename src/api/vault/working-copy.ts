import type { HealthDocument } from '#/core/records/health-record';
import { getStatus, isRefusal } from '../api-error';
import { holdsChange, isSame, isSameContent, keepBoth } from './keep-both';
import { LatestWrites } from './latest-writes';

/** What came up just now has not been read yet: a key that is pressed meanwhile was meant for the text before. */
const READING_TIME = 2000;

export type Edit = (document: HealthDocument) => HealthDocument;

export interface DocumentTransport {
  read(): Promise<HealthDocument>;
  write(document: HealthDocument): Promise<unknown>;
  /** Runs a read and the write that is built on it, with no other write of this device in between. */
  inTurn(work: () => Promise<void>): Promise<void>;
}

interface OpenEdit {
  apply: Edit;
  /** What the person had in view before the edit. */
  seen?: HealthDocument;
  /** The same with the edit, where nothing else had changed. */
  made?: HealthDocument;
}

interface Attempt {
  before: HealthDocument;
  after: HealthDocument;
  edits: readonly OpenEdit[];
}

/**
 * One document as this device knows it: what the vault last held, and the edits made since, in the order of their
 * calls. Loads and writes take turns, so no answer can overtake a newer one, and an edit stays until a write has
 * carried it or its own call has failed. Where others have changed what the person has edited, both texts stay.
 */
export class WorkingCopy {
  /** What the person has in view: the vault's content with every open edit on top. */
  document?: HealthDocument;
  /** How many texts were written together with what somebody else had made of them. */
  joinedTexts = 0;
  /** What stood there a moment ago, the latest last. */
  private formerViews: { document: HealthDocument; until: number }[] = [];
  private pendingLoad?: Promise<void>;
  private base?: HealthDocument;
  private edits: OpenEdit[] = [];
  /** Writes without an answer, which may have arrived all the same. */
  private attempts: Attempt[] = [];
  private readonly latestWrites = new LatestWrites();
  /** The edits whose callers wait, and learn of a failure. */
  private readonly awaited = new Set<OpenEdit>();
  private lastTurn: Promise<unknown> = Promise.resolve();

  /** @param onChange Runs whenever `document` has been replaced. */
  constructor(
    private readonly transport: DocumentTransport,
    private readonly onChange: (document: HealthDocument) => void,
  ) {}

  /** Whether the vault lacks something of this device: an edit, or an earlier write that another device has undone. */
  get hasOpenEdits(): boolean {
    return this.edits.length > 0 || this.needsRepair;
  }

  /** Whether another device may still undo what this one has written. */
  get hasFreshWrites(): boolean {
    return this.latestWrites.size > 0;
  }

  get needsRepair(): boolean {
    return this.latestWrites.areUndone;
  }

  /** Starts from a document of unknown age: good to show and to edit, since each write reads the vault's own first. */
  adopt(document: HealthDocument): void {
    if (!this.base) this.rebase(document);
  }

  load(): Promise<void> {
    this.pendingLoad ??= this.takeTurn(async () => this.rebase(await this.read())).finally(() => {
      this.pendingLoad = undefined;
    });
    return this.pendingLoad;
  }

  /** Keeps an edit for the next write. */
  async editLocally(apply: Edit, seen?: HealthDocument): Promise<HealthDocument> {
    const edit = this.add(apply, seen);
    if (!this.document) {
      this.awaited.add(edit);
      await this.withdrawOnFailure(edit, this.load());
    }
    return this.document ?? {};
  }

  /** Writes an edit, and all before it, on top of what the vault holds by then. */
  async save(apply: Edit, seen?: HealthDocument): Promise<HealthDocument> {
    const edit = this.add(apply, seen);
    this.awaited.add(edit);
    await this.takeTurn(() => this.withdrawOnFailure(edit, this.write(edit)));
    return this.document ?? {};
  }

  /** Writes whatever is open when its turn comes, and gives nothing if nothing is. After a failure that stays open. */
  saveOpenEdits(): Promise<HealthDocument | undefined> {
    return this.takeTurn(async () => {
      if (!this.hasOpenEdits) return undefined;
      await this.write(this.edits.at(-1));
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

  /** The vault's document, with what another device has undone of this one's latest writes. */
  private async read(): Promise<HealthDocument> {
    const stored = await this.transport.read();
    const newest = this.base && isSame(stored, this.base) ? this.base : stored;
    const arrived = this.attempts.findLast(({ before, after }) => holdsChange(newest, before, after));
    if (arrived) this.settle(arrived);
    return this.latestWrites.restore(newest);
  }

  private async write(latest: OpenEdit | undefined): Promise<void> {
    // An earlier write of all that was open has taken it along.
    if (latest && !this.edits.includes(latest)) return;
    await this.transport.inTurn(() => this.writeUpTo(latest));
  }

  private async writeUpTo(latest: OpenEdit | undefined): Promise<void> {
    // The vault knows no versions: written over unread, what others have changed since would be gone.
    const before = await this.read();
    const edits = latest ? this.edits.slice(0, this.edits.indexOf(latest) + 1) : [];
    let joins = 0;
    const after = merge(before, edits, () => {
      joins += 1;
    });
    const attempt = { before, after, edits };
    if (edits.length > 0 || this.needsRepair) {
      try {
        await this.transport.write(after);
      } catch (failure) {
        if (!wasRefused(failure)) this.attempts.push(attempt);
        throw failure;
      }
      if (this.needsRepair) this.latestWrites.renew();
      this.settle(attempt);
    }
    this.joinedTexts += joins;
    this.rebase(after);
  }

  private settle(written: Attempt): void {
    let { before } = written;
    const { after, edits } = written;
    // These may still arrive, and are not to pass for somebody else's.
    for (const attempt of this.attempts) {
      if (attempt === written) break;
      this.latestWrites.add(attempt.before, attempt.after);
      before = keepBoth(attempt.before, before, attempt.after);
    }
    this.latestWrites.add(before, after);
    this.attempts = [];
    // In view it stands already, as an edit.
    this.base &&= keepBoth(written.before, this.base, after);
    this.edits = this.edits.filter((open) => !edits.includes(open));
  }

  private add(apply: Edit, seen?: HealthDocument): OpenEdit {
    // An edit that throws must not get into the list, where it would fail every later write.
    const made = this.document && apply(this.document);
    const view = seen ?? this.findView(made);
    const edit = { apply, seen: view, made: view === this.document ? made : undefined };
    this.formerViews = this.getFormerViews().map(({ document, until }) => ({ document: apply(document), until }));
    this.edits.push(edit);
    if (made) this.show(made);
    return edit;
  }

  /** What the edit was made on: without what has just come up, it was meant for the text before. */
  private findView(made: HealthDocument | undefined): HealthDocument | undefined {
    if (!made || !this.document) return this.document;
    const views = [...this.getFormerViews().map(({ document }) => document), this.document];
    return views.findLast((view, index) => views.slice(0, index).every((former) => holdsChange(made, former, view)));
  }

  private getFormerViews() {
    return this.formerViews.filter(({ until }) => Date.now() < until);
  }

  private async withdrawOnFailure(edit: OpenEdit, work: Promise<void>): Promise<void> {
    try {
      await work;
      this.awaited.delete(edit);
    } catch (failure) {
      if (this.awaited.delete(edit)) {
        this.edits = this.edits.filter((open) => open !== edit);
        if (this.base) this.rebase(this.base);
        // Counted as seen, it would look removed by somebody else once it is saved again.
        this.formerViews = [];
      }
      throw failure;
    }
  }

  private rebase(base: HealthDocument): void {
    this.base = base;
    // As the person has typed it: others' words join it when it is written, and not under their fingers.
    const view = applyEdits(base, this.edits);
    if (this.document && !isSameContent(view, this.document)) {
      this.formerViews = [...this.getFormerViews(), { document: this.document, until: Date.now() + READING_TIME }];
    }
    this.show(view);
  }

  private show(document: HealthDocument): void {
    this.document = document;
    this.onChange(document);
  }
}

/** Whether the vault said no, as against an answer that was lost or replaced on its way. */
export function wasRefused(failure: unknown): boolean {
  return getStatus(failure) >= 400 && isRefusal(failure);
}

function applyEdits(document: HealthDocument, edits: readonly OpenEdit[]): HealthDocument {
  return edits.reduce((edited, { apply }) => apply(edited), document);
}

/** Puts the edits on top of a newer document, with what others have changed since the person made them. */
function merge(newest: HealthDocument, edits: readonly OpenEdit[], onJoin: () => void): HealthDocument {
  let document = newest;
  let first = 0;
  for (const [index, { made }] of edits.entries()) {
    const next = edits[index + 1];
    // Made in one go, with nothing new in view in between.
    if (made && next?.seen === made) continue;
    const own = applyEdits(document, edits.slice(first, index + 1));
    document = keepBoth(edits[first]?.seen ?? document, document, own, onJoin);
    first = index + 1;
  }
  return document;
}
