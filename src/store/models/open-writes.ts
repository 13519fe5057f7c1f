import type { StoreState } from '../template';
import { mapPayloadToKeys, recordAt } from '../toolkit/collection';

/** A change that is under way, or of which nobody knows whether it was made. Kept by `write` (`src/store/write.ts`). */
export interface OpenWrite {
  subject: string;
  isUnderWay: boolean;
  /** Comes with the answer, or once it is lost. Never fails. */
  settled: Promise<void>;
}

export const openWrites = mapPayloadToKeys<OpenWrite>([({ subject }) => subject]);

export const getOpenWrite = (state: StoreState, subject: string) => recordAt(state.data.session.openWrites, subject);

/** What is shown of the subject may be out of date, and no other change of it is to be offered. */
export const isBeingWritten = (state: StoreState, subject: string) => getOpenWrite(state, subject)?.isUnderWay === true;

/** As `isBeingWritten`, of all subjects whose names begin so. */
export const isAnyBeingWritten = (state: StoreState, kind: string) =>
  Object.values(state.data.session.openWrites).some(({ data }) => data?.isUnderWay && data.subject.startsWith(kind));
