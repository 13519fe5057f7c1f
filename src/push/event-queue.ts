import { APIError, isRefusal } from '#/api/api-error';
import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import { isPromise } from '#/core/utils/promises';
import type { Payload } from './payload';
import { loggableError, loggablePayload } from './push-log';

const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 30_000;

type Handler = (payload: Payload) => unknown;

/** Whether another try may succeed: the server gave no answer, or was broken. */
const isPassing = (error: unknown) => error instanceof APIError && !isRefusal(error);

/** Runs a handler between two log lines. Tells whether it has to run again; gives a promise when the handler does. */
function runTransaction(eventName: string, handler: Handler, payload: Payload): boolean | Promise<boolean> {
  const title = `websocket transaction [${Date.now()}-${Math.random().toFixed(16).slice(2)}] - ${eventName}:`;
  const details = loggablePayload({ data: payload.fields });
  const succeed = () => {
    console.info(`Completed ${title}`, ...details);
    return false;
  };
  const fail = (error: unknown) => {
    if (error instanceof SessionEndedError) return succeed();
    console.error(`Completed ${title} Error:`, { error: loggableError(error) });
    return isPassing(error);
  };

  console.info(`Starting ${title}`, ...details);
  try {
    const result = handler(payload);
    return isPromise(result) ? result.then(succeed, fail) : succeed();
  } catch (error) {
    return fail(error);
  }
}

interface QueuedEvent {
  payload: Payload;
  /** Asked before each try. */
  isWanted(): boolean;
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
    private readonly handler: Handler,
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

  private handle({ payload, isWanted }: QueuedEvent) {
    return isWanted() && runTransaction(this.eventName, this.handler, payload);
  }

  private repeatIf(mustRepeat: boolean, event: QueuedEvent): void {
    if (mustRepeat) void this.repeat(event);
  }

  private async repeat(failed: QueuedEvent): Promise<void> {
    const visitID = failed.payload.id('visit_id');
    const delay: Delay = { events: [failed], wake: () => {} };
    this.delays.set(visitID, delay);
    let pause = FIRST_PAUSE_MS;
    for (let [event] = delay.events; event; [event] = delay.events) {
      await new Promise<void>((resolve) => {
        delay.wake = resolve;
        setTimeout(resolve, pause);
      });
      const mustRepeat = await this.handle(event);
      pause = mustRepeat ? Math.min(Math.max(2 * pause, FIRST_PAUSE_MS), LONGEST_PAUSE_MS) : 0;
      if (!mustRepeat) delay.events.shift();
    }
    this.delays.delete(visitID);
  }
}
