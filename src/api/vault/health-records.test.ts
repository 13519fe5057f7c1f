import { get } from '#/core/utils/records';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/http';
import type { HTTPAnswer, HTTPRequest } from '#/phone/http-types';
import { platform } from '#/phone/platform';
import { DataStore } from '#/store/data-store';
import { createAPI } from '#/testing/practice-api';
import { decodePHIDocument, encodePHIDocument, UNREADABLE_DOCUMENT_TEXT } from './document-format';

const UNREADABLE = btoa('{"chart":["cut o');
const FIRST_TEXT = encodePHIDocument({ chart: ['first'], notes: { first: true } });

type Mishap = 'request lost' | 'answer lost' | 'portal page' | 'empty answer';

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const json = (text: string): HTTPAnswer => ({ status: 200, headers: { 'content-type': 'application/json' }, text });

/** A vault with one document, behind a network whose delays and mishaps the test decides. */
class Vault {
  text = FIRST_TEXT;
  methods: string[] = [];
  overwroteUnreadable = false;
  delay = () => 10;
  mishap = (): Mishap | undefined => undefined;

  get document() {
    return decodePHIDocument(this.text);
  }

  readonly request = async ({ method, body }: HTTPRequest): Promise<HTTPAnswer> => {
    const mishap = this.mishap();
    this.methods.push(method);
    await pause(this.delay());
    if (mishap === 'request lost') throw new Error('offline');
    if (mishap === 'portal page') return { status: 200, headers: {}, text: '<html>Welcome to our network</html>' };
    if (mishap === 'empty answer' && method === 'GET') return json('');

    if (typeof body === 'string') {
      this.overwroteUnreadable ||= this.text === UNREADABLE;
      this.text = JSON.parse(body).document;
    }
    const answer = json(JSON.stringify({ result: 'success', document: this.text }));
    await pause(this.delay());
    if (mishap === 'answer lost') throw new Error('offline');
    return answer;
  };
}

async function setUp() {
  const vault = new Vault();
  replaceFacility(http, { request: vault.request });
  const { zemloxAPI } = await createAPI();
  const store = new DataStore();
  const component = { getStore: () => store };
  const signIn = (id: number) => {
    store.resetState();
    void store.multiDispatchUpdate({
      data: { users: [{ id, vault_access_token: `token-${id}` }], session: { currentUserID: id, masterUserID: id } },
    });
  };
  signIn(1);
  void store.dispatch(store.actions.updatePHI({ id: 'record', vaultID: 'vault' }));

  const entry = () => store.getState().data.phi.record;
  const write = (changes: Record<string, unknown>, localUpdateOnly: boolean) =>
    zemloxAPI.updatePHIDocument(component, entry() ?? {}, changes, { localUpdateOnly });
  return {
    vault,
    signIn,
    entry,
    write,
    read: (force = false) => zemloxAPI.getPHIDocument(component, entry(), { force }),
    readWhole: () => zemloxAPI.getPHIDocument(component, entry() ?? {}, { raw: true }),
    save: (changes = {}) => write(changes, false),
    edit: (changes = {}) => write(changes, true),
  };
}

/** Fires the next timers one by one, each after all the work that the last one set off. */
async function fireTimers(count = Number.POSITIVE_INFINITY): Promise<void> {
  await new Promise(setImmediate);
  for (let fired = 0; fired < count && jest.getTimerCount() > 0; fired++) {
    jest.advanceTimersToNextTimer();
    await new Promise(setImmediate);
  }
}

/** Lets the clock run until the work is done. */
async function finish<T>(work: Promise<T>): Promise<T> {
  work.catch(() => {});
  await fireTimers();
  return work;
}

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick'] });
  replaceFacility(platform, { isDebugMode: () => false });
});
afterEach(() => jest.useRealTimers());

describe('a health record', () => {
  it('is fetched once for overlapping reads, and again after two minutes', async () => {
    const { vault, read } = await setUp();
    await finish(Promise.all([read(), read()]));
    jest.advanceTimersByTime(119_000);
    await finish(read());
    expect(vault.methods).toEqual(['GET']);

    jest.advanceTimersByTime(1001);
    await finish(read());
    expect(vault.methods).toEqual(['GET', 'GET']);
  });

  it('comes with its ids when it is asked for raw', async () => {
    const { readWhole } = await setUp();
    const loaded = { id: 'record', vaultID: 'vault', awaitingData: false, document: { chart: ['first'] } };
    expect(await finish(readWhole())).toMatchObject(loaded);
  });

  it('is fetched by the next read after a failed one', async () => {
    const { vault, read } = await setUp();
    vault.mishap = () => 'request lost';
    await expect(finish(read())).rejects.toThrow('An unknown error occurred');
    vault.mishap = () => undefined;
    expect(await finish(read())).toMatchObject({ chart: ['first'] });
  });

  it('reads as empty when it cannot be decoded, and takes no change', async () => {
    const { vault, read, save, edit } = await setUp();
    vault.text = UNREADABLE;
    await expect(finish(save({ chart: [] }))).rejects.toThrow(UNREADABLE_DOCUMENT_TEXT);
    expect(await finish(read())).toEqual({});
    await expect(finish(edit({ chart: [] }))).rejects.toThrow(UNREADABLE_DOCUMENT_TEXT);
    expect(vault.text).toBe(UNREADABLE);
  });

  it('shows a local change at once, sends nothing, and keeps it over a reload', async () => {
    const { vault, read, edit, entry } = await setUp();
    await finish(read());
    void edit({ notes: { typed: 'x' } });
    expect(entry()?.document).toMatchObject({ notes: { typed: 'x' }, meta: { updated_by: 1 } });

    vault.text = encodePHIDocument({ notes: { colleague: 'y' } });
    await finish(read(true));
    expect(entry()?.document?.notes).toEqual({ typed: 'x', colleague: 'y' });
    expect(vault.methods).toEqual(['GET', 'GET']);
  });

  it('takes back a change whose save failed', async () => {
    const { vault, read, save, entry } = await setUp();
    await finish(read());
    vault.mishap = () => 'request lost';
    await expect(finish(save({ chart: ['refused'] }))).rejects.toThrow();
    expect(entry()?.document?.chart).toEqual(['first']);
  });

  it('is still saved after a sign-out, but never reaches the next user', async () => {
    const { vault, read, save, signIn, entry } = await setUp();
    const work = Promise.all([read(), save({ chart: ['last words'] })]);
    signIn(2);
    await finish(work);
    expect(vault.document?.chart).toEqual(['last words']);
    expect(entry()).toBeUndefined();
  });
});

describe('1,000 random runs on one record', () => {
  const MISHAPS: Mishap[] = ['request lost', 'answer lost', 'portal page', 'empty answer'];

  /** Whole numbers below a limit, the same sequence for the same seed. */
  function createRandom(seed: number) {
    let state = Math.imul(seed, 0x9e3779b9);
    return (limit: number) => {
      state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
      return Math.floor((state / 2 ** 32) * limit);
    };
  }

  async function run(seed: number) {
    const random = createRandom(seed);
    const { vault, read, write, save, entry } = await setUp();
    vault.delay = () => random(3) * random(200);
    vault.mishap = () => MISHAPS[random(16)];
    if (random(6) === 0) vault.text = UNREADABLE;
    const repair = () => {
      if (vault.text === UNREADABLE) vault.text = FIRST_TEXT;
    };

    const calls: Promise<unknown>[] = [];
    const accepted = { notes: ['first'], chart: ['first'] };
    for (let step = 0; step < 18; step++) {
      const name = `step${step}`;
      const kind = random(12);
      if (kind < 2) calls.push(read(kind === 0).catch(() => {}));
      else if (kind < 8) {
        // As the chart editor does: the whole list, built on what the store shows.
        const chart = entry()?.document && [...get<string[]>(entry(), 'document.chart', []), name];
        const accept = () => accepted.notes.push(name) && chart && accepted.chart.push(name);
        calls.push(write({ notes: { [name]: true }, ...(chart && { chart }) }, kind < 5).then(accept, () => {}));
      } else if (kind < 11) await fireTimers(random(6));
      else if (random(2)) jest.setSystemTime(Date.now() + 121_000);
      else repair();
    }
    await finish(Promise.all(calls));

    vault.mishap = () => undefined;
    repair();
    await finish(read(get(entry(), 'document.notes.first') === undefined));
    await finish(save());

    const lost = [
      ...accepted.notes.filter((name) => !get(vault.document, `notes.${name}`)),
      ...accepted.chart.filter((name) => !get<string[]>(vault.document, 'chart', []).includes(name)),
    ];
    expect({ seed, lost, overwrote: vault.overwroteUnreadable }).toEqual({ seed, lost: [], overwrote: false });
    expect(entry()?.document).toEqual(vault.document);
    return accepted.notes.length;
  }

  it('leave every change whose call succeeded in the vault', async () => {
    let changes = 0;
    for (let seed = 1; seed <= 1000; seed++) changes += await run(seed);
    // Refusing every change would lose none either.
    expect(changes).toBeGreaterThan(5000);
  }, 120_000);
});
