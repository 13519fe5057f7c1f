/** In milliseconds. What was found longer ago may have changed: a locked phone goes on hours later. */
const FRESH_FOR = 10_000;

/** The longest that a slow network takes for an answer. */
const SLOWEST_ANSWER = 60_000;

/** A slow network answers late each time, and a phone that has slept does not: so a further try may take longer. */
async function checkNow<Found>(check: () => Promise<Found>, limit = FRESH_FOR): Promise<Found> {
  const start = Date.now();
  const found = await check();
  return Date.now() - start > limit ? checkNow(check, Math.max(SLOWEST_ANSWER, 2 * limit)) : found;
}

/**
 * For what must hold when something is sent. Call the function right before the request: it gives what the check has
 * found, and checks anew where that is no longer fresh.
 */
export function freshCheck<Found>(check: () => Promise<Found>): () => Promise<Found> {
  let latest: { found: Found; time: number } | undefined;
  return async () => {
    if (!latest || Date.now() - latest.time > FRESH_FOR) latest = { found: await checkNow(check), time: Date.now() };
    return latest.found;
  };
}
