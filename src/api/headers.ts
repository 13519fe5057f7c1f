/**
 * Merges and searches request headers without regard to the case of their names, and holds the
 * defaults for JSON calls.
 */
export type RequestHeaders = Record<string, string | number | null | undefined>;

/** Later sources win, whatever the case of a name; a header without a value is left out. */
export function mergeHeaders(...sources: (RequestHeaders | undefined)[]): Record<string, string> {
  const entries = sources.flatMap((source) => Object.entries(source ?? {}));
  // A later entry replaces an earlier one together with its spelling.
  const latest = new Map(entries.map((entry) => [entry[0].toLowerCase(), entry]));
  const merged: Record<string, string> = {};
  for (const [name, value] of latest.values()) {
    // Empty values are dropped after the merge, so a later undefined removes an earlier header. A
    // 0 is kept as "0".
    if (value != null && value !== '') merged[name] = String(value);
  }
  return merged;
}

export function findHeader(headers: RequestHeaders, name: string): string {
  const entry = Object.entries(headers).find(([key]) => key.toLowerCase() === name.toLowerCase());
  return String(entry?.[1] ?? '');
}

export const JSON_HEADERS: RequestHeaders = {
  'Cache-Control': 'no-cache',
  Accept: 'application/json, text/plain, */*',
  'Content-Type': 'application/json',
};
