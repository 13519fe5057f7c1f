/** Events that must be sent when the app goes to the background. The vault's engine keeps its own unwritten changes. */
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
