import type { ID } from '#/core/records/id';
import { isRecord, isSafeKey, type PlainRecord } from '#/core/utils/records';

/** What an event carried. It comes from outside, so a field of the wrong type reads as missing. */
export class Payload {
  readonly fields: PlainRecord;
  /** In milliseconds. The event may have to wait before it is handled. */
  readonly receivedAt = Date.now();

  constructor(data: unknown) {
    this.fields = isRecord(data) ? data : {};
  }

  id(name: string): ID | undefined {
    const value = this.fields[name];
    if (typeof value === 'number') return value;
    return typeof value === 'string' && value && isSafeKey(value) ? value : undefined;
  }

  text(name: string): string | undefined {
    const value = this.fields[name];
    return typeof value === 'string' ? value : undefined;
  }

  flag(name: string): boolean | undefined {
    const value = this.fields[name];
    return typeof value === 'boolean' ? value : undefined;
  }

  record(name: string): Payload {
    return new Payload(this.fields[name]);
  }
}

/** The store merges records field by field, so a field that the event left out would wipe the stored value. */
export function presentFields<Fields extends object>(fields: Fields): Partial<Fields> {
  const present: Partial<Fields> = {};
  for (const name in fields) if (fields[name] !== undefined) present[name] = fields[name];
  return present;
}
