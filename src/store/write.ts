import type { API } from '#/api/api';
import { getStatus, isRefusal, isWithoutAnswer } from '#/api/api-error';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import { SilentError } from '#/core/silent-error';
import { createResolvable } from '#/core/utils/promises';
import { pauseBriefly } from '#/phone/device/brief-pause';
import type { DataStore } from './data-store';
import { type Change, followChange, getNoticeKey, type Item } from './follow-change';
import { freshCheck } from './fresh-check';
import type { OpenWrite, Order, WriteOutcome } from './models/open-writes';
import { watchSession } from './reload';

interface Writer {
  getStore(): DataStore;
  getAPI(): Pick<API, 'withinSession'>;
  popToast(key: string): void;
}

type Identified = Readonly<{ id?: ID | null }>;

/** What was sent so far for the same thing, also by a form that was left since. */
export interface Tries<Wish> {
  /** What each of them has asked for, the latest last. */
  wishes: readonly Wish[];
  /** Whether the record was not among the `former` ones of the first try. */
  isNew(record: Identified): boolean;
}

export interface Write<Result, Wish = unknown> extends Change {
  /** What is asked for, as `find` needs it to know the result again. */
  wish?: Wish;
  /** What is there already, when something new is made. */
  former?: readonly Identified[];
  item?: Item & {
    /**
     * Whether an earlier try whose outcome is open was for the same thing, which is then corrected. Otherwise a new one is
     * made beside it. Needed where the name may be what is corrected.
     */
    isSame?(earlier: Wish, isSameForm: boolean): boolean | Promise<boolean>;
  };
  /** What the person fills in. The writer unless given. */
  form?: object;
  /** Loads what must still hold when something is sent, and fails if it doesn't. A result is the outcome: nothing is sent. */
  check?(): Promise<Result | undefined>;
  /** Gets what is there of it already, by a try whose answer was lost: finish that, rather than do it twice. */
  send(done: Result | undefined): Promise<Result>;
  /** Loads the subject again, and looks there for what any of the tries has done. */
  find(tries: Tries<Wish>): Promise<Result | undefined>;
  /** For a look that the server counts, as it does wrong passwords: one is made, when the server has had its time. */
  looksOnce?: boolean;
  /** What a refusal has left behind, for the next try to finish. */
  findLeft?(error: unknown): Result | undefined;
}

/** The code names the text that the person reads. */
const tell = (code: 'not_done' | 'outcome_unknown', cause: unknown) =>
  Object.assign(new Error(code), { error_codes: [code], cause });

/** How long a server that gives no answer may still be at work, in milliseconds. */
const TIME_TO_FINISH = 6000;
/** When to look meanwhile. What isn't there by the last look counts as absent. */
const LOOKS = [0, 2000, TIME_TO_FINISH];
/** In milliseconds. What was confirmed longer ago, as before a phone slept, doesn't happen unasked. */
const LONGEST_WAIT = 120_000;

const isFinal = (error: unknown) => isRefusal(error) || error instanceof SilentError;

/** Also when only a gateway has given up waiting. */
const isServerAtWork = (error: unknown) => isWithoutAnswer(error) || [502, 503, 504].includes(getStatus(error));

async function promptly<Outcome>(work: Promise<Outcome>): Promise<Outcome> {
  const start = Date.now();
  const outcome = await work;
  if (Date.now() > start + LONGEST_WAIT) throw tell('outcome_unknown', 'It took too long');
  return outcome;
}

/** Ends with the session, or what follows would be done in the next person's name. */
const pause = (writer: Writer, milliseconds: number) =>
  writer.getAPI().withinSession(new Promise<void>((resolve) => pauseBriefly(resolve, milliseconds)));

/** Looks until there is something, or the server has had its time. */
async function lookPatiently(writer: Writer, look: () => Promise<boolean>): Promise<void> {
  const start = Date.now();
  for (const time of LOOKS) {
    let isDue = false;
    // On a locked phone no pause lasts. There one look follows the other until the time has come.
    while (!isDue) {
      const rest = start + time - Date.now();
      if (rest > 0) await pause(writer, rest);
      isDue = Date.now() >= start + time;
      if (await look()) return;
    }
  }
}

/**
 * Sends a change whose effect counts, whatever becomes of its answer. Without one the subject is loaded, and what is
 * found there is finished. If nothing is, this fails, and the next try looks again before it sends.
 */
export function write<Result, Wish = unknown>(writer: Writer, change: Write<Result, Wish>): Promise<Result> {
  return followChange(writer, change, () => make(writer, change));
}

async function make<Result, Wish>(writer: Writer, change: Write<Result, Wish>): Promise<Result> {
  const { subject, item, wish, former = [], form = writer, check, send, find, looksOnce, findLeft } = change;
  const notice = getNoticeKey(change);
  const store = writer.getStore();
  const isSameSession = watchSession(writer);
  const getLatest = () => store.selectors.getOpenWrite(store.getState(), subject);
  const earlier = getLatest();
  const settled = createResolvable<WriteOutcome>();
  const checkNow = check && freshCheck(check);
  let order: Order<Wish, Result> = { form, wishes: [], notices: [], former: former.map(({ id }) => id ?? '') };
  let isOpen = false;
  let others: readonly Order[] = [];
  let done: Result | undefined;

  const note = (isUnderWay: boolean, isOver = false) => {
    const { dispatch, actions } = store;
    if (isSameSession()) void dispatch(actions.updateSessionOpenWrites({ subject, isUnderWay, settled }, isOver));
  };
  const look = async (): Promise<boolean> => {
    const isNew = ({ id }: Identified) => !order.former.some((known) => isSameID(known, id));
    const found = await writer
      .getAPI()
      .withinSession(find({ wishes: order.wishes, isNew }))
      .catch((error: unknown) => {
        throw error instanceof SessionEndedError ? error : tell('outcome_unknown', error);
      });
    done = found ?? order.left;
    return done !== undefined;
  };
  const lookForIt = () => {
    if (!order.isUnanswered) return promptly(look());
    return promptly<unknown>(looksOnce ? pause(writer, TIME_TO_FINISH).then(look) : lookPatiently(writer, look));
  };
  const isMeant = (candidate: Order<Wish, Result>) => {
    const latest = candidate.wishes.at(-1);
    if (item?.isSame) return latest !== undefined && item.isSame(latest, candidate.form === form);
    return !item || candidate.notices.includes(notice);
  };
  /** Goes on with what an earlier try may have begun. */
  const resume = async ({ settled: answered }: OpenWrite) => {
    const known = answered.then(({ latest, open }) => {
      others = open;
      return new Set([...open.slice().reverse(), latest]) as Set<Order<Wish, Result>>;
    });
    for (const candidate of await promptly(writer.getAPI().withinSession(known))) {
      if (!(await isMeant(candidate))) continue;
      order = candidate;
      isOpen = others.includes(candidate);
      others = others.filter((other) => other !== candidate);
      await lookForIt();
      return;
    }
  };
  const attempt = async (): Promise<Result> => {
    if (earlier) await resume(earlier);
    const outcome = checkNow && done === undefined ? await checkNow() : undefined;
    if (outcome !== undefined) return outcome;

    order = { ...order, form, wishes: [...order.wishes, wish as Wish], notices: [...order.notices, notice] };
    isOpen = true;
    try {
      return await send(done);
    } catch (error) {
      if (isFinal(error)) throw error;
      if (isServerAtWork(error)) order = { ...order, isUnanswered: true };
      await lookForIt();
      if (done === undefined) throw isWithoutAnswer(error) ? tell('not_done', error) : error;
    }
    return send(done).catch((error: unknown) => {
      throw isFinal(error) ? error : tell('outcome_unknown', error);
    });
  };

  note(true);
  try {
    const result = await attempt();
    isOpen = false;
    // It may have gone by another name before.
    for (const earlier of order.notices) writer.popToast(earlier);
    return result;
  } catch (error) {
    const left = findLeft?.(error) ?? order.left;
    order = { ...order, left };
    // A record whose correction was refused is still there, and the next try has to know it.
    if (isRefusal(error) && done === undefined && left === undefined) isOpen = false;
    throw error;
  } finally {
    const open = isOpen ? [...others, order] : others;
    if (getLatest()?.settled === settled) note(false, open.length === 0);
    settled.resolve({ latest: order, open });
  }
}

const NOT_FOUND = new Error('Nothing was found');

/** Looks for what a change without an answer has done, and gives it. Sends nothing. */
export async function settle<Result, Wish = unknown>(
  writer: Writer,
  { subject, find }: Pick<Write<Result, Wish>, 'subject' | 'find'>,
): Promise<Result | undefined> {
  const { selectors, getState } = writer.getStore();
  const open = selectors.getOpenWrite(getState(), subject);
  if (!open || open.isUnderWay) return undefined;
  return write<Result | undefined, Wish>(writer, {
    subject,
    find,
    check: () => Promise.reject(NOT_FOUND),
    send: async (done) => done,
  }).catch((error: unknown) => {
    if (error !== NOT_FOUND) throw error;
    return undefined;
  });
}

/**
 * Loads a subject that has a value either way, such as a payment card. After a change without an answer this takes until
 * the server has had its time, and the change is no longer open.
 */
export async function loadSettled<Loaded>(
  writer: Writer,
  subject: string,
  load: () => Promise<Loaded>,
): Promise<Loaded> {
  const { selectors, getState, dispatch, actions } = writer.getStore();
  const getLatest = () => selectors.getOpenWrite(getState(), subject);
  const change = getLatest();
  if (!change || change.isUnderWay) return load();

  const { open } = await change.settled;
  const isAtWork = open.some(({ isUnanswered }) => isUnanswered);
  let loaded = undefined as Loaded;
  await lookPatiently(writer, async () => {
    loaded = await load();
    return !isAtWork;
  });
  if (change === getLatest()) await dispatch(actions.updateSessionOpenWrites(change, true));
  return loaded;
}
