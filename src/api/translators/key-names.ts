/*
 * Turns a form's record into a new one under other key names, one level deep and with the values
 * untouched. A caller may pass its own function in place of the default renaming.
 */
import { isSafeKey, type PlainRecord } from '#/core/utils/records';

type KeyFunction = (key: string, value: unknown) => PlainRecord;

/**
 * `visitTypeID` first becomes `visit_type_iD`, since the `I` is already used up when the `D` is
 * reached; the second replacement then lowers the first `_iD` to `_id`.
 */
function toServerKey(key: string): string {
  return key
    .replace(/([^_])([A-Z])/g, (_pair, before: string, capital: string) => `${before}_${capital.toLowerCase()}`)
    .replace(/_id/i, '_id');
}

const withServerKey: KeyFunction = (key, value) => ({ [toServerKey(key)]: value });

/** A form's values under the server's names (`visitTypeID` as `visit_type_id`). Keys that begin with "_" stay behind. */
export function defaultKeyNameTranslator(record: object, translate?: KeyFunction): PlainRecord;
export function defaultKeyNameTranslator(
  record?: object | null,
  translate?: KeyFunction,
): PlainRecord | null | undefined;
export function defaultKeyNameTranslator(record?: object | null, translate = withServerKey) {
  // Null and undefined come back as they are.
  if (!record) return record;
  const translated: PlainRecord = {};
  for (const [key, value] of Object.entries(record)) {
    // `translate` returns a record, so one key may become several or none; on a clash the later
    // key wins.
    if (!key.startsWith('_') && isSafeKey(key)) Object.assign(translated, translate(key, value));
  }
  return translated;
}
