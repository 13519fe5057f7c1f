/** Work that must not be lost when the app goes to the background: open analytics batches, scheduled chart saves. */
const _qvAppHasPendingChanges = new Set<Promise<unknown>>();

/** Counts the work as pending until it settles. */
export function trackPendingChange(work: Promise<unknown>): void {
  const forget = () => _qvAppHasPendingChanges.delete(work);
  _qvAppHasPendingChanges.add(work);
  work.then(forget, forget);
}

export function hasPendingChanges(): boolean {
  return _qvAppHasPendingChanges.size > 0;
}
