import type { ChannelConnector } from '#/core/records/session';
import { filterToUnique } from '#/core/utils/lists';
import { elementsOf, type OneOrMany } from '#/store/toolkit/collection';

export function buildPatientChannelConnector(channel: string): ChannelConnector {
  return { channel, channelType: 'user' };
}

export function buildPracticeChannelConnector(channel: string): ChannelConnector {
  return { channel, channelType: 'practice' };
}

/** One connector for each channel that the records name in the field. */
export function buildNotificationChannelConnectors<Item extends object>(
  field: keyof NoInfer<Item>,
  build: (channel: string) => ChannelConnector,
  records: OneOrMany<Item>,
  transform = (value: string) => value,
): ChannelConnector[] {
  const names = elementsOf(records).flatMap((record) => {
    const value = record[field];
    return typeof value === 'string' && value ? [transform(value)] : [];
  });
  return filterToUnique(names).map((name) => build(name));
}
