/** Waits for all, so that whatever succeeds has been noted before a failure ends the step. */
export async function settleAll(calls: Promise<unknown>[]): Promise<void> {
  const outcomes = await Promise.allSettled(calls);
  const failure = outcomes.find((outcome) => outcome.status === 'rejected');
  if (failure) throw failure.reason;
}
