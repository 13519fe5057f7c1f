import { flattenObject, isRecord } from './records';
import type { NamedValue } from './url';

/** One field for each leaf, named like `address[line1]` or `items[0][id]`. */
export function toFormData(data: object | null | undefined, skipMissing = true): NamedValue[] {
  const fieldsOf = (name: string, value: unknown): NamedValue[] => {
    if (Array.isArray(value) || isRecord(value)) {
      return Object.entries(value).flatMap(([key, member]) => fieldsOf(`${name}[${key}]`, member));
    }
    return value == null && skipMissing ? [] : [{ name, value }];
  };
  return Object.entries(data ?? {}).flatMap(([name, value]) => fieldsOf(name, value));
}

/** True when any leaf differs, at any depth and without conversion. */
export function formDataHasChanged(initial: object | null | undefined, current: object | null | undefined): boolean {
  const before = flattenObject(initial);
  const after = flattenObject(current);
  return Object.keys({ ...before, ...after }).some((key) => before[key] !== after[key]);
}
