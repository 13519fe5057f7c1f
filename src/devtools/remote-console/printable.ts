import { isRecord, type PlainRecord } from '#/core/utils/records';

const SECRET = /password|token|secret|access_?key|authdata|paymentinfo|card|cvc|cvv/i;

/** More than a person reads, and little enough to stop at once on a value whose parts contain each other. */
const MAX_PARTS = 20_000;

/**
 * What a console shows of a value, as plain data: errors by their trace, functions and instances by name. Values under
 * a secret's or a card's name are left out.
 */
export function toPrintable(value: unknown): unknown {
  const ancestors: unknown[] = [];
  let parts = 0;

  function copy(part: unknown): unknown {
    if (typeof part === 'function') return `[Function ${part.name}]`;
    if (typeof part === 'symbol' || typeof part === 'bigint') return String(part);
    if (typeof part !== 'object' || part === null) return part;
    if (part instanceof Error) return part.stack || String(part);
    if (part instanceof Date) return part;
    if (ancestors.includes(part)) return '[Circular]';
    if (++parts > MAX_PARTS) return '…';
    if (!Array.isArray(part) && !isRecord(part)) return `[${part.constructor?.name ?? 'Object'}]`;

    ancestors.push(part);
    const result = Array.isArray(part) ? part.map(copy) : copyMembers(part);
    ancestors.pop();
    return result;
  }

  function copyMembers(record: PlainRecord): PlainRecord {
    const names = Object.keys(record).filter((name) => !SECRET.test(name));
    return Object.fromEntries(names.map((name) => [name, copy(record[name])]));
  }

  return copy(value);
}
