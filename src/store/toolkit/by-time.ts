import { type DateInput, dayjs } from '#/core/dates/dayjs';

/** A copy sorted by instants, since time texts with different offsets don't sort as texts. Undated records go last. */
export function sortByTime<Field extends string, Item extends { [Key in Field]?: DateInput }>(
  records: Item[],
  field: Field,
  first: 'earliest' | 'latest',
): Item[] {
  const direction = first === 'earliest' ? 1 : -1;
  return records
    .map((record) => {
      const time = dayjs(record[field] ?? null).valueOf();
      return { record, rank: Number.isNaN(time) ? Number.MAX_VALUE : time * direction };
    })
    .sort((a, b) => a.rank - b.rank)
    .map(({ record }) => record);
}
