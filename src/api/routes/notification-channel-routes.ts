/*
 * Creates, changes and deletes notification channels. Creating one sends four chosen fields,
 * whereas an update sends whatever `data` holds, its id included.
 */
import type { ChannelRecord } from '#/core/records/channel';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs } from './arguments';

export const notificationChannelRoutes = {
  createChannel: route<Pick<ChannelRecord, 'default' | 'is_active' | 'kind' | 'target'>, ChannelRecord>({
    required: ['default', 'is_active', 'kind'],
    method: 'POST',
    url: '/notification_channels',
    // The fields are picked one by one so that extra properties on the arguments stay behind.
    // `target` is not required and may be undefined.
    data: (args) => ({ default: args.default, is_active: args.is_active, kind: args.kind, target: args.target }),
  }),

  updateChannel: route<{ data: Partial<ChannelRecord> }, ChannelRecord>({
    required: ['data', 'data.id'],
    method: 'PUT',
    url: ({ data }) => path`/notification_channels/${data.id}`,
    data: ({ data }) => data,
  }),

  deleteChannel: route<IDs<'channelID'>>({
    required: ['channelID'],
    method: 'DELETE',
    url: ({ channelID }) => path`/notification_channels/${channelID}`,
  }),
};
