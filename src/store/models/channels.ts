import type { ChannelRecord } from '#/core/records/channel';
import { NONE } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { mapPayloadToID, mapToArray } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { getMasterUser } from './users';

export const channels = mapPayloadToID<ChannelRecord>();

export const getAllChannels = createSelector([(state: StoreState) => state.data.channels], (all) => mapToArray(all));

export const getMasterUserChannels = createSelector(
  [getAllChannels, (state: StoreState) => getMasterUser(state)?.id],
  (all, userID): ChannelRecord[] => (userID === undefined ? NONE : all.filter(({ user_id }) => user_id === userID)),
);

export const getDefaultChannels = createSelector([getMasterUserChannels], (own) =>
  own.filter((channel) => channel.default),
);

export const getCustomChannels = createSelector([getMasterUserChannels], (own) =>
  own.filter((channel) => channel.default === false),
);

export const getChannelOfKind = (state: StoreState, kind: string) =>
  getMasterUserChannels(state).find((channel) => channel.kind === kind);
