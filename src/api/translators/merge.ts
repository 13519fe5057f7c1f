/*
 * Joins partial payloads into one, member by member, under two sets of rules that share
 * mergeMembers. mergeResponseData looks up each member name in COLLECTION_KEYS: listed collections
 * are matched record by record, other records are merged deeply, and the rest is replaced.
 * mergeTranslatedResponses needs no such table, as it goes by the shape of the value gathered so
 * far. In both, payloads are taken from left to right and later ones win.
 */
import { getTraitableID } from '#/core/domain/traitables';
import type { TraitableRecord } from '#/core/records/traitable';
import { extendDeep, isFilled, isRecord, isSafeKey, noe, type PlainRecord } from '#/core/utils/records';
import { combineBy, combineByID, gather } from './entries';

type Missing = null | undefined;
type KeyOf = (record: PlainRecord) => unknown;

const byID: KeyOf = (record) => record.id;
const byTraitableID: KeyOf = (record: object) => getTraitableID(record as TraitableRecord);
/**
 * The first name that is neither null nor undefined gives the key, so { id: 'a' } and { blob_id:
 * 'a' } count as one record.
 */
const byDocumentID: KeyOf = (record) =>
  record.id ?? record.blob_id ?? record.document_id ?? record.blobID ?? record.documentID;

/**
 * A list whose name is missing here is replaced as a whole by the later payload, as happens to
 * visit_attendees.
 */
const COLLECTION_KEYS = new Map<string, KeyOf>([
  ['addresses', byID],
  ['channels', byID],
  ['users', byID],
  ['pharmacies', byID],
  ['practices', byID],
  ['visits', byID],
  ['visit_types', byID],
  ['visit_type_memberships', byID],
  ['preferences', byTraitableID],
  ['verbiages', byTraitableID],
  ['phi', byDocumentID],
]);

function recordsIn(value: unknown): PlainRecord[] {
  return gather(value).filter(isRecord);
}

function mergeCollection(first: unknown, second: unknown, keyOf: KeyOf): unknown {
  if (noe(first)) return second ?? [];
  if (noe(second)) return first;
  // Repeats inside one payload are settled first, and there the last record wins whole. Only
  // records from different payloads are merged deeply.
  const latestOfEach = (list: unknown) => combineBy(recordsIn(list), keyOf, (_earlier, later) => later);
  return combineBy([...latestOfEach(first), ...latestOfEach(second)], keyOf, (a, b) => extendDeep({}, a, b));
}

function mergeValue(name: string, first: unknown, second: unknown): unknown {
  const keyOf = COLLECTION_KEYS.get(name);
  if (keyOf) return mergeCollection(first, second, keyOf);
  // A later null does not erase a whole member, but a null inside a record does overwrite: visit:
  // null keeps the visit, while session: { currentlySelectedVisitID: null } clears that field.
  return isRecord(first) && isRecord(second) ? extendDeep({}, first, second) : (second ?? first);
}

function mergeMembers(first: object, second: object, merge: typeof mergeValue): PlainRecord {
  const merged: PlainRecord = { ...first };
  for (const [name, value] of Object.entries(second)) {
    if (isSafeKey(name)) merged[name] = merge(name, merged[name], value);
  }
  return merged;
}

/** Makes one store payload of several: records with the same key are merged deeply, the later over the earlier. */
export function mergeResponseData<A extends object, B extends object>(first: A, second: B | Missing): A & B;
export function mergeResponseData<T extends object>(...payloads: (T | Missing)[]): T | undefined;
export function mergeResponseData(...payloads: (object | Missing)[]): object | undefined {
  const [first, ...others] = payloads.filter((payload) => payload != null);
  if (!first) return undefined;
  return others.reduce((merged, next) => {
    if (noe(next)) return merged;
    // While nothing has been gathered, the next payload is passed on itself, so the result can be
    // the very object a caller handed in.
    return noe(merged) ? next : mergeMembers(merged, next, mergeValue);
  }, first);
}

function mergeTranslatedValue(_name: string, gathered: unknown, value: unknown): unknown {
  if (Array.isArray(gathered)) return combineByID(recordsIn(gathered), recordsIn(value));
  // Unlike in mergeValue, a later null replaces what was gathered here, unless that is a list.
  return isRecord(value) && isRecord(gathered) ? { ...gathered, ...value } : value;
}

/** Joins what two translators made of one answer: lists are combined by id, records merged shallowly. */
export function mergeTranslatedResponses<A extends object, B extends object>(first: A, second: B): A & B;
export function mergeTranslatedResponses(...payloads: (object | Missing)[]): PlainRecord;
export function mergeTranslatedResponses(...payloads: (object | Missing)[]): PlainRecord {
  return payloads.filter(isFilled).reduce<PlainRecord>((merged, next) => {
    // The indexes of a list would otherwise become member names such as '0'.
    if (Array.isArray(next)) throw new Error('Do not know how to merge an array response');
    return mergeMembers(merged, next, mergeTranslatedValue);
  }, {});
}

/** Of several preferences or verbiages with the same owner and name, the first. */
export function duplicateTraitableFilter(records: readonly (TraitableRecord | Missing)[] | Missing): TraitableRecord[] {
  return combineBy(gather(records), getTraitableID, (first) => first);
}
