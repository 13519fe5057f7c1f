import type { HealthDocument } from '#/core/records/health-record';
import { listOf } from '#/core/utils/lists';
import { get, isRecord, sizeOf } from '#/core/utils/records';

/** Changes in these ask to be acknowledged. */
const TO_ACKNOWLEDGE = ['allergies_medications', 'allergies_general', 'conditions'] as const;

export type SectionToAcknowledge = (typeof TO_ACKNOWLEDGE)[number];

const isSameItem = (first: unknown) => (second: unknown) =>
  first === second || (isRecord(first) && isRecord(second) && get(first, 'label') === get(second, 'label'));

const isWithin = (items: unknown[], others: unknown[]) => items.every((item) => others.some(isSameItem(item)));

/** The sections whose items have changed since the history was acknowledged. One that is new to it counts as known. */
export function findChangedSections({ confirmed_phh = {}, phh = {} }: HealthDocument): SectionToAcknowledge[] {
  return Object.keys(confirmed_phh)
    .flatMap((name) => TO_ACKNOWLEDGE.find((section) => section === name) ?? [])
    .filter((name) => {
      const [before, now] = [listOf(confirmed_phh[name]), listOf(phh[name])];
      return !isWithin(before, now) || !isWithin(now, before);
    });
}

/** Nothing has been told, or only that there is nothing. */
export function isHistoryEmpty(phh: HealthDocument['phh']): boolean {
  return Object.values(phh ?? {}).every(
    (items) => sizeOf(items) === 0 || (Array.isArray(items) && items.length === 1 && items[0] === 'none'),
  );
}
