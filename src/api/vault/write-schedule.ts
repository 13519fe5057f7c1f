const QUIET_TIME = 5000;
const LONGEST_PAUSE = 60_000;
const FIRST_CHECK = 3000;
const NEXT_CHECK = 12_000;

/** When a document's open edits are written: once the typing pauses, and again after each failure, ever later. */
export class WriteSchedule {
  private timer?: ReturnType<typeof setTimeout>;
  private checkTimer?: ReturnType<typeof setTimeout>;
  private failures = 0;

  /** @param check Reads again after a write, and tells whether that was the last time. */
  constructor(
    private readonly write: () => void,
    private readonly check: () => Promise<boolean>,
  ) {}

  afterEdit(): void {
    // A try that is due after a failure doesn't wait for the typing to end.
    if (this.failures === 0) this.start(QUIET_TIME);
  }

  afterFailure(): void {
    this.start(Math.min(QUIET_TIME * 2 ** this.failures, LONGEST_PAUSE));
    this.failures++;
  }

  /** Until the next edit: all is written, or the vault won't take it. */
  rest(): void {
    clearTimeout(this.timer);
    this.failures = 0;
  }

  /** A newer write takes the place of the former one's checks, since it reads before it writes. */
  checkLater(pause = FIRST_CHECK, next = NEXT_CHECK): void {
    clearTimeout(this.checkTimer);
    const timer = setTimeout(async () => {
      const isLast = await this.check();
      if (!isLast && timer === this.checkTimer) this.checkLater(next, Math.min(next * 2, LONGEST_PAUSE));
    }, pause);
    this.checkTimer = timer;
  }

  private start(pause: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(this.write, pause);
  }
}
