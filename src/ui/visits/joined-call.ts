import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import { STORED_KEYS } from '#/core/stored-keys';
import { safeJSONParse } from '#/core/utils/json';
import { get, isRecord } from '#/core/utils/records';
import { storage } from '#/phone/storage/storage';
import type { DataStore } from '#/store/data-store';

/** What the device keeps for its next start: the call that it is in, and what is switched off in the visit shown. */
interface CallNote {
  joinedVisitID: ID | null;
  callStart: string | null;
  visitID: ID | null;
  muteVideo: boolean;
  muteAudio: boolean;
}

/** Writes the note anew, as the store has it. A sign-out forgets it. */
export async function keepCallNote({ getState, selectors }: DataStore): Promise<void> {
  const state = getState();
  const own = selectors.getVisitAttendeeForCurrentUser(state, selectors.getCurrentVisit(state));
  const note: CallNote = {
    joinedVisitID: selectors.getJoinedVisitID(state),
    callStart: selectors.getJoinedCallStart(state),
    visitID: selectors.getCurrentVisitID(state),
    muteVideo: Boolean(own?.muteVideo),
    muteAudio: Boolean(own?.muteAudio),
  };
  const isEmpty = note.joinedVisitID === null && !note.muteVideo && !note.muteAudio;
  const kept = isEmpty
    ? storage.removeItem(STORED_KEYS.joinedCall)
    : storage.setItem(STORED_KEYS.joinedCall, JSON.stringify(note));
  await kept.catch(() => {});
}

async function readCallNote(): Promise<unknown> {
  return safeJSONParse(await storage.getItem(STORED_KEYS.joinedCall).catch(() => null));
}

/** Notes that this device takes part in the visit's call, or with null in none. `start` tells it from the next call. */
export async function noteJoinedCall(store: DataStore, visitID: ID | null, start: string | null = null): Promise<void> {
  const { multiDispatch, actions } = store;
  const told = multiDispatch([
    actions.setSessionVisitVideoJoinedVisitID(visitID),
    actions.setSessionVisitVideoJoinedCallStart(start),
  ]);
  await Promise.all([told, keepCallNote(store)]);
}

/** After a restart, goes on with the visit's call if this device took part in it. */
export async function recallJoinedCall(store: DataStore, visitID: ID): Promise<void> {
  const note = await readCallNote();
  if (isSameID(get(note, 'joinedVisitID'), visitID)) await noteJoinedCall(store, visitID, get(note, 'callStart', null));
}

/** What was switched off in the visit before a restart, if anything. */
export async function recallSwitches(visitID: ID): Promise<Partial<VisitAttendeeRecord> | undefined> {
  const note = await readCallNote();
  const { muteVideo, muteAudio }: Partial<CallNote> = isRecord(note) ? note : {};
  return isSameID(get(note, 'visitID'), visitID) && (muteVideo || muteAudio) ? { muteVideo, muteAudio } : undefined;
}
