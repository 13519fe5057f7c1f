/*
 * Lets several people chart one visit at once over a slow, lossy network, and checks what the
 * vault holds when they have finished. A `Writer` types into its own fields, hands each change to
 * its API and draws the fields again when its store changes. Requests reach the one `Vault`
 * through the replaced `http`. Vault and writers draw from one seeded generator and wait on a fake
 * clock, so a reported seed names the choices that led to a failure. The vault is read only after
 * every writer has finished.
 */
import type { HealthDocument, HealthRecordUpdate } from '#/core/records/health-record';
import { get } from '#/core/utils/records';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import type { HTTPAnswer, HTTPRequest } from '#/phone/network/http-types';
import { DataStore } from '#/store/data-store';
import { createAPI } from '#/testing/practice-api';
import type { API } from '../api';
import { decodePHIDocument, encodePHIDocument } from './document-format';
import type { HealthDocumentChange } from './document-merge';

interface Note {
  label: string;
  value: string;
}

interface Sitting {
  people: number;
  /** How long a request or an answer travels at most, in milliseconds. */
  slowest: number;
  /** The share of requests that are lost, and of answers. */
  loss: number;
}

/**
 * The loss counts for each way by itself: at 0.1 a request and its answer both arrive in 0.9 × 0.9
 * = 81 of 100 cases.
 */
const SITTINGS: Record<string, Sitting> = {
  'two people on a good network': { people: 2, slowest: 200, loss: 0 },
  'two people on a slow network': { people: 2, slowest: 4000, loss: 0 },
  'three people on a failing network': { people: 3, slowest: 2000, loss: 0.1 },
};
const SEEDS = 15;
/**
 * Four minutes on the fake clock, both for how long writers begin something new and for how long
 * the network may fail.
 */
const LENGTH = 240_000;
const LABELS = ['History', 'Exam'];
/**
 * Many begin or end with a blank or a line break, so that a text trimmed on its way to the vault
 * or back shows up as a difference.
 */
const PIECES = [
  'Allergic to ',
  'penicillin',
  '.',
  ' ',
  '\n',
  '10 mg\nonce a day\n',
  'Dr. Lee ',
  'p.o. ',
  'Normal.\n',
  'No fever. ',
  'y',
];

type Random = () => number;

/** Numbers from 0 to 1, the same sequence for the same seed. */
function createRandom(seed: number): Random {
  // `>>> 0` in each step makes the state unsigned. A negative one would give numbers below 0, and
  // indexes outside the lists.
  let state = Math.imul(seed, 0x9e3779b9);
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const notesOf = (document: unknown) => get<Note[]>(document, 'chart', []);

/** One visit's document, and the network between it and everybody who charts. */
class Vault {
  /**
   * Kept encoded, as it travels. It begins as an empty document, so a read before the first write
   * finds one too.
   */
  private text = encodePHIDocument({});
  /** By then every network has recovered. */
  private readonly end = Date.now() + LENGTH;

  constructor(
    private readonly sitting: Sitting,
    private readonly random: Random,
  ) {}

  /**
   * Notes and addenda in one text, to be searched at once. A single note without addenda comes out
   * exactly as typed, with no line break added.
   */
  get writing(): string {
    const document = decodePHIDocument(this.text);
    const addenda = get<string[]>(document, 'notes', []);
    return [...notesOf(document).map(({ value }) => value), ...addenda].join('\n');
  }

  private async travel(): Promise<void> {
    // The third power makes most ways short and a few long: with `slowest` at 4000, half take at
    // most 30 + 4000 × 0.125 = 530 ms, the longest nearly 4030.
    await pause(30 + this.sitting.slowest * this.random() ** 3);
    if (this.random() < this.sitting.loss && Date.now() < this.end) throw new Error('offline');
  }

  /**
   * A write replaces the whole document, whatever stood there. If the first way fails, nothing is
   * written; if the second fails, the write stands although its sender hears of an error. The
   * answer is made before it travels, so it may be outdated on arrival.
   */
  readonly request = async ({ body }: HTTPRequest): Promise<HTTPAnswer> => {
    await this.travel();
    if (typeof body === 'string') this.text = JSON.parse(body).document;
    const text = JSON.stringify({ result: 'success', document: this.text });
    await this.travel();
    return { status: 200, headers: { 'content-type': 'application/json' }, text };
  };
}

/** Somebody who charts, writing on the notes as they stand on the own screen. */
class Writer {
  /** What is to be in the vault at the end, and what is not. */
  readonly sentences: string[] = [];
  readonly removed: string[] = [];
  private readonly store = new DataStore();
  /**
   * What the inputs show, by label. It may be ahead of the vault, or behind it.
   */
  private fields: Record<string, string> = {};
  /**
   * The notes of the latest drawing, compared as objects and not by their text.
   */
  private drawn: Note[] = [];
  /**
   * The fields before the latest drawing, and until when a key press may still go by them.
   */
  private former = { fields: this.fields, until: 0 };
  private count = 0;

  constructor(
    private readonly id: number,
    private readonly api: API,
    private readonly random: Random,
  ) {}

  /**
   * Starts over with an empty screen, but keeps `sentences`, `removed` and `count`: what was
   * promised before still has to hold, and no name may come twice.
   */
  private signIn(): void {
    this.store.resetState();
    this.api.resetState();
    this.fields = {};
    this.drawn = [];
    void this.store.multiDispatchUpdate({
      data: {
        users: [{ id: this.id, vault_access_token: `token-${this.id}` }],
        session: { currentUserID: this.id, masterUserID: this.id },
        phi: [{ id: 'record', vaultID: 'vault' }],
      },
    });
  }

  private get record(): HealthRecordUpdate {
    return this.store.getState().data.phi.record ?? {};
  }

  /**
   * Tries again each second until a read gives something, since a failed one counts as nothing.
   */
  private async open(force = false): Promise<void> {
    const read = () => this.api.zemloxAPI.getPHIDocument({ getStore: () => this.store }, this.record, { force });
    while (!(await read().catch(() => undefined))) await pause(1000);
    await pause(100);
  }

  private write(change: HealthDocumentChange, localUpdateOnly: boolean, seen?: HealthDocument): Promise<unknown> {
    const component = { getStore: () => this.store };
    return this.api.zemloxAPI.updatePHIDocument(component, this.record, change, { localUpdateOnly, seen });
  }

  /** As a field does, which takes the text of each entry that is new to it. */
  private draw(): void {
    const notes = notesOf(this.record.document);
    this.former = { fields: this.fields, until: Date.now() + 400 };
    // A copy, because `former` has to keep the texts from before. Were both one object, a late key
    // press would find the new text in either.
    this.fields = { ...this.fields };
    for (const note of notes) if (!this.drawn.includes(note)) this.fields[note.label] = note.value;
    this.drawn = notes;
  }

  /** Puts a text in the place of another that stands in the field. */
  private type(label: string, former: string, text: string): void {
    const { fields, until } = this.former;
    // Whoever goes on with a sentence may press the next key before the newest text has come up.
    const isLate = Date.now() < until && former !== this.fields[label] && Boolean(fields[label]?.includes(former));
    // Only one key press can be late. The next one goes by what the fields hold by then.
    this.former.until = 0;
    const changed = (isLate ? fields : this.fields)[label] ?? '';
    // The function keeps a `$` in the text from being read as a pattern. Only the first match is
    // replaced; an empty `former` matches at the front, which fills an empty field.
    const value = changed.replace(former, () => text);
    const entry = { label, value };
    this.fields[label] = value;
    // Takes out the note of this label and puts the new one last. Notes of other labels stay as
    // they are in the document it is given.
    const change = ({ chart }: HealthDocument) => ({
      chart: [...notesOf({ chart }).filter((note) => note.label !== label), entry],
    });
    // Goes along with the text that the key press started from, which after a late one is not the
    // newest.
    void this.write(change, true, { chart: [{ label, value: changed }] });
  }

  /**
   * Writer 2's third name is `b003`. The fixed width keeps one name from being found within
   * another, as `b1` would be in `b10`. There are letters for three writers.
   */
  private createName(): string {
    this.count += 1;
    return `${'abc'[this.id - 1]}${String(this.count).padStart(3, '0')}`;
  }

  private async writeSentence(label: string): Promise<void> {
    let sentence = this.createName();
    const text = this.fields[label] ?? '';
    // Only the name is added to the whole text. The words after it replace just the sentence so
    // far, so they find their place even if others have written around it.
    this.type(label, text, this.random() < 0.3 ? `${sentence}\n${text}` : `${text}\n${sentence}`.trim());
    for (const word of [' feels', ' well.']) {
      // Some stop to think for so long that half a sentence is written.
      await pause(this.random() < 0.1 ? 12_000 : 100 + this.random() * 900);
      this.type(label, sentence, sentence + word);
      sentence += word;
    }
    this.sentences.push(sentence);
  }

  /**
   * Takes the first of the own finished sentences that this field shows, and does nothing if there
   * is none. It moves from `sentences` to `removed`, so from then on it must be missing in the
   * vault.
   */
  private removeSentence(label: string): void {
    const index = this.sentences.findIndex((sentence) => this.fields[label]?.includes(sentence));
    const [sentence] = index < 0 ? [] : this.sentences.splice(index, 1);
    if (!sentence) return;
    this.type(label, sentence, '');
    this.removed.push(sentence);
  }

  private async addAddendum(): Promise<void> {
    const addendum = `${this.createName()} addendum.`;
    // A save that seemed to fail may have been written all the same. Taking out the same addendum
    // first keeps the next try from doubling it.
    const change = ({ notes }: HealthDocument) => ({
      notes: [...(Array.isArray(notes) ? notes : []).filter((old) => old !== addendum), addendum],
    });
    const save = () =>
      this.write(change, false).then(
        () => true,
        () => false,
      );
    while (!(await save())) await pause(this.random() * 5000);
    this.sentences.push(addendum);
  }

  private async begin(): Promise<void> {
    this.signIn();
    // Before the document is opened, so that its arrival already fills the fields.
    this.store.subscribe(() => this.draw());
    await this.open();
  }

  private async finish(): Promise<void> {
    // Until this phone has looked after its latest write.
    do await pause(90_000);
    while (this.api.zemloxAPI.hasUnwrittenChanges());
  }

  /** One note, with pauses, corrections, saves and glances at the vault anywhere. Gives what was typed. */
  async chartAlone(): Promise<string> {
    await this.begin();
    let text = '';
    for (let step = 0; step < 60; step++) {
      const place = this.random() < 0.7 ? text.length : Math.floor(this.random() * text.length);
      const removed = this.random() < 0.2 ? Math.floor(this.random() * 12) : 0;
      const piece = PIECES[Math.floor(this.random() * PIECES.length)] ?? '';
      // With `Normal.`, place 3, two letters removed and the piece `y`, this gives `Nor` + `y` +
      // `l.`, so `Noryl.`.
      const next = text.slice(0, place) + piece + text.slice(place + removed);
      this.type('History', text, next);
      text = next;
      await pause(this.random() < 0.2 ? this.random() * 20_000 : this.random() * 400);
      // An empty change that is not just local. Its failure may pass, since `finish` waits until
      // nothing is left unwritten.
      if (this.random() < 0.1) await this.write({}, false).catch(() => {});
      if (this.random() < 0.1) await this.open(true);
      // Nobody else writes here, so no answer or reading may change what stands in the field.
      expect(this.fields.History).toBe(text);
    }
    await this.finish();
    return text;
  }

  async chart(): Promise<void> {
    await this.begin();
    for (const end = Date.now() + LENGTH; Date.now() < end; await pause(this.random() * 10_000)) {
      const label = LABELS[Math.floor(this.random() * LABELS.length)] ?? '';
      // One in ten removes a sentence, one in ten adds an addendum, one in twenty signs in again,
      // and the rest write.
      const intent = this.random();
      if (intent < 0.1) this.removeSentence(label);
      else if (intent < 0.2) await this.addAddendum();
      else if (intent < 0.25) {
        this.signIn();
        await this.open();
      } else await this.writeSentence(label);
    }
    await this.finish();
  }
}

/** No phone of one sitting may reach the vault of the next. */
async function switchOff(): Promise<void> {
  // Lets promises that are already settled go on first, so that the timers they set are cleared
  // too.
  await new Promise(setImmediate);
  jest.clearAllTimers();
}

/** Lets the clock run until the work is done. */
async function runTimers<Result>(work: Promise<Result>): Promise<Result> {
  let isOver = false;
  const stop = () => {
    isOver = true;
  };
  // Ends the loop after a failure as well, which `return work` then passes on to the test.
  work.then(stop, stop);
  while (!isOver) {
    // Callbacks that are waiting run before the clock jumps. Otherwise it could pass the moment at
    // which they would have set a timer.
    await new Promise(setImmediate);
    jest.advanceTimersToNextTimer();
  }
  return work;
}

beforeEach(() => {
  // `runTimers` waits for the real `setImmediate`; a fake one would never fire there.
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick'] });
  replaceFacility(platform, { isDebugMode: () => false });
});
afterEach(() => jest.useRealTimers());

test('of whoever charts alone the vault and the screen hold each letter as it was typed', async () => {
  for (let seed = 1; seed <= 200; seed++) {
    const api = await createAPI();
    const random = createRandom(seed);
    const vault = new Vault({ people: 1, slowest: random() * 3000, loss: random() * 0.2 }, random);
    replaceFacility(http, { request: vault.request });
    const writer = new Writer(1, api, random);
    const typed = await runTimers(writer.chartAlone());
    await switchOff();
    expect({ seed, stored: vault.writing }).toEqual({ seed, stored: typed });
  }
}, 120_000);

test.each(Object.entries(SITTINGS))(
  '%s chart one visit: no sentence is lost, doubled or comes back',
  async (_name, sitting) => {
    // Made once for the seeds of a sitting. Each writer's `signIn` resets its API before it
    // charts.
    const apis = await Promise.all(Array.from({ length: sitting.people }, () => createAPI()));
    for (let seed = 1; seed <= SEEDS; seed++) {
      const random = createRandom(seed);
      const vault = new Vault(sitting, random);
      replaceFacility(http, { request: vault.request });
      const writers = apis.map((api, index) => new Writer(index + 1, api, random));
      await runTimers(Promise.all(writers.map((writer) => writer.chart())));
      await switchOff();

      // Splitting gives one piece more than there are matches: a sentence that stands twice leaves
      // three pieces, so 2.
      const count = (sentence: string) => vault.writing.split(sentence).length - 1;
      const lost = writers.flatMap(({ sentences }) => sentences.filter((sentence) => count(sentence) === 0));
      const twice = writers.flatMap(({ sentences }) => sentences.filter((sentence) => count(sentence) > 1));
      const back = writers.flatMap(({ removed }) => removed.filter((sentence) => count(sentence) > 0));
      expect({ seed, lost, twice, back }).toEqual({ seed, lost: [], twice: [], back: [] });
    }
  },
  120_000,
);
