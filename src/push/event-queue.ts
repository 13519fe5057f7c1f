import { isPassing } from '#/api/api-error';
import { GrowingPause } from '#/core/growing-pause';
import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import { isPromise } from '#/core/utils/promises';
import type { Payload } from './payload';
import { loggableError, loggablePayload } from './push-log';

/** What a repeated event told may be out of date by then. */
export type EventHandler = (payload: Payload, isRepeated: boolean) => unknown;

/** Runs a handler between two log lines. Tells whether it has to run again; gives a promise when the handler does. */
function runTransaction(
  eventName: string,
  handler: EventHandler,
  { payload, hasFailed = false }: QueuedEvent,
): boolean | Promise<boolean> {
  const title = `websocket transaction [${Date.now()}-${Math.random().toFixed(16).slice(2)}] - ${eventName}:`;
  const details = loggablePayload({ data: payload.fields });
  const succeed = () => {
    console.info(`Completed ${title}`, ...details);
    return false;
  };
  const fail = (error: unknown) => {
    if (error instanceof SessionEndedError) return succeed();
    const mustRepeat = isPassing(error);
    // No fault of ours, and another try follows.
    const log = mustRepeat ? console.warn : console.error;
    log(`Completed ${title} Error:`, { error: loggableError(error) });
    return mustRepeat;
  };

  console.info(`Starting ${title}`, ...details);
  try {
    const result = handler(payload, hasFailed);
    return isPromise(result) ? result.then(succeed, fail) : succeed();
  } catch (error) {
    return fail(error);
  }
}

interface QueuedEvent {
  payload: Payload;
  /** Asked before each try. */
  isWanted(): boolean;
  hasFailed?: boolean;
}

/** The event that is being repeated, with those behind it, and what cuts its pause short. */
interface Delay {
  events: QueuedEvent[];
  wake(): void;
}

/**
 * Handles the events of one binding one at a time, in the order they came. One that fails for want of an answer is
 * repeated until it succeeds, is refused or is no longer wanted; later events about the same visit wait for it, all
 * others go on.
 */
export class EventQueue {
  private lastRun: Promise<void> | undefined;
  private readonly delays = new Map<ID | undefined, Delay>();

  constructor(
    private readonly eventName: string,
    private readonly handler: EventHandler,
  ) {}

  add(event: QueuedEvent): void {
    const run = () => this.run(event);
    this.lastRun = this.lastRun ? this.lastRun.then(run) : run();
  }

  private run(event: QueuedEvent): Promise<void> | undefined {
    const delay = this.delays.get(event.payload.id('visit_id'));
    if (delay) {
      delay.events.push(event);
      // Whatever brings news has a network.
      delay.wake();
      return undefined;
    }
    const outcome = this.handle(event);
    if (isPromise(outcome)) return outcome.then((mustRepeat) => this.repeatIf(mustRepeat, event));
    this.repeatIf(outcome, event);
    return undefined;
  }

  private handle(event: QueuedEvent) {
    return event.isWanted() && runTransaction(this.eventName, this.handler, event);
  }

  private repeatIf(mustRepeat: boolean, event: QueuedEvent): void {
    if (!mustRepeat) return;
    event.hasFailed = true;
    void this.repeat(event);
  }

  private async repeat(failed: QueuedEvent): Promise<void> {
    const visitID = failed.payload.id('visit_id');
    const delay: Delay = { events: [failed], wake: () => {} };
    this.delays.set(visitID, delay);
    const growingPause = new GrowingPause();
    let pause = growingPause.take();
    for (let [event] = delay.events; event; [event] = delay.events) {
      await new Promise<void>((resolve) => {
        delay.wake = resolve;
        setTimeout(resolve, pause);
      });
      if (await this.handle(event)) {
        event.hasFailed = true;
        pause = growingPause.take();
      } else {
        delay.events.shift();
        growingPause.reset();
        pause = 0;
      }
    }
    this.delays.delete(visitID);
  }
}
