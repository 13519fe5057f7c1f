import type { HealthDocument } from '#/core/records/health-record';
import { SessionEndedError } from '#/core/session-ended-error';
import { get } from '#/core/utils/records';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import type { HTTPAnswer, HTTPRequest } from '#/phone/network/http-types';
import { DataStore } from '#/store/data-store';
import { createAPI } from '#/testing/practice-api';
import { decodePHIDocument, encodePHIDocument } from './document-format';
import type { HealthDocumentChange } from './document-merge';
import { readVersion } from './document-versions';

const UNREADABLE = btoa('{"chart":["cut o');
const FIRST_TEXT = encodePHIDocument({ chart: ['first'], notes: { first: true } });

type Mishap = 'request lost' | 'answer lost' | 'portal page' | 'empty answer';

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const json = (text: string): HTTPAnswer => ({ status: 200, headers: { 'content-type': 'application/json' }, text });

/** A vault with one document, behind a network whose delays and mishaps the test decides. */
class Vault {
  id = 'vault';
  text = FIRST_TEXT;
  methods: string[] = [];
  tokens: string[] = [];
  overwroteUnreadable = false;
  delay = () => 10;
  /** Runs before a read and after a write, thus never between a read and the write that is built on it. */
  betweenSaves = () => {};
  mishap = (): Mishap | undefined => undefined;

  get document() {
    return decodePHIDocument(this.text);
  }

  /** A save by another device. */
  save(change: (document: HealthDocument) => HealthDocument): void {
    this.text = encodePHIDocument(change(this.document ?? {}));
  }

  readonly request = async ({ method, url, body, headers }: HTTPRequest): Promise<HTTPAnswer> => {
    if (!url.includes(`/vaults/${this.id}/`)) return { ...json('{"message":"Not found"}'), status: 404 };
    const mishap = this.mishap();
    this.methods.push(method);
    this.tokens.push(atob(String(headers.Authorization).replace('Basic ', '')));
    await pause(this.delay());
    if (mishap === 'request lost') throw new Error('offline');
    if (mishap === 'portal page') return { status: 200, headers: {}, text: '<html>Welcome to our network</html>' };
    if (mishap === 'empty answer' && method === 'GET') return json('');

    if (method === 'GET') this.betweenSaves();
    const answer = json(JSON.stringify({ result: 'success', document: this.text }));
    if (typeof body === 'string') {
      this.overwroteUnreadable ||= this.text === UNREADABLE;
      this.text = JSON.parse(body).document;
      this.betweenSaves();
    }
    await pause(this.delay());
    if (mishap === 'answer lost') throw new Error('offline');
    return answer;
  };
}

async function setUp() {
  const vault = new Vault();
  replaceFacility(http, { request: vault.request });
  const api = await createAPI();
  const { zemloxAPI } = api;
  const store = new DataStore();
  const component = { getStore: () => store };
  const signIn = (id: number) => {
    store.resetState();
    api.resetState();
    void store.multiDispatchUpdate({
      data: { users: [{ id, vault_access_token: `token-${id}` }], session: { currentUserID: id, masterUserID: id } },
    });
  };
  signIn(1);
  const areAllWritten = () => !zemloxAPI.hasUnwrittenChanges();
  /** As each list of visits does. */
  const nameInList = () => void store.dispatch(store.actions.updatePHI({ id: 'record', vaultID: vault.id }));
  nameInList();

  const entry = () => store.getState().data.phi.record;
  const write = (change: HealthDocumentChange, localUpdateOnly: boolean) =>
    zemloxAPI.updatePHIDocument(component, entry() ?? {}, change, { localUpdateOnly });
  return {
    vault,
    signIn,
    /** As when the app comes back to the foreground. */
    writeAll: () => zemloxAPI.writeUnwrittenChanges(),
    /** Lets the clock run until nothing waits to be written. */
    settle: () => fireTimers(areAllWritten),
    entry,
    nameInList,
    write,
    read: (force = false) => zemloxAPI.getPHIDocument(component, entry(), { force }),
    move: (request: () => Promise<void>) => zemloxAPI.movePHIDocument(component, entry(), request),
    endMoves: () => zemloxAPI.endPHIMoves(),
    readWhole: () => zemloxAPI.getPHIDocument(component, entry() ?? {}, { raw: true }),
    save: (change: HealthDocumentChange = {}) => write(change, false),
    edit: (change: HealthDocumentChange = {}) => write(change, true),
  };
}

/** Adds an entry to the newest `chart` list, once. */
const addToChart = (name: string) => (document: HealthDocument) => ({
  chart: [...get<string[]>(document, 'chart', []).filter((entry) => entry !== name), name],
});

/** Fires the next timers one by one, each after all the work that the last one set off. */
async function fireTimers(isEnough: (fired: number) => boolean): Promise<void> {
  await new Promise(setImmediate);
  for (let fired = 0; !isEnough(fired) && jest.getTimerCount() > 0; fired++) {
    jest.advanceTimersToNextTimer();
    await new Promise(setImmediate);
  }
}

/** Lets the clock run until the work is done. */
async function finish<T>(work: Promise<T>): Promise<T> {
  let isDone = false;
  const stop = () => {
    isDone = true;
  };
  work.then(stop, stop);
  await fireTimers(() => isDone);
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

  it.each([UNREADABLE, '*not base64*'])('that cannot be decoded is neither read nor written: %s', async (text) => {
    const { vault, read, save, edit } = await setUp();
    vault.text = text;
    for (const call of [read, save, edit]) await expect(finish(call())).rejects.toThrow('could not be read');
    expect(vault.text).toBe(text);
    vault.text = encodePHIDocument({});
    expect(await finish(read())).toEqual({});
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

  it('keeps what another device has written since it was loaded', async () => {
    const { vault, read, save, edit } = await setUp();
    await finish(read());
    vault.save((document) => ({ ...document, ...addToChart('colleague')(document), phh: { medications: ['x'] } }));
    void edit(addToChart('typed'));
    await finish(save({ phh: { conditions: ['y'] } }));
    expect(vault.document).toMatchObject({
      chart: ['first', 'colleague', 'typed'],
      phh: { medications: ['x'], conditions: ['y'] },
    });
  });

  it.each<[string, (entered: object) => HealthDocumentChange]>([
    ['values', (entered) => entered],
    ['a function', (entered) => () => ({ ...entered })],
  ])('keeps what others have written since the view that was saved, as %s', async (_as, toChange) => {
    const { vault, read, save } = await setUp();
    const describe = (phone: string, group: string, allergies: string[]) => ({
      insurance: { provider_phone: phone, group_number: group },
      phh: { allergies },
    });
    vault.text = encodePHIDocument(describe('1', 'A', ['Latex']));
    await finish(read());
    vault.save(() => describe('2', 'A', ['Latex', 'Penicillin']));
    await finish(save(toChange(describe('1', 'B', ['Latex', 'Nuts']))));
    expect(vault.document).toMatchObject(describe('2', 'B', ['Latex', 'Penicillin', 'Nuts']));
  });

  it('takes back a change whose save failed', async () => {
    const { vault, read, save, entry } = await setUp();
    await finish(read());
    vault.mishap = () => 'request lost';
    await expect(finish(save({ chart: ['refused'] }))).rejects.toThrow();
    expect(entry()?.document?.chart).toEqual(['first']);
  });

  it('is written by itself once the typing pauses, and again after each failure', async () => {
    const { vault, read, edit, entry, settle } = await setUp();
    await finish(read());
    const writeTimes: number[] = [];
    vault.mishap = () => {
      writeTimes.push(Date.now());
      return writeTimes.length < 4 ? 'request lost' : undefined;
    };
    await edit(addToChart('a'));
    jest.advanceTimersByTime(4000);
    await edit(addToChart('b'));
    const start = Date.now();

    await fireTimers(() => entry()?.hasFailedWrite === true);
    expect(entry()?.document?.chart).toEqual(['first', 'a', 'b']);
    await settle();
    expect(vault.document?.chart).toEqual(['first', 'a', 'b']);
    const seconds = writeTimes.slice(0, 4).map((time) => Math.round((time - start) / 1000));
    expect(seconds).toEqual([5, 10, 20, 40]);
    await fireTimers(() => !entry()?.hasFailedWrite);
    expect(entry()?.hasFailedWrite).toBe(false);
  });

  it.each([
    ['saved', false],
    ['typed', true],
  ])(
    'that was %s before the sign-out is written as its author, and never reaches the next user',
    async (_case, isTyped) => {
      const { vault, read, write, signIn, entry, nameInList, settle } = await setUp();
      await finish(read());
      vault.mishap = () => 'request lost';
      write(addToChart('last words'), isTyped).catch(() => {});
      signIn(2);
      nameInList();
      await fireTimers((fired) => fired > 5);
      expect(vault.document?.chart).toEqual(['first']);

      vault.mishap = () => undefined;
      vault.tokens = [];
      await settle();
      expect(vault.document).toMatchObject({ chart: ['first', 'last words'], meta: { updated_by: 1 } });
      expect(new Set(vault.tokens)).toEqual(new Set(['token-1']));
      expect(entry()?.document).toBeUndefined();
    },
  );

  it('takes what was typed along when its visit passes to another patient', async () => {
    const { vault, read, edit, entry, nameInList, settle } = await setUp();
    await finish(read());
    await edit(addToChart('typed'));
    vault.id = 'other-vault';
    nameInList();
    await settle();
    await edit(addToChart('later'));
    await settle();
    expect(vault.document?.chart).toEqual(['first', 'typed', 'later']);
    expect(entry()?.vaultID).toBe('other-vault');
  });

  it('waits with what is typed while a request takes it into another vault, and no longer', async () => {
    const { vault, read, edit, move, nameInList, signIn, settle } = await setUp();
    await finish(read());
    await edit(addToChart('typed'));
    await expect(move(() => Promise.reject(new Error('refused')))).rejects.toThrow('refused');
    const passToOtherPatient = async () => {
      vault.id = 'other-vault';
      await pause(20_000);
      nameInList();
    };
    await finish(move(passToOtherPatient));
    await settle();
    expect(vault.document?.chart).toEqual(['first', 'typed']);

    await edit(addToChart('last words'));
    signIn(2);
    await settle();
    expect(vault.document?.chart).toEqual(['first', 'typed', 'last words']);
  });

  it('waits no longer for a request without an answer once it is known where the record lies', async () => {
    const { vault, read, edit, move, endMoves, settle } = await setUp();
    await finish(read());
    void move(() => new Promise(() => {}));
    await edit(addToChart('typed'));
    endMoves();
    await settle();
    expect(vault.document?.chart).toEqual(['first', 'typed']);
  });

  it("isn't taken into another vault in the next user's name", async () => {
    const { read, move, signIn } = await setUp();
    const request = jest.fn();
    read().catch(() => {});
    const moved = move(request);
    signIn(2);
    await expect(finish(moved)).rejects.toThrow(SessionEndedError);
    expect(request).not.toHaveBeenCalled();
  });

  it('shows the newest words to its author, who has signed out and in again', async () => {
    const { vault, read, save, edit, entry, signIn, nameInList, settle } = await setUp();
    await finish(read());
    await finish(save(addToChart('saved')));
    signIn(1);
    nameInList();
    await finish(read());
    await edit(addToChart('typed'));
    // Until it was looked whether the save still stands.
    await fireTimers(() => vault.methods.length > 5);
    expect(entry()?.document?.chart).toEqual(['first', 'saved', 'typed']);
    await settle();
    expect(vault.document?.chart).toEqual(['first', 'saved', 'typed']);
  });

  it('is not called unwritten once every failed save was taken back', async () => {
    const { vault, read, save, entry } = await setUp();
    await finish(read());
    vault.mishap = () => 'request lost';
    await finish(Promise.allSettled([save({ chart: ['one'] }), save({ chart: ['two'] })]));
    expect(entry()?.hasFailedWrite).toBe(false);
  });

  it('keeps what two people wrote on one device, when both wait for the same network', async () => {
    const { vault, read, edit, signIn, nameInList, settle, writeAll } = await setUp();
    await finish(read());
    vault.mishap = () => 'request lost';
    await edit(addToChart('of the first'));
    signIn(2);
    nameInList();
    await finish(writeAll());
    vault.mishap = () => undefined;
    await finish(read());
    await edit(addToChart('of the second'));
    await finish(writeAll());
    await settle();
    expect(vault.document?.chart).toEqual(['first', 'of the first', 'of the second']);
  });
});

describe('500 random runs on one record', () => {
  const MISHAPS: Mishap[] = ['request lost', 'answer lost', 'portal page', 'empty answer'];

  /** Whole numbers below a limit, the same sequence for the same seed. */
  function createRandom(seed: number) {
    let state = Math.imul(seed, 0x9e3779b9);
    return (limit: number) => {
      state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
      return Math.floor((state / 2 ** 32) * limit);
    };
  }

  const atMost = (limit: number) => (fired: number) => fired >= limit;

  async function run(seed: number) {
    const random = createRandom(seed);
    const { vault, read, write, entry, nameInList, signIn, settle } = await setUp();
    vault.delay = () => random(3) * random(200);
    vault.mishap = () => MISHAPS[random(16)];
    if (random(6) === 0) vault.text = UNREADABLE;
    const repair = () => {
      if (vault.text === UNREADABLE) vault.text = FIRST_TEXT;
    };

    const calls: Promise<unknown>[] = [];
    const accepted = ['first'];
    const saveElsewhere = (name: string) => {
      if (vault.text === UNREADABLE) return;
      vault.save((document) => ({
        ...document,
        ...addToChart(name)(document),
        notes: { ...get(document, 'notes', {}), [name]: true },
      }));
      accepted.push(name);
    };
    vault.betweenSaves = () => {
      if (random(4) === 0) saveElsewhere(`colleague${accepted.length}`);
    };

    for (let step = 0; step < 18; step++) {
      const name = `step${step}`;
      const kind = random(14);
      if (kind < 2) calls.push(read(kind === 0).catch(() => {}));
      else if (kind < 8) {
        const change = (newest: HealthDocument) => ({ notes: { [name]: true }, ...addToChart(name)(newest) });
        const accept = () => accepted.push(name);
        calls.push(write(change, kind < 5).then(accept, () => {}));
      } else if (kind < 11) await fireTimers(atMost(random(6)));
      else if (kind === 11) nameInList();
      else if (kind === 12 && random(3) === 0) {
        signIn(1);
        await fireTimers(atMost(random(6)));
        nameInList();
      } else if (random(2)) jest.setSystemTime(Date.now() + 121_000);
      else repair();
    }
    await finish(Promise.all(calls));

    vault.mishap = () => undefined;
    repair();
    await settle();

    vault.betweenSaves = () => {};
    // The latest write is looked after once more.
    await fireTimers(() => false);
    saveElsewhere('last');
    jest.setSystemTime(Date.now() + 121_000);
    nameInList();
    await finish(read());

    const chart = get<string[]>(vault.document, 'chart', []);
    const lost = accepted.filter((name) => !get(vault.document, `notes.${name}`) || !chart.includes(name));
    const twice = chart.filter((name, index) => chart.indexOf(name) !== index);
    const { overwroteUnreadable } = vault;
    expect({ seed, lost, twice, overwroteUnreadable }).toEqual({
      seed,
      lost: [],
      twice: [],
      overwroteUnreadable: false,
    });
    expect(entry()?.document).toEqual(readVersion(vault.document ?? {}).document);
    return accepted.filter((name) => name.startsWith('step')).length;
  }

  it('leave every change whose call succeeded in the vault', async () => {
    let changes = 0;
    for (let seed = 1; seed <= 500; seed++) changes += await run(seed);
    // Refusing every change would lose none either.
    expect(changes).toBeGreaterThan(2000);
  }, 120_000);
});
