import type { ID } from '#/core/records/id';
import type { MediaDevice } from '#/core/records/session';
import type { VisitRecord } from '#/core/records/visit';
import type { StoreState } from '../template';
import { nullable, plain } from '../toolkit/nodes';
import { getUser } from './users';

const DEFAULT_PROVIDER = 'opentok';

/** The devices and layout of the session visit's video. */
export const video = {
  /** The visit whose call this device has joined itself. */
  joinedVisitID: nullable<ID>(),
  /** When that call began, once that is known. */
  joinedCallStart: nullable<string>(),
  pinnedUserID: nullable<ID>(),
  videoSessionProvider: plain<string>(() => DEFAULT_PROVIDER),
  videoSessionID: nullable<string>(),
  videoSourceDirection: nullable<string>(),
  videoSource: nullable<string>(),
  audioSource: nullable<string>(),
  videoSources: plain<MediaDevice[]>(() => []),
  audioSources: plain<MediaDevice[]>(() => []),
};

const videoOf = (state: StoreState) => state.data.session.visit.video;

export const getJoinedVisitID = (state: StoreState) => videoOf(state).joinedVisitID;
export const getJoinedCallStart = (state: StoreState) => videoOf(state).joinedCallStart;

/** Servers may round a time, and not everywhere alike. */
const ROUNDING_MS = 1000;

/** Whether this device has joined the call that the visit is in now: after a hold, there is another one. */
export function hasJoinedCall(state: StoreState, visit: VisitRecord | undefined): boolean {
  const { joinedVisitID, joinedCallStart } = videoOf(state);
  if (!visit || joinedVisitID !== visit.id) return false;
  if (!joinedCallStart || !visit.started_at) return true;
  return !(Math.abs(Date.parse(visit.started_at) - Date.parse(joinedCallStart)) > ROUNDING_MS);
}

export const getCurrentVisitVideoSessionProvider = (state: StoreState) =>
  videoOf(state).videoSessionProvider || DEFAULT_PROVIDER;

export const getCurrentVisitVideoSessionVideoSourceDirection = (state: StoreState) =>
  videoOf(state).videoSourceDirection || 'front';

export const getCurrentVisitVideoSessionVideoSource = (state: StoreState) => videoOf(state).videoSource || 'camera';
export const getCurrentVisitVideoSessionAudioSource = (state: StoreState) => videoOf(state).audioSource || null;
export const getCurrentVisitVideoSessionPinnedUserID = (state: StoreState) => videoOf(state).pinnedUserID;
export const getCurrentVisitVideoSessionPinnedUser = (state: StoreState) => getUser(state, videoOf(state).pinnedUserID);
