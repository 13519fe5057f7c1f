const QUIET_TIME = 5000;
const LONGEST_PAUSE = 60_000;

/** When a document's open edits are written: once the typing pauses, and again after each failure, ever later. */
export class WriteSchedule {
  private timer?: ReturnType<typeof setTimeout>;
  private failures = 0;

  constructor(private readonly write: () => void) {}

  afterEdit(): void {
    // A try that is due after a failure doesn't wait for the typing to end.
    if (this.failures === 0) this.start(QUIET_TIME);
  }

  afterFailure(): void {
    this.start(Math.min(QUIET_TIME * 2 ** this.failures, LONGEST_PAUSE));
    this.failures++;
  }

  afterSuccess(): void {
    clearTimeout(this.timer);
    this.failures = 0;
  }

  private start(pause: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(this.write, pause);
  }
}
