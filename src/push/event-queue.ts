import { isWorthRepeating } from '#/api/api-error';
import { getLoggableFacts } from '#/api/loggable-facts';
import { GrowingPause } from '#/core/growing-pause';
import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import { isPromise } from '#/core/utils/promises';
import type { Payload } from './payload';
import { loggablePayload } from './push-log';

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
    const mustRepeat = isWorthRepeating(error);
    // No fault of ours, and another try follows.
    const log = mustRepeat ? console.warn : console.error;
    log(`Completed ${title} Error:`, getLoggableFacts(error));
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

/** The events about one visit that are not through yet, the one under way first, and what cuts a pause short. */
interface Lane {
  events: QueuedEvent[];
  wake(): void;
}

/**
 * Handles the events of one binding: those about one visit one at a time, in the order they came, and no visit waits for
 * another's. One that fails for want of an answer is repeated until it succeeds, is refused or is no longer wanted.
 */
export class EventQueue {
  private readonly lanes = new Map<ID | undefined, Lane>();

  constructor(
    private readonly eventName: string,
    private readonly handler: EventHandler,
  ) {}

  add(event: QueuedEvent): void {
    const visitID = event.payload.id('visit_id');
    const lane = this.lanes.get(visitID);
    if (lane) {
      lane.events.push(event);
      // Whatever brings news has a network.
      lane.wake();
      return;
    }
    const outcome = this.handle(event);
    if (outcome) void this.follow(visitID, event, outcome);
  }

  /** Answers whether the event has to be handled again. */
  private handle(event: QueuedEvent): boolean | Promise<boolean> {
    return event.isWanted() && runTransaction(this.eventName, this.handler, event);
  }

  /** Sees an event through whose handling has begun, and those that come meanwhile. */
  private async follow(visitID: ID | undefined, first: QueuedEvent, outcome: true | Promise<boolean>): Promise<void> {
    const lane: Lane = { events: [first], wake: () => {} };
    this.lanes.set(visitID, lane);
    const growingPause = new GrowingPause();
    let mustRepeat = await outcome;
    for (let [event] = lane.events; event; [event] = lane.events) {
      if (mustRepeat) {
        event.hasFailed = true;
        await new Promise<void>((resolve) => {
          lane.wake = resolve;
          setTimeout(resolve, growingPause.take());
        });
      } else {
        lane.events.shift();
        growingPause.reset();
      }
      const [next] = lane.events;
      mustRepeat = next ? await this.handle(next) : false;
    }
    this.lanes.delete(visitID);
  }
}
