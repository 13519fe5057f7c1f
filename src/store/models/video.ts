import type { ID } from '#/core/records/id';
import type { MediaDevice } from '#/core/records/session';
import type { StoreState } from '../template';
import { nullable, plain } from '../toolkit/nodes';
import { getUser } from './users';

const DEFAULT_PROVIDER = 'opentok';

/** The devices and layout of the session visit's video. */
export const video = {
  /** The visit whose call this device has joined itself. */
  joinedVisitID: nullable<ID>(),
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

export const getCurrentVisitVideoSessionProvider = (state: StoreState) =>
  videoOf(state).videoSessionProvider || DEFAULT_PROVIDER;

export const getCurrentVisitVideoSessionVideoSourceDirection = (state: StoreState) =>
  videoOf(state).videoSourceDirection || 'front';

export const getCurrentVisitVideoSessionVideoSource = (state: StoreState) => videoOf(state).videoSource || 'camera';
export const getCurrentVisitVideoSessionAudioSource = (state: StoreState) => videoOf(state).audioSource || null;
export const getCurrentVisitVideoSessionPinnedUserID = (state: StoreState) => videoOf(state).pinnedUserID;
export const getCurrentVisitVideoSessionPinnedUser = (state: StoreState) => getUser(state, videoOf(state).pinnedUserID);
