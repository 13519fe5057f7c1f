import * as contents from './contents';

export type LaterCode = typeof contents;

/** A phone has all code in its one bundle. */
export async function fetchLaterCode(): Promise<LaterCode> {
  return contents;
}
