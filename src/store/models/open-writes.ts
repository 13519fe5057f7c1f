import type { ID } from '#/core/records/id';
import type { StoreState } from '../template';
import { mapPayloadToKeys, recordAt } from '../toolkit/collection';

/** One thing that somebody wants, however often it was sent and corrected. */
export interface Order<Wish = unknown, Result = unknown> {
  /** The form that sent it last. */
  form: object;
  /** What each try has asked for, the latest last. */
  wishes: readonly Wish[];
  /** What the notices of their failures go by. */
  notices: readonly string[];
  /** What was there before the first try. */
  former: readonly ID[];
  /** The server may still be at work on one of the tries. */
  isUnanswered?: boolean;
  /** What a refusal has left behind. */
  left?: Result;
}

/** What the next try has to know. */
export interface WriteOutcome {
  latest: Order;
  /** Those of which nobody knows what they have done, or which are only half done. */
  open: readonly Order[];
}

/** A change that is under way, or of which nobody knows whether it was made. Kept by `write` (`src/store/write.ts`). */
export interface OpenWrite {
  subject: string;
  isUnderWay: boolean;
  /** Comes with the answer, or once it is lost. Never fails. */
  settled: Promise<WriteOutcome>;
}

export const openWrites = mapPayloadToKeys<OpenWrite>([({ subject }) => subject]);

export const getOpenWrite = (state: StoreState, subject: string) => recordAt(state.data.session.openWrites, subject);

/** What is shown of the subject may be out of date, and no other change of it is to be offered. */
export const isBeingWritten = (state: StoreState, subject: string) => getOpenWrite(state, subject)?.isUnderWay === true;
