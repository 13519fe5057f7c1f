const failures = new WeakSet<object>();

export function noteFailedWrite(error: unknown): void {
  if (error instanceof Error) failures.add(error);
}

/** Whether the error tells of a change that was not made, or may not have been. */
export function isFailedWrite(error: unknown): boolean {
  return error instanceof Error && failures.has(error);
}
