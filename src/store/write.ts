import type { API } from '#/api/api';
import { isRefusal, isWithoutAnswer } from '#/api/api-error';
import { SessionEndedError } from '#/core/session-ended-error';
import type { DataStore } from './data-store';
import { watchSession } from './reload';

interface Writer {
  getStore(): DataStore;
  getAPI(): Pick<API, 'withinSession'>;
}

export interface Write<Result> {
  /** What is changed, such as "charge of visit 7". Whoever shows it asks `selectors.isBeingWritten`. */
  subject: string;
  /** Gets what is there of it already, by a try whose answer was lost: finish that, rather than do it twice. */
  send(done: Result | undefined): Promise<Result>;
  /** Loads the subject again, and looks there for what any try has done. */
  find(): Promise<Result | undefined>;
  /** Whether a refusal has left something behind that the next try has to finish. */
  isHalfDone?(): boolean;
}

/** The code names the text that the person reads. */
const tell = (code: 'not_done' | 'outcome_unknown', cause: unknown) =>
  Object.assign(new Error(code), { error_codes: [code], cause });

const isFinal = (error: unknown) => isRefusal(error) || error instanceof SessionEndedError;

/**
 * Sends a change whose effect counts, whatever becomes of its answer. Without one the subject is loaded, and what is
 * found there is finished. If nothing is, this fails, and the next try looks again before it sends.
 */
export async function write<Result>(
  writer: Writer,
  { subject, send, find, isHalfDone }: Write<Result>,
): Promise<Result> {
  const store = writer.getStore();
  const isSameSession = watchSession(writer);
  const earlier = store.selectors.getOpenWrite(store.getState(), subject);
  let done: Result | undefined;

  const look = async () => {
    done = await writer
      .getAPI()
      .withinSession(find())
      .catch((error: unknown) => {
        throw error instanceof SessionEndedError ? error : tell('outcome_unknown', error);
      });
  };
  const attempt = async (): Promise<Result> => {
    if (earlier) await writer.getAPI().withinSession(earlier.settled).then(look);
    try {
      return await send(done);
    } catch (error) {
      if (isFinal(error)) throw error;
      await look();
      if (done === undefined) throw isWithoutAnswer(error) ? tell('not_done', error) : error;
    }
    return send(done).catch((error: unknown) => {
      throw isFinal(error) ? error : tell('outcome_unknown', error);
    });
  };

  const outcome = attempt();
  const note = (isUnderWay: boolean, isOver = false) => {
    const change = store.actions.updateSessionOpenWrites({ subject, isUnderWay, settled }, isOver);
    if (isSameSession()) void store.dispatch(change);
  };
  const isOver = outcome.then(
    () => true,
    // A record whose correction was refused is still there, and the next try has to know it.
    (error: unknown) => isRefusal(error) && done === undefined && !isHalfDone?.(),
  );
  const isLatest = () => store.selectors.getOpenWrite(store.getState(), subject)?.settled === settled;
  const settled: Promise<void> = isOver.then((over) => {
    if (isLatest()) note(false, over);
  });
  note(true);
  await settled;
  return outcome;
}
