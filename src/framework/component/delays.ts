export interface DelayHandle {
  /** Drops the call. */
  cancel(): void;
  /** Makes the call now, if it is still to come. */
  resolve(): void;
  pending(): boolean;
}

export const SPENT_DELAY: DelayHandle = { cancel() {}, resolve() {}, pending: () => false };

/** Runs the work after that time, unless the returned function is called first. */
export type Timer = (work: () => void, milliseconds: number) => () => void;

const startTimer: Timer = (work, milliseconds) => {
  const timer = setTimeout(work, milliseconds);
  return () => clearTimeout(timer);
};

/** The timers of one component. */
export class Delays {
  private readonly running = new Map<string | symbol, DelayHandle>();

  start(
    operation: () => unknown,
    milliseconds: number,
    name: string | symbol = Symbol(),
    start: Timer = startTimer,
  ): DelayHandle {
    this.cancel(name);
    const handle: DelayHandle = {
      pending: () => this.running.get(name) === handle,
      cancel: () => {
        stop();
        if (handle.pending()) this.running.delete(name);
      },
      resolve: () => {
        if (!handle.pending()) return;
        handle.cancel();
        operation();
      },
    };
    const stop = start(handle.resolve, milliseconds);
    this.running.set(name, handle);
    return handle;
  }

  cancel(name: string | symbol) {
    this.running.get(name)?.cancel();
  }

  cancelAll() {
    for (const handle of this.running.values()) handle.cancel();
  }
}
