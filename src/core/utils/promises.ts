export function isPromise(value: unknown): value is Promise<unknown> {
  return typeof value === 'object' && value !== null && 'then' in value && typeof value.then === 'function';
}

export interface Resolvable<T> extends Promise<T> {
  resolve(value: T | PromiseLike<T>): void;
  reject(error: unknown): void;
}

/** A pending promise that carries its own `resolve` and `reject`. */
export function createResolvable<T = void>(): Resolvable<T> {
  let controls!: Pick<Resolvable<T>, 'resolve' | 'reject'>;
  const promise = new Promise<T>((resolve, reject) => {
    controls = { resolve, reject };
  });
  return Object.assign(promise, controls);
}

/** Waits for all, so that whatever succeeds has been noted before a failure ends the step. */
export async function settleAll(calls: Promise<unknown>[]): Promise<void> {
  const outcomes = await Promise.allSettled(calls);
  const failure = outcomes.find((outcome) => outcome.status === 'rejected');
  if (failure) throw failure.reason;
}
