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
