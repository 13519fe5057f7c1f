import type { HealthDocument, HealthRecordUpdate } from '#/core/records/health-record';
import { get } from '#/core/utils/records';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import type { HTTPAnswer, HTTPRequest } from '#/phone/network/http-types';
import { DataStore } from '#/store/data-store';
import { createAPI } from '#/testing/practice-api';
import { decodePHIDocument, encodePHIDocument } from './document-format';

interface Note {
  label: string;
  value: string;
}

interface Network {
  /** In milliseconds, each way. */
  fastest: number;
  slowest: number;
  /** The share of requests that are lost, and of answers. */
  loss: number;
}

const NETWORKS: Record<string, Network> = {
  good: { fastest: 30, slowest: 200, loss: 0 },
  slow: { fastest: 100, slowest: 4000, loss: 0 },
  failing: { fastest: 50, slowest: 2000, loss: 0.15 },
};
const SITTINGS = 20;
const LENGTH = 390_000;
const LABELS = ['History', 'Exam', 'Plan', 'Allergies'];

/** Numbers from 0 to 1, the same sequence for the same seed. */
function createRandom(seed: number) {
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
  private text = encodePHIDocument({});
  /** By then every network has recovered. */
  private readonly end = Date.now() + LENGTH;

  constructor(
    private readonly network: Network,
    private readonly random: () => number,
  ) {}

  get writing(): string {
    const texts = notesOf(decodePHIDocument(this.text)).map(({ value }) => value);
    return texts.join(' ');
  }

  private async travel(): Promise<void> {
    const { fastest, slowest, loss } = this.network;
    await pause(fastest + (slowest - fastest) * this.random() ** 3);
    if (this.random() < loss && Date.now() < this.end) throw new Error('offline');
  }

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
  readonly words: string[] = [];
  private readonly store = new DataStore();
  private readonly fields: Record<string, string> = {};
  private drawn: Note[] = [];

  constructor(
    private readonly id: number,
    private readonly random: () => number,
  ) {
    void this.store.multiDispatchUpdate({
      data: {
        users: [{ id, vault_access_token: `token-${id}` }],
        session: { currentUserID: id, masterUserID: id },
        phi: [{ id: 'record', vaultID: 'vault' }],
      },
    });
    this.store.subscribe(() => this.draw());
  }

  private get record(): HealthRecordUpdate {
    return this.store.getState().data.phi.record ?? {};
  }

  /** As a field does, which takes the text of each entry that is new to it. */
  private draw(): void {
    const notes = notesOf(this.record.document);
    for (const note of notes) if (!this.drawn.includes(note)) this.fields[note.label] = note.value;
    this.drawn = notes;
  }

  private addWord(label: string): HealthDocument {
    const word = `${'ab'[this.id]}${String(this.words.length).padStart(3, '0')}${this.random() < 0.2 ? '.' : ''}`;
    this.words.push(word);
    const text = this.fields[label] ?? '';
    const value = (this.random() < 0.15 ? `${word} ${text}` : `${text} ${word}`).trim();
    this.fields[label] = value;
    return { chart: { label, value } };
  }

  async chart(): Promise<void> {
    const { zemloxAPI } = await createAPI();
    const component = { getStore: () => this.store };
    while (!this.record.document) await zemloxAPI.getPHIDocument(component, this.record).catch(() => pause(1000));

    for (const end = Date.now() + LENGTH; Date.now() < end; await pause(this.random() * 15_000)) {
      const label = LABELS[Math.floor(this.random() * LABELS.length)] ?? '';
      for (let count = this.random() * 8; count > 0; count--) {
        const { chart: entry } = this.addWord(label);
        const change = ({ chart }: HealthDocument) => ({
          chart: [...notesOf({ chart }).filter((note) => note.label !== label), entry],
        });
        void zemloxAPI.updatePHIDocument(component, this.record, change, { localUpdateOnly: true });
        await pause(200 + this.random() * 1500);
      }
    }
    // Until this phone has looked after its latest write.
    do await pause(90_000);
    while (zemloxAPI.hasUnwrittenChanges());
  }
}

beforeEach(() => {
  jest.useFakeTimers();
  replaceFacility(platform, { isDebugMode: () => false });
});
afterEach(() => jest.useRealTimers());

test.each(Object.entries(NETWORKS))(
  'two people chart one visit on a %s network, and no word is lost',
  async (_name, network) => {
    for (let seed = 1; seed <= SITTINGS; seed++) {
      const random = createRandom(seed);
      const vault = new Vault(network, random);
      replaceFacility(http, { request: vault.request });
      const writers = [new Writer(0, random), new Writer(1, random)];
      let isOver = false;
      void Promise.all(writers.map((writer) => writer.chart())).then(() => {
        isOver = true;
      });
      while (!isOver) await jest.advanceTimersByTimeAsync(1000);
      // These phones are switched off before the next sitting.
      jest.clearAllTimers();

      const { writing } = vault;
      const words = writers.flatMap((writer) => writer.words);
      const lost = words.filter((word) => !writing.includes(word));
      // Of a sentence that both have changed, both forms stay. That must not happen to the others.
      const isBloated = writing.length > 2 * words.join(' ').length;
      expect({ seed, lost, isBloated }).toEqual({ seed, lost: [], isBloated: false });
    }
  },
  120_000,
);
