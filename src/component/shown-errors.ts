import { SilentError } from '#/core/silent-error';

const shownErrors = new WeakSet<object>();
/** A thrown text or `undefined` has no identity, so only the latest one is known. */
let shownValue: { value: unknown } | undefined;

const isObject = (value: unknown): value is object => Object(value) === value;

const isBug = (error: unknown) => [TypeError, ReferenceError, RangeError].some((kind) => error instanceof kind);

/** Notes that the person has been told of this error. */
export function markErrorShown<Failure>(error: Failure): Failure {
  if (isObject(error)) shownErrors.add(error);
  else shownValue = { value: error };
  return error;
}

/** Whether nothing is left to do about an error: the person was told, and it is no fault of our code. */
export function isErrorDealtWith(error: unknown): boolean {
  if (error instanceof SilentError) return true;
  if (isObject(error)) return shownErrors.has(error) && !isBug(error);
  return shownValue !== undefined && shownValue.value === error;
}
