const FIRST_MS = 1000;
const LONGEST_MS = 30_000;

/** How long to wait, in milliseconds, before each further try of something that has to succeed in the end. */
export class GrowingPause {
  private next = FIRST_MS;

  take(): number {
    const pause = this.next;
    this.next = Math.min(2 * pause, LONGEST_MS);
    return pause;
  }

  reset(): void {
    this.next = FIRST_MS;
  }
}
