/**
 * Whoever leaves or reloads a page in the browser cuts its downloads off, and its code hears of that before it ends.
 * Acting upon such a failure would reach the next page: a sign-in that was cut off would end the session there too.
 * So failures wait for a timer, which a page that was left no longer runs.
 */
export async function failUnlessLeft<Result>(download: Promise<Result>): Promise<Result> {
  try {
    return await download;
  } catch (failure) {
    await new Promise((resolve) => setTimeout(resolve));
    throw failure;
  }
}
