/** Runs the operation once the current work is done, and settles as it does. */
export function nextTick<Result>(operation: () => Result | PromiseLike<Result>): Promise<Result> {
  return Promise.resolve().then(operation);
}
