import type { Input } from './input';

const PAGE_SIZE = 20;

function cut<Row>(all: Row[], start: number, limit: number) {
  const rows = all.slice(start, start + limit);
  return { rows, meta: { total: all.length, total_in_set: all.length } };
}

/** For version 2, where `offset` is the number of a page, counted from 1. */
export function pageByNumber<Row>(all: Row[], input: Input) {
  const limit = input.number('limit') ?? PAGE_SIZE;
  return cut(all, Math.max((input.number('offset') ?? 1) - 1, 0) * limit, limit);
}

/** For version 3, where `offset` counts rows. */
export function pageByOffset<Row>(all: Row[], input: Input) {
  return cut(all, Math.max(input.number('offset') ?? 0, 0), input.number('limit') ?? all.length);
}

/** Whether every word of the search stands in one of the texts. */
export function matchesSearch(search: string, ...texts: string[]): boolean {
  const haystack = texts.join(' ').toLowerCase();
  return search
    .toLowerCase()
    .split(/\s+/)
    .every((word) => haystack.includes(word));
}
