import { act } from '@testing-library/react-native';

/** Moves Jest's fake clock on, and lets promises and drawings follow. */
export function pass(milliseconds: number): Promise<void> {
  return act(() => jest.advanceTimersByTimeAsync(milliseconds));
}

/** Runs work that waits for timers to its end, on the fake clock. */
export function settle(work: () => unknown): Promise<unknown> {
  return act(() => Promise.all([work(), jest.advanceTimersByTimeAsync(1000)]));
}
